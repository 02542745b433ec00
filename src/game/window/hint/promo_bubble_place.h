// Finds a place for the bubble that recommends explained hints.
#pragma once

#include "base/geometry.h"

namespace engine {
class Node;
}

namespace game {

// Moves the bubble below the tool buttons or, if there isn't enough space, over their labels. Sets its width
// and horizontal position. Returns the world position at which its arrow's tip must be shown.
// `button` is the hint button, and `wantedTip` the preferred world position of the tip.
base::Vec2 MoveBubbleBelowTools(engine::Node& bubble, const engine::Node& button, base::Vec2 wantedTip);

}  // namespace game
