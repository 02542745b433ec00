// Spreads the decoding of pictures over several frames. A picture is decoded when it is first drawn, even if
// it is outside of the screen, and an event's screen has too many pictures for one frame.
#pragma once

#include <vector>

#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace seasons {

// Disables the images below `view` that lie outside of it. Then enables them again, one picture per frame,
// starting with the nearest. An image that comes into view is enabled at once. Untinted images below the
// `scenery` nodes are disabled even inside of `view`, and fade in when it is their turn.
engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery);

}  // namespace seasons
