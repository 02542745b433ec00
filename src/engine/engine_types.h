// Registers the component types of the engine, so that layouts can create them by name.
#pragma once

namespace engine {

class Types;

void RegisterEngineTypes(Types& types);

}  // namespace engine
