#include "menu/win/more_below_button.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/groups.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "game/flow/hooks/widget_controller.h"
#include "menu/win/widget_list.h"

namespace menu {

namespace {
// The arrow is only shown if the list continues for more than this distance below it, in canvas units.
constexpr float MinLengthBelow = 8;
constexpr float ArrowFadeDuration = 0.2f;
constexpr float ArrowScrollDuration = 0.4f;
}  // namespace

void MoreBelowButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("group", _group);
  // The layout that contains the list sets these fields.
  fields.Optional("scroll", _scroll);
  fields.Optional("widgets", _widgetList);
  fields.Optional("listTop", _listTop);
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
  return node().BoundsIn(list).Max().y - contentEnd;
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

base::Vec2 MoreBelowButton::FindPositionFor(const engine::Node& widget) const {
  base::Vec2 position = _scroll->NormalisedPosition();
  const float scrollableHeight = _scroll->Content().Size().y - _scroll->Viewport().Size().y;
  if (scrollableHeight <= 0) return position;
  const ListView view{.top = _listTop->BoundsIn(*_widgetList).y,
                      .bottom = node().BoundsIn(*_widgetList).Max().y,
                      .maxScrollDistance = position.y * scrollableHeight};
  position.y -= FindScrollDistance(*_widgetList, widget, view) / scrollableHeight;
  return position;
}

// Scrolls to the first widget that isn't completely visible.
void MoreBelowButton::ScrollDown() const {
  if (!_isShown) return;
  const base::Vec2 currentPosition = _scroll->NormalisedPosition();
  base::Vec2 position = currentPosition;
  for (const engine::Node* child : _widgetList->Children()) {
    const bool isWidget = child->IsSelfActive() && child->Get<game::AbstractWidgetController>();
    if (isWidget && IsPartlyBelow(*child)) position = FindPositionFor(*child);
    if (position.y < currentPosition.y) break;
  }
  _scroll->Stop();
  engine::ScrollTo(*_scroll, position, ArrowScrollDuration);
}

}  // namespace menu
