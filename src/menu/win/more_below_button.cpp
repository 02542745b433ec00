#include "menu/win/more_below_button.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "game/flow/hooks/widget_controller.h"
#include "menu/win/widget_list.h"

namespace menu {

void MoreBelowButton::Describe(engine::Fields& fields) {
  fields.Optional("scroll", _scroll);  // set by the layout that contains the list, like `cover`
  fields.Optional("cover", _cover);
  fields("group", _group);
  fields("button", _button);
}

void MoreBelowButton::OnCreate() {
  Listen(_button->Clicked, [this] { ScrollDown(); });
}

void MoreBelowButton::OnEnable() {
  constexpr float FadeInDelay = 1;  // until the first widgets have appeared
  constexpr float FadeInDuration = 0.3f;
  engine::FadeTo(*_group, 1, FadeInDuration).From(0.0f).SetDelay(FadeInDelay);
}

void MoreBelowButton::OnLateUpdate() {
  constexpr float UncoverDistance = 24;  // from the end of the list, in canvas units
  const float heightBelow = _scroll->NormalisedPosition().y * ScrollableHeight();
  const bool isMoreBelow = heightBelow > 1;
  _cover->SetAlpha(isMoreBelow ? std::min(heightBelow / UncoverDistance, 1.0f) : 0);
  _button->node().SetActive(isMoreBelow);
}

float MoreBelowButton::ScrollableHeight() const {
  return std::max(_scroll->Content().Size().y - _scroll->Viewport().Size().y, 0.0f);
}

// Returns how far the list must scroll so that it ends below a complete widget again.
float MoreBelowButton::FindScrollDistance() const {
  constexpr float MaxViewFraction = 0.55f;
  const float maxDistance = _scroll->Viewport().Size().y * MaxViewFraction;
  float distance = 0;
  const auto widgets =
      _scroll->Content().GetAllInChildren<game::AbstractWidgetController>(engine::NodeFilter::OnlyActive);
  for (const auto* widget : widgets) {
    const float distanceToWidget = GetScrollDistanceTo(widget->node(), *_scroll);
    if (distanceToWidget <= maxDistance) distance = std::max(distance, distanceToWidget);
  }
  return distance > 1 ? distance : maxDistance;
}

void MoreBelowButton::ScrollDown() {
  constexpr float Duration = 0.4f;
  base::Vec2 position = _scroll->NormalisedPosition();
  position.y = std::max(position.y - FindScrollDistance() / ScrollableHeight(), 0.0f);
  _scroll->Stop();
  engine::ScrollTo(*_scroll, position, Duration);
}

}  // namespace menu
