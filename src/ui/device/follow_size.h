// Calls `action` after the first layout, and after each layout that has changed the size of the component's
// parent. Use it for components whose size or position depends on the parent's size.
//
//   void OnCreate() override { FollowParentSize(*this, [this] { Fit(); }); }
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> onParentResized);

}  // namespace ui
