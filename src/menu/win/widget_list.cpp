#include "menu/win/widget_list.h"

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

}  // namespace menu
