#include "menu/win/widget_list.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "game/flow/hooks/widget_controller.h"
#include "menu/win/win_screen_widgets_controller.h"

namespace menu {

float GetHeightBelowWidgets(const engine::Node& list, float height) {
  float heightBelow = 0;
  float remainingHeight = height;
  for (const engine::Node* child : list.Children()) {
    const auto* widget = child->Get<game::AbstractWidgetController>();
    if (!widget || !widget->GetWidgetStateOnShow()) continue;
    remainingHeight -= engine::RequestedSizeOf(*child, engine::Axis::Vertical).preferred;
    if (remainingHeight < 0) break;
    heightBelow = remainingHeight;
    remainingHeight -= WidgetHelper::SpaceBetweenWidgets;
  }
  return heightBelow;
}

CutItem FindCutItem(const engine::Node& list, ListEnd end, float y) {
  constexpr float RoundingErrorTolerance = 0.5f;
  for (const engine::Node* child : list.Children()) {
    const bool isSpacer = child->Size().y <= WidgetHelper::SpaceBetweenWidgets;
    if (!child->IsSelfActive() || isSpacer) continue;
    const base::Rect bounds = child->BoundsIn(list);
    const float heightAbove = bounds.Max().y - y, heightBelow = y - bounds.y;
    if (std::min(heightAbove, heightBelow) < RoundingErrorTolerance) continue;
    return end == ListEnd::Top ? CutItem{heightBelow, heightAbove} : CutItem{heightAbove, heightBelow};
  }
  return {};
}

float FindScrollDistance(const engine::Node& list, const engine::Node& widget, const ListView& view) {
  const base::Rect target = widget.BoundsIn(list);
  const float maxDistance = std::min(view.top - target.Max().y, view.maxScrollDistance);
  const float minDistance = std::min(view.bottom - target.y, maxDistance);
  const bool isVisible = minDistance <= 0 && maxDistance >= 0;
  if (isVisible) return 0;
  constexpr float FadeHeight = 24;  // outside of the view, the list fades out
  const auto cutsOffItem = [&](float distance) {
    const CutItem atTop = FindCutItem(list, ListEnd::Top, view.top - distance);
    const CutItem atBottom = FindCutItem(list, ListEnd::Bottom, view.bottom - distance);
    return std::max(atTop.visibleHeight, atBottom.visibleHeight) + FadeHeight > MaxCoveredHeight;
  };

  if (!cutsOffItem(maxDistance)) return maxDistance;
  float bestDistance = minDistance;
  for (const engine::Node* child : list.Children()) {
    const base::Rect bounds = child->BoundsIn(list);
    for (const float distance : {view.top - bounds.Max().y, view.bottom - bounds.y})
      if (distance > bestDistance && distance < maxDistance && !cutsOffItem(distance))
        bestDistance = distance;
  }
  return cutsOffItem(bestDistance) ? maxDistance : bestDistance;
}

}  // namespace menu
