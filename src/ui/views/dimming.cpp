#include "ui/views/dimming.h"

#include "engine/draw/graphic.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace ui {

void SetStrength(engine::Graphic& graphic, float strength) {
  graphic.SetStateColour(graphic.StateColour().WithAlpha(strength));
}

engine::Tween FadeStrength(engine::Graphic& graphic, float strength, float seconds) {
  graphic.engine().GetTweens().KillAll(graphic);
  engine::Tween fade = engine::Animate(
      graphic, [&graphic] { return graphic.StateColour().a; }, strength, seconds,
      [&graphic](float now) { SetStrength(graphic, now); });
  return fade.SetUnscaled();
}

void PlayDimming(engine::Graphic& graphic, Dim dim, float seconds, const base::Curve& curve,
                 bool staysActive) {
  graphic.node().SetActive(true);
  SetStrength(graphic, dim == Dim::In ? 0 : 1);
  FadeStrength(graphic, dim == Dim::In ? 1 : 0, seconds).SetEase(curve).OnComplete([&graphic, staysActive] {
    SetStrength(graphic, 1);
    graphic.node().SetActive(staysActive);
  });
}

engine::Tween FadeCover(engine::Graphic& cover, float from, float to, float seconds, engine::Ease ease,
                        std::function<void()> onComplete) {
  SetStrength(cover, from);
  cover.node().SetActive(true);
  return FadeStrength(cover, to, seconds)
      .SetEase(ease)
      .OnComplete([&cover, onComplete = std::move(onComplete)] {
        cover.node().SetActive(false);
        if (onComplete) onComplete();
      });
}

}  // namespace ui
