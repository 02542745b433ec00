// Calls `action` after each layout in which the parent of `component` got a different size, and after the
// first layout. Use it for components whose size or position depends on the size of the parent.
//
//   void OnCreate() override { FollowParentSize(*this, [this] { Fit(); }); }
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> action);

}  // namespace ui
