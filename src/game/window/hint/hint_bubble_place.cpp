#include "game/window/hint/hint_bubble_place.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "engine/text/text.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

namespace {
constexpr float BubbleMargin = 4;

struct HorizontalRange {
  float left;
  float right;
};

// Extends the range to fully cover each label that it overlaps.
HorizontalRange ExtendOverLabels(HorizontalRange range, const engine::Node& tools,
                                 const engine::Node& parent) {
  constexpr float Margin = 3;
  for (const engine::Node* tool : tools.Children()) {
    const engine::Node* label = tool->IsActive() ? tool->FindDeep("label") : nullptr;
    if (!label) continue;
    const float centre = label->BoundsIn(parent).Center().x;
    const float halfWidth = label->Get<engine::Text>()->PreferredWidth() / 2;
    const HorizontalRange text{.left = centre - halfWidth, .right = centre + halfWidth};
    const bool overlapsLabel = text.right >= range.left && text.left <= range.right;
    if (!overlapsLabel) continue;
    range.left = std::min(range.left, text.left - Margin);
    range.right = std::max(range.right, text.right + Margin);
  }
  return range;
}

// Makes the bubble as wide as its text, but no wider than the row of tool buttons. Returns its width.
float FitWidthToText(engine::Node& bubble, float toolsWidth) {
  constexpr float Padding = 26;  // total space to the left and right of the text
  bubble.SetActive(true);        // must be active to measure its text
  const float wantedWidth = bubble.GetInChildren<engine::Text>()->PreferredWidth() + Padding;
  const float width = std::min(wantedWidth, toolsWidth - 2 * BubbleMargin);
  bubble.SetSize(engine::Axis::Horizontal, width);
  engine::LayoutNow(bubble);
  return width;
}

// Returns the lowest possible position for the bubble's lower edge. It must not cover a digit button or leave
// the number pad.
float FindLowestFreeY(const InputViewBase& pad, const engine::Node& parent, float toolsCentre) {
  float lowestFreeY = pad.node().BoundsIn(parent).y;
  for (const auto& digitButton : pad.NumberButtons()) {
    const float buttonTop = digitButton->node().BoundsIn(parent).Max().y;
    const bool isBelowTools = digitButton->node().IsActive() && buttonTop < toolsCentre;
    if (isBelowTools) lowestFreeY = std::max(lowestFreeY, buttonTop);
  }
  return lowestFreeY;
}

// Returns the left and right end of a bubble of this width. Its centre is as close to `tip` as possible.
HorizontalRange FindBubbleRange(const base::Rect& tools, float width, float tip) {
  const float maxShift = (tools.width - width) / 2 - BubbleMargin;
  const float shift = std::max(-maxShift, std::min(tip - tools.Center().x, maxShift));
  const float centre = tools.Center().x + shift;
  return {centre - width / 2, centre + width / 2};
}
}  // namespace

base::Vec2 MoveBubbleBelowTools(engine::Node& bubble, const engine::Node& hintButton, base::Vec2 wantedTip) {
  // All positions except `wantedTip` and the result are relative to the bubble's parent.
  const engine::Node& parent = *bubble.Parent();
  const base::Rect tools = hintButton.Parent()->BoundsIn(parent);
  const base::Rect label = hintButton.FindDeep("label")->BoundsIn(parent);
  base::Vec2 arrowTip = parent.WorldTransform().Inverse().Apply(wantedTip);
  const float width = FitWidthToText(bubble, tools.width);
  HorizontalRange range = FindBubbleRange(tools, width, arrowTip.x);

  const float lowestBottom =
      FindLowestFreeY(*hintButton.GetInParents<InputViewBase>(), parent, tools.Center().y);
  const float lowestTip = lowestBottom + bubble.Size().y;
  arrowTip.y = std::max(arrowTip.y, lowestTip);
  const bool mustCoverLabels = arrowTip.y > label.y;
  if (mustCoverLabels) {
    arrowTip.y = std::max(arrowTip.y, label.Max().y);
    range = ExtendOverLabels(range, *hintButton.Parent(), parent);
  }
  bubble.SetSize(engine::Axis::Horizontal, range.right - range.left);
  bubble.SetX((range.left + range.right) / 2);
  return parent.WorldTransform().Apply(arrowTip);
}

}  // namespace game
