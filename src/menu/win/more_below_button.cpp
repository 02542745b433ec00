#include "menu/win/more_below_button.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/groups.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"

namespace menu {

namespace {
// The arrow is only shown if the list continues for more than this distance below it, in canvas units.
constexpr float MinLengthBelow = 32;
constexpr float ScrolledViewFraction = 0.55f;
constexpr float ArrowFadeDuration = 0.2f;
constexpr float ArrowScrollDuration = 0.4f;
}  // namespace

void MoreBelowButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("group", _group);
  fields.Optional("scroll", _scroll);  // set by the layout that contains the list
  fields("offered", _isAllowed);
}

void MoreBelowButton::OnCreate() {
  if (_scroll) Listen(_scroll->Moved, [this](base::Vec2) { UpdateVisibility(); });
  Listen(_button->Clicked, [this] { ScrollDown(); });
}

void MoreBelowButton::SetAllowed(bool isAllowed) {
  _isAllowed = isAllowed;
  UpdateVisibility();
}

bool MoreBelowButton::IsPartlyBelow(const engine::Node& item) const {
  return item.BoundsIn(node()).y < 0;
}

float MoreBelowButton::GetHiddenLengthBelow() const {
  const engine::Node& list = _scroll->Content();
  if (list.Size().y <= _scroll->Viewport().Size().y) return 0;
  const float contentEnd = list.LocalRect().y + list.Get<engine::Column>()->Settings().padding.bottom;
  return node().BoundsIn(list).Center().y - contentEnd;
}

void MoreBelowButton::UpdateVisibility() {
  const bool isShown = _isAllowed && GetHiddenLengthBelow() > MinLengthBelow;
  if (_isShown == isShown) return;
  _isShown = isShown;
  _button->node().SetActive(true);
  _fadeTween.Kill();
  _fadeTween = engine::FadeTo(*_group, isShown ? 1.0f : 0.0f, ArrowFadeDuration);
  _fadeTween.OnComplete([this] { _button->node().SetActive(_isShown); });
}

void MoreBelowButton::ScrollDown() {
  if (!_isShown) return;
  const float viewHeight = _scroll->Viewport().Size().y;
  const float scrollableHeight = _scroll->Content().Size().y - viewHeight;
  const float scrollDistance = viewHeight * ScrolledViewFraction;
  const bool isLastStep = GetHiddenLengthBelow() - scrollDistance <= MinLengthBelow;
  base::Vec2 position = _scroll->NormalisedPosition();
  if (isLastStep)
    position.y = 0;
  else
    position.y = std::max(position.y - scrollDistance / scrollableHeight, 0.0f);
  _scroll->Stop();
  engine::ScrollTo(*_scroll, position, ArrowScrollDuration);
}

}  // namespace menu
