// Calls `onParentResized` after the first layout, and whenever the size of the component's parent has
// changed.
//
//   void OnCreate() override { ListenToParentSize(*this, [this] { Fit(); }); }
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace ui {

void ListenToParentSize(engine::Component& component, std::function<void()> onParentResized);

}  // namespace ui
