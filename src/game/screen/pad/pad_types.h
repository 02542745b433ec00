// The components of the number pad and of the bar, as layouts find them.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterPadTypes(engine::Types& types);

}  // namespace game
