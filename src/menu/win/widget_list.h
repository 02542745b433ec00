#pragma once

#include "engine/controls/scroll_view.h"

namespace menu {

// Returns the height of all widgets that will be visible when the opening animation has ended, including the
// gaps between them.
float GetHeightOfWidgets(const engine::Node& list);

// Returns how much of `height` remains below the last widget that fits into it, or 0 if not even the first
// one fits. If more widgets follow, some of the height is kept free for the arrow of ListEnd, or the lower
// part of the last widget is hidden if it allows this. The widgets are children of `list`, and don't have to
// be visible yet.
float GetHeightBelowWidgets(const engine::Node& list, float height);

// Returns how far the list must scroll down so that its visible part ends below `widget`, above the arrow.
// The result is negative if the list must scroll up.
float GetScrollDistanceTo(const engine::Node& widget, const engine::ScrollView& scroll);

}  // namespace menu
