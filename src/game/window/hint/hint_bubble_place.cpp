#include "game/window/hint/hint_bubble_place.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "engine/text/text.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

namespace {
struct HorizontalRange {
  float left;
  float right;
};

// Returns the range of the digit buttons, relative to `parent`.
HorizontalRange FindDigitRange(const InputViewBase& pad, const engine::Node& parent) {
  const base::Rect first = pad.NumberButtons().front()->node().BoundsIn(parent);
  HorizontalRange range{.left = first.x, .right = first.Max().x};
  for (const auto& button : pad.NumberButtons()) {
    if (!button->node().IsActive()) continue;
    const base::Rect bounds = button->node().BoundsIn(parent);
    range.left = std::min(range.left, bounds.x);
    range.right = std::max(range.right, bounds.Max().x);
  }
  return range;
}
}  // namespace

void AlignBubbleWithHintButton(engine::Node& bubble, const engine::Node& hintButton) {
  constexpr float Padding = 26;  // total space to the left and right of the text
  const engine::Node& parent = *bubble.Parent();
  const HorizontalRange digits = FindDigitRange(*hintButton.GetInParents<InputViewBase>(), parent);
  bubble.SetActive(true);  // must be active to measure its text
  const float wantedWidth = bubble.GetInChildren<engine::Text>()->PreferredWidth() + Padding;
  const float width = std::min(wantedWidth, digits.right - digits.left);
  bubble.SetSize(engine::Axis::Horizontal, width);
  engine::LayoutNow(bubble);
  const float buttonCentre = hintButton.BoundsIn(parent).Center().x;
  // Don't use std::clamp. If the bubble is as wide as the digits, a rounding error may swap the limits.
  bubble.SetX(std::max(digits.left + width / 2, std::min(buttonCentre, digits.right - width / 2)));
}

}  // namespace game
