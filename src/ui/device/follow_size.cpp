#include "ui/device/follow_size.h"

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> action) {
  const auto callIfResized = [&component, action = std::move(action),
                              lastSize = base::Vec2{-1, -1}]() mutable {
    const engine::Node* parent = component.node().Parent();
    if (!parent || parent->Size() == lastSize) return;
    lastSize = parent->Size();
    action();
  };
  component.node().RequestLayout();
  component.Listen(component.engine().GetLayout().LaidOut, callIfResized);
}

}  // namespace ui
