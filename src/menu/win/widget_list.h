#pragma once

#include "engine/scene/node.h"

namespace menu {

// Returns how much of `height` remains below the last widget that fits into it completely, or 0 if not even
// the first one fits. The widgets are children of `list`, and don't have to be visible yet.
float GetHeightBelowWidgets(const engine::Node& list, float height);

}  // namespace menu
