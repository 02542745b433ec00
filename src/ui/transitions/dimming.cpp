#include "ui/transitions/dimming.h"

#include "engine/draw/graphic.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace ui {

void SetOpacity(engine::Graphic& graphic, float opacity) {
  graphic.SetStateColour(graphic.StateColour().WithAlpha(opacity));
}

engine::Tween FadeOpacity(engine::Graphic& graphic, float opacity, float seconds) {
  graphic.engine().GetTweens().KillAll(graphic);
  engine::Tween fade = engine::Animate(
      graphic, [&graphic] { return graphic.StateColour().a; }, opacity, seconds,
      [&graphic](float currentOpacity) { SetOpacity(graphic, currentOpacity); });
  return fade.SetUnscaled();
}

void PlayDimming(engine::Graphic& graphic, Dim dim, float seconds, const base::Curve& curve,
                 bool staysActive) {
  graphic.node().SetActive(true);
  SetOpacity(graphic, dim == Dim::In ? 0 : 1);
  FadeOpacity(graphic, dim == Dim::In ? 1 : 0, seconds).SetEase(curve).OnComplete([&graphic, staysActive] {
    SetOpacity(graphic, 1);
    graphic.node().SetActive(staysActive);
  });
}

engine::Tween FadeCover(engine::Graphic& cover, float startOpacity, float endOpacity, float seconds,
                        engine::Ease ease, std::function<void()> onComplete) {
  SetOpacity(cover, startOpacity);
  cover.node().SetActive(true);
  return FadeOpacity(cover, endOpacity, seconds)
      .SetEase(ease)
      .OnComplete([&cover, onComplete = std::move(onComplete)] {
        cover.node().SetActive(false);
        if (onComplete) onComplete();
      });
}

}  // namespace ui
