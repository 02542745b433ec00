// Registers the components of the board, the number pad and the bar above the board, so that layouts can use
// them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterScreenTypes(engine::Types& types);

}  // namespace game
