// Registers the engine's component types, so that layouts can create components by name.
#pragma once

namespace engine {

class Types;

void RegisterEngineTypes(Types& types);

}  // namespace engine
