#include "game/screen/board/autocomplete_animation_item.h"

#include "engine/canvas/canvas.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"

namespace game {

namespace {
constexpr float RaisedScale = 1.25f;
constexpr int FirstDrawingOrder = 20;
constexpr int OrdersPerCard = 2;  // the card and its digit each need one
}  // namespace

void AutocompleteAnimationItem::Initialize(engine::Text& digit) {
  _card = node().Get<engine::OpacityGroup>();
  _digit = digit;
  _digitOrder = digit.node().Order();
}

void AutocompleteAnimationItem::DrawAboveBoard(int index) {
  node().SetOrder(FirstDrawingOrder + OrdersPerCard * index);
  _digit->node().SetOrder(FirstDrawingOrder + OrdersPerCard * index + 1);
}

void AutocompleteAnimationItem::ResetDrawingOrder() {
  _digit->node().SetOrder(_digitOrder);
}

void AutocompleteAnimationItem::Animate(float duration, bool isActive, int index) {
  _animation.Kill();
  const float alpha = isActive ? 1 : 0;
  const float scale = isActive ? RaisedScale : 1;
  if (isActive) DrawAboveBoard(index);
  if (duration == 0) {
    _card->SetAlpha(alpha);
    node().SetScale(scale);
    _digit->node().SetScale(scale);
    if (!isActive) ResetDrawingOrder();
    return;
  }
  if (isActive) {
    _card->SetAlpha(0);
    node().SetScale(1);
  }
  engine::Sequence animation = engine::MakeSequence(*this);
  animation.Append(engine::FadeTo(*_card, alpha, duration))
      .Join(engine::ScaleTo(node(), scale, duration))
      .Join(engine::ScaleTo(_digit->node(), scale, duration));
  if (!isActive) animation.AppendCallback([this] { ResetDrawingOrder(); });
  _animation = animation;
}

}  // namespace game
