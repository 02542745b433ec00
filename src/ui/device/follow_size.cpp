#include "ui/device/follow_size.h"

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> action) {
  const auto tellNew = [&component, action = std::move(action), known = base::Vec2{-1, -1}]() mutable {
    const engine::Node* parent = component.node().Parent();
    if (!parent || parent->Size() == known) return;
    known = parent->Size();
    action();
  };
  component.node().MarkLayout();
  component.Listen(component.engine().GetLayout().LaidOut, tellNew);
}

}  // namespace ui
