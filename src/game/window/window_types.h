// Registers the components of the game window and of the popups over it, so that layouts can use them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterWindowTypes(engine::Types& types);

}  // namespace game
