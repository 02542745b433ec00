// A picture is decoded when it is first drawn, also off the screen, and a whole map has too many for one
// frame.
#pragma once

#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace seasons {

// Switches the images below `view` off that lie outside it, and on again one picture a frame, the nearest
// first. One that comes into view meanwhile doesn't wait.
engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view);

}  // namespace seasons
