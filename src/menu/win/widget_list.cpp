#include "menu/win/widget_list.h"

#include "engine/canvas/groups.h"
#include "engine/canvas/layout_system.h"
#include "game/flow/hooks/widget_controller.h"
#include "menu/win/win_screen_widgets_controller.h"

namespace menu {

namespace {
constexpr float ArrowHeight = 20;  // in addition to the normal gap below a widget
}  // namespace

float GetHeightOfWidgets(const engine::Node& list) {
  float height = 0;
  for (const engine::Node* child : list.Children()) {
    const auto* widget = child->Get<game::AbstractWidgetController>();
    if (!widget || !widget->GetWidgetStateOnShow()) continue;
    if (height > 0) height += WidgetHelper::SpaceBetweenWidgets;
    height += engine::RequestedSizeOf(*child, engine::Axis::Vertical).preferred;
  }
  return height;
}

float GetHeightBelowWidgets(const engine::Node& list, float height) {
  float heightBelow = 0;
  float heightBelowArrow = 0;
  float remainingHeight = height;
  for (const engine::Node* child : list.Children()) {
    const auto* widget = child->Get<game::AbstractWidgetController>();
    if (!widget || !widget->GetWidgetStateOnShow()) continue;
    remainingHeight -= engine::RequestedSizeOf(*child, engine::Axis::Vertical).preferred;
    const float hideableHeight = widget->HeightThatCanBeHidden();
    if (remainingHeight >= ArrowHeight)
      heightBelowArrow = remainingHeight - ArrowHeight;
    else if (hideableHeight > 0 && remainingHeight + hideableHeight >= 0)
      heightBelowArrow = remainingHeight + hideableHeight;
    if (remainingHeight < 0) return heightBelowArrow;
    heightBelow = remainingHeight;
    remainingHeight -= WidgetHelper::SpaceBetweenWidgets;
  }
  return heightBelow;
}

float GetScrollDistanceTo(const engine::Node& widget, const engine::ScrollView& scroll) {
  const engine::Node& view = scroll.Viewport();
  const float heightBelowList = scroll.Content().Get<engine::Column>()->Settings().padding.bottom;
  return view.LocalRect().y + heightBelowList + ArrowHeight - widget.BoundsIn(view).y;
}

}  // namespace menu
