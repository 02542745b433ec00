// Helps the lists of widgets on the win screens to end in the gap between two widgets instead of cutting one
// off. `list` is always the parent of the widgets.
#pragma once

#include "engine/scene/node.h"

namespace menu {

// Returns how much of `height` remains below the last widget that fits into it completely, or 0 if not even
// the first one fits. The widgets don't have to be visible yet.
float GetHeightBelowWidgets(const engine::Node& list, float height);

// A widget, or the content above the widgets, that is only partly visible because the list ends there.
struct CutItem {
  float visibleHeight = 0;
  float hiddenHeight = 0;
};
enum class ListEnd { Top, Bottom };
// Returns the item at `y`, or an empty one if the list ends in a gap. `y` is in the list's units.
CutItem FindCutItem(const engine::Node& list, ListEnd end, float y);

// If no more than this height of an item is visible, ListCurtain hides it completely.
constexpr float MaxCoveredHeight = 64;

// The area of a list where widgets are completely visible. All lengths are in the list's units.
struct ListView {
  float top = 0;
  float bottom = 0;
  float maxScrollDistance = 0;  // how far the player can still scroll down
};
// Returns how far to scroll down so that `widget` is completely visible, or 0 if it already is. If possible,
// no other widget is cut off then.
float FindScrollDistance(const engine::Node& list, const engine::Node& widget, const ListView& view);

}  // namespace menu
