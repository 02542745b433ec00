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
  const int cardOrder = FirstDrawingOrder + OrdersPerCard * index;
  node().SetOrder(cardOrder);
  _digit->node().SetOrder(cardOrder + 1);
}

void AutocompleteAnimationItem::RestoreDrawingOrder() {
  _digit->node().SetOrder(_digitOrder);
}

void AutocompleteAnimationItem::Animate(float duration, bool isShown, int index) {
  _animation.Kill();
  if (isShown) DrawAboveBoard(index);
  const float finalAlpha = isShown ? 1 : 0;
  const float finalScale = isShown ? RaisedScale : 1;
  const bool isAnimated = duration != 0;
  if (!isAnimated) {
    _card->SetAlpha(finalAlpha);
    node().SetScale(finalScale);
    _digit->node().SetScale(finalScale);
    if (!isShown) RestoreDrawingOrder();
    return;
  }
  if (isShown) {
    _card->SetAlpha(0);
    node().SetScale(1);
  }
  engine::Sequence animation = engine::MakeSequence(*this);
  animation.Append(engine::FadeTo(*_card, finalAlpha, duration))
      .Join(engine::ScaleTo(node(), finalScale, duration))
      .Join(engine::ScaleTo(_digit->node(), finalScale, duration));
  if (!isShown) animation.AppendCallback([this] { RestoreDrawingOrder(); });
  _animation = animation;
}

}  // namespace game
