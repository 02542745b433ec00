// The components of the board that layouts can name.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterBoardTypes(engine::Types& types);

}  // namespace game
