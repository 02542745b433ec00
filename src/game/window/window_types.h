// The components of the game's window and of the windows over it, as layouts find them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterWindowTypes(engine::Types& types);

}  // namespace game
