// Finds a place for the bubble that recommends explained hints.
#pragma once

#include "engine/scene/node.h"

namespace game {

// Places the bubble below the tool buttons or, if there isn't enough space, over their labels. Sets its width
// and horizontal position. Returns the world position at which the tip of its arrow must be shown.
// `wantedTip` is the best world position for it, close to the hint button.
base::Vec2 MoveBubbleBelowTools(engine::Node& bubble, const engine::Node& hintButton, base::Vec2 wantedTip);

}  // namespace game
