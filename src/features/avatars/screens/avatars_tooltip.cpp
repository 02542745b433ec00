#include "features/avatars/screens/avatars_tooltip.h"

#include <cmath>

#include "engine/motion/animate.h"

namespace avatars {

namespace {
constexpr float TooltipShowDuration = 0.3f;
constexpr float TooltipHideDelay = 1.5f;
constexpr float TooltipMoveDistance = 8;
}  // namespace

void AvatarsTooltip::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("bubble", _bubble);
  fields("text", _text);
  fields("positionOffset", _positionOffset);
  fields("offsetFromParentSide", _offsetFromParentSide);
  fields("maxWidth", _maxWidth);
  fields("padding", _padding);
}

void AvatarsTooltip::OnDisable() {
  _isShown = false;
  _sequence.Kill();
  if (_group) _group->SetAlpha(0);
}

void AvatarsTooltip::ShowTooltip(std::string_view text, base::Vec2 worldPosition) {
  _isShown = true;
  _text->SetText(text);
  ResizeBubble();
  node().SetWorldPosition(worldPosition);
  node().SetPosition(node().Position() + _positionOffset);
  KeepInsideParent();
  node().SetY(node().Position().y - TooltipMoveDistance);
  _group->SetAlpha(0);
  FadeAndMove(1, TooltipMoveDistance, engine::Ease::OutBack)
      .AppendInterval(TooltipHideDelay)
      .OnComplete([this] { HideTooltip(); });
}

void AvatarsTooltip::HideTooltip() {
  if (!_isShown) return;
  _isShown = false;
  FadeAndMove(0, -TooltipMoveDistance, engine::Ease::OutCubic);
}

void AvatarsTooltip::ResizeBubble() {
  const float width = std::min(std::ceil(_text->PreferredWidth()) + 1, _maxWidth - 2 * _padding.x);
  const base::Vec2 size{width, _text->PreferredHeight(width)};
  _text->node().SetSize(size);
  _bubble->SetSize(size + _padding * 2);
}

// Moves the bubble sideways until it is inside the parent node. The arrow keeps pointing at the avatar.
void AvatarsTooltip::KeepInsideParent() {
  const base::Vec2 parentSize = node().Parent()->Size();
  node().SetY(std::min(node().Position().y, parentSize.y));
  const float x = node().Position().x, halfWidth = _bubble->Size().x / 2;
  const float spaceOnLeft = _offsetFromParentSide + x - halfWidth;
  const float spaceOnRight = _offsetFromParentSide + parentSize.x - x - halfWidth;
  _bubble->SetX(0);
  if (spaceOnLeft < 0 && spaceOnRight > 0) _bubble->SetX(-spaceOnLeft);
  if (spaceOnLeft > 0 && spaceOnRight < 0) _bubble->SetX(spaceOnRight);
}

engine::Sequence AvatarsTooltip::FadeAndMove(float alpha, float distanceY, engine::Ease ease) {
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  return _sequence.Append(engine::FadeTo(*_group, alpha, TooltipShowDuration).SetEase(ease))
      .Join(engine::MoveYTo(node(), node().Position().y + distanceY, TooltipShowDuration).SetEase(ease));
}

}  // namespace avatars
