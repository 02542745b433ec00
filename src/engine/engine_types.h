// The components that layouts find in every game, by the names of their classes.
#pragma once

namespace engine {

class Types;

void RegisterEngineTypes(Types& types);

}  // namespace engine
