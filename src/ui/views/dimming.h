// Functions that fade graphics, mainly those that dim the screen. They change the alpha of the state colour
// and not the colour of the graphic. So the theme can change that colour at any time.
#pragma once

#include "base/geometry.h"
#include "engine/motion/tween.h"

namespace engine {
class Graphic;
}

namespace ui {

void SetStrength(engine::Graphic& graphic, float strength);  // 0 (invisible) to 1
// Starts at the current strength and replaces a running fade. Ignores the time scale of the game.
engine::Tween FadeStrength(engine::Graphic& graphic, float strength, float seconds);

// Fades a graphic that dims the screen in or out. Its node is active during the fade, and afterwards only if
// `staysActive` is true.
enum class Dim { In, Out };
void PlayDimming(engine::Graphic& graphic, Dim dim, float seconds, const base::Curve& curve,
                 bool staysActive = false);
// Fades a cover over a whole window from one strength to another. Then deactivates its node and calls
// `onComplete`.
engine::Tween FadeCover(engine::Graphic& cover, float from, float to, float seconds, engine::Ease ease,
                        std::function<void()> onComplete);

}  // namespace ui
