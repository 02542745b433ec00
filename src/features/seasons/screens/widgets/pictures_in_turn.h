// Spreads the decoding of pictures over several frames, because an event's screen has too many pictures for
// one frame. Each picture is decoded when it is first drawn, even if it is off-screen.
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
