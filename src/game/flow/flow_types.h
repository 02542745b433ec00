// Registers the components of this module that scene files can use.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterFlowTypes(engine::Types& types);

}  // namespace game
