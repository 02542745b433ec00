// An event's screen has too many pictures to decode them all in one frame, so they are shown one after
// another. The engine decodes each picture when it is first drawn, even if it is off-screen.
#pragma once

#include <vector>

#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace seasons {

// Disables all images inside `view` that lie outside its visible area. Then enables them again, one picture
// per frame, starting with the nearest. An image that scrolls into view is enabled at once. Untinted images
// inside the `scenery` nodes are disabled even if they are visible, and fade in when it is their turn.
engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery);

}  // namespace seasons
