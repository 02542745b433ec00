#include "menu/win/list_end.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "menu/win/widget_list.h"

namespace menu {

void ListEnd::Describe(engine::Fields& fields) {
  fields.Optional("scroll", _scroll);  // set by the layout that contains the list
  fields("mask", _mask);
  fields("button", _button);
  fields("arrow", _arrow);
}

void ListEnd::OnCreate() {
  _arrow->SetAlpha(0);
  _mask->ClipSubtree(&_scroll->Content());
  Listen(_button->Clicked, [this] { ScrollDown(); });
}

void ListEnd::OnLateUpdate() {
  const float heightBelow = _scroll->NormalisedPosition().y * ScrollableHeight();
  _button->node().SetActive(heightBelow > 1);
  if (_arrow->Alpha() < 1) {
    const auto widgets = FindWidgets();
    _arrow->SetAlpha(widgets.empty() ? 0 : widgets.back()->Group().Alpha());
  }
  // Uncover the last widget at the end of the list.
  _mask->node().SetY(std::min(heightBelow - _mask->Softness(), 0.0f));
}

std::vector<game::AbstractWidgetController*> ListEnd::FindWidgets() const {
  return _scroll->Content().GetAllInChildren<game::AbstractWidgetController>(engine::NodeFilter::OnlyActive);
}

float ListEnd::ScrollableHeight() const {
  return std::max(_scroll->Content().Size().y - _scroll->Viewport().Size().y, 0.0f);
}

// Returns how far the list must scroll so that it ends below a complete widget again.
float ListEnd::FindScrollDistance() const {
  constexpr float MaxViewFraction = 0.4f;
  const float maxDistance = _scroll->Viewport().Size().y * MaxViewFraction;
  float distance = 0;
  for (const auto* widget : FindWidgets()) {
    const float distanceToWidget = GetScrollDistanceTo(widget->node(), *_scroll);
    if (distanceToWidget <= maxDistance) distance = std::max(distance, distanceToWidget);
  }
  return distance > 1 ? distance : maxDistance;
}

void ListEnd::ScrollDown() {
  constexpr float Duration = 0.4f;
  base::Vec2 position = _scroll->NormalisedPosition();
  position.y = std::max(position.y - FindScrollDistance() / ScrollableHeight(), 0.0f);
  _scroll->Stop();
  engine::ScrollTo(*_scroll, position, Duration);
}

}  // namespace menu
