// Registers the components of `game/flow`, so that scene files can use them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterFlowTypes(engine::Types& types);

}  // namespace game
