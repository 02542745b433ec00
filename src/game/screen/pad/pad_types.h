// Registers the components of the number pad and of the bar above the board, so that layouts can use them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterPadTypes(engine::Types& types);

}  // namespace game
