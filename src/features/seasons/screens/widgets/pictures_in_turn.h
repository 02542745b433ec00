// A picture is decoded when it is first drawn, also off the screen, and an event's screen has too many for
// one frame.
#pragma once

#include <vector>

#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace seasons {

// Switches the images below `view` off that lie outside it, and on again one picture a frame, the nearest
// first. One that comes into view meanwhile doesn't wait. The untinted pictures below `scenery` wait for
// their turn wherever they are, and fade in.
engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery);

}  // namespace seasons
