// Shows the pictures of an event's screen one after another, because decoding all of them in one frame takes
// too long.
#pragma once

#include <vector>

#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace seasons {

// Disables all images outside the visible area of `view`, and then enables one picture per frame, starting
// with the nearest. Untinted images inside the `scenery` nodes are disabled even if they are visible, and
// fade in later.
engine::Routine LoadPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery);

}  // namespace seasons
