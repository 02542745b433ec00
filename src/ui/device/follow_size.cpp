#include "ui/device/follow_size.h"

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"

namespace ui {

void ListenToParentSize(engine::Component& component, std::function<void()> onParentResized) {
  constexpr base::Vec2 UnknownSize{-1, -1};
  const auto callIfResized = [&component, onParentResized = std::move(onParentResized),
                              lastSize = UnknownSize]() mutable {
    const engine::Node* parent = component.node().Parent();
    if (!parent || parent->Size() == lastSize) return;
    lastSize = parent->Size();
    onParentResized();
  };
  component.node().RequestLayout();
  component.Listen(component.engine().GetLayout().LaidOut, callIfResized);
}

}  // namespace ui
