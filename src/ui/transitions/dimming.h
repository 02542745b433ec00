// Functions that fade graphics, mainly the overlays that dim the screen. They animate the tint, not the base
// colour, which belongs to the theme.
#pragma once

#include "base/geometry.h"
#include "engine/motion/tween.h"

namespace engine {
class Graphic;
}

namespace ui {

void SetOpacity(engine::Graphic& graphic, float opacity);  // 0 (invisible) to 1
// Fades from the current opacity to a new one. Replaces a running fade, and ignores the game's time scale.
engine::Tween FadeOpacity(engine::Graphic& graphic, float opacity, float seconds);

// Fades a screen-dimming overlay in or out. Afterwards, its node is only active if `staysActive` is true.
enum class Dim { In, Out };
void PlayDimming(engine::Graphic& graphic, Dim dim, float seconds, const base::Curve& curve,
                 bool staysActive = false);
// Fades an overlay that covers a whole window, then deactivates it and calls `onComplete`.
engine::Tween FadeCover(engine::Graphic& cover, float from, float to, float seconds, engine::Ease ease,
                        std::function<void()> onComplete);

}  // namespace ui
