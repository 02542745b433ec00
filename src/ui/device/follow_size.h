// Calls `action` after the first layout, and whenever the size of the component's parent has changed.
//
//   void OnCreate() override { FollowParentSize(*this, [this] { Fit(); }); }
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> onParentResized);

}  // namespace ui
