// Registers the components of the board, so that layouts can use them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterBoardTypes(engine::Types& types);

}  // namespace game
