#include "menu/win/reveal_widget.h"

#include "engine/motion/animate.h"

namespace menu {

engine::Sequence RevealWidget(game::AbstractWidgetController& widget, const RevealTimes& times) {
  constexpr float RiseDistance = 24;
  engine::Node& content = widget.ContentParent();
  const float normalY = content.Position().y;
  engine::Tween fade = engine::FadeTo(widget.Group(), 1, times.Fade).From(0.0f);
  engine::Tween rise = engine::MoveYTo(content, normalY, times.Rise).From(normalY - RiseDistance);
  if (times.Ease) {
    fade.SetEase(*times.Ease);
    rise.SetEase(*times.Ease);
  }
  engine::Sequence reveal = engine::MakeSequence(widget);
  reveal.Append(fade).Join(rise).SetTarget(widget);
  return reveal;
}

}  // namespace menu
