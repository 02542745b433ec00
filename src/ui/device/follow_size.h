// For components whose own size or place follows from their parent's: calls back within the layout that gave
// the parent another size, and once at the beginning.
//
//   void OnCreate() override { FollowParentSize(*this, [this] { Fit(); }); }
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace ui {

void FollowParentSize(engine::Component& component, std::function<void()> action);

}  // namespace ui
