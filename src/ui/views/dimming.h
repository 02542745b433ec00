// Graphics that dim what lies behind or below them. They fade by their strength and not by their colour, so
// the theme may change that at any time, and an interrupted fade loses nothing.
#pragma once

#include "base/geometry.h"
#include "engine/motion/tween.h"

namespace engine {
class Graphic;
}

namespace ui {

void SetStrength(engine::Graphic& graphic, float strength);  // 0..1
// From its present strength; takes the place of a fade under way. Unscaled.
engine::Tween FadeStrength(engine::Graphic& graphic, float strength, float seconds);

// Lets a graphic darken or lighten what is there. It is active meanwhile, afterwards only if `staysActive`.
enum class Dim { In, Out };
void PlayDimming(engine::Graphic& graphic, Dim dim, float seconds, const base::Curve& curve,
                 bool staysActive = false);
// The same for a cover over a whole window, from one strength to another; `onComplete` comes when it is
// inactive.
engine::Tween FadeCover(engine::Graphic& cover, float from, float to, float seconds, engine::Ease ease,
                        std::function<void()> onComplete);

}  // namespace ui
