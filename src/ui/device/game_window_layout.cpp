#include "ui/device/game_window_layout.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace ui {

using engine::Axis;
using engine::RequestedSize;

namespace {
Axis GetOtherAxis(Axis axis) {
  return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
}
}  // namespace

void GameWindowLayoutTabletLandscape::Describe(engine::Fields& fields) {
  LinearLayout::Describe(fields);
  fields("board", _board);
  fields("expandElements", _expandElements);
}

void GameWindowLayoutTabletLandscape::Arrange(Axis axis) {
  _axisBeingArranged = axis;
  LinearLayout::Arrange(axis);
  _axisBeingArranged.reset();
}

RequestedSize GameWindowLayoutTabletLandscape::GetSizeWithExpansion(const engine::Node& child,
                                                                    Axis axis) const {
  RequestedSize size = LinearLayout::SizeOf(child, axis);
  const auto expandElement = std::ranges::find(_expandElements, &child, &base::Ref<engine::Node>::Get);
  if (expandElement != _expandElements.end()) size.flexible = std::max(size.flexible, 1.0f);
  return size;
}

RequestedSize GameWindowLayoutTabletLandscape::SizeOf(const engine::Node& child, Axis axis) const {
  RequestedSize size = GetSizeWithExpansion(child, axis);
  const bool isBoard = _board == &child;
  if (isBoard && _axisBeingArranged != Axis::Vertical)
    size.preferred = std::min(size.preferred, GetMaxLengthOfSquareBoard(axis, size));
  return size;
}

// The board is square, so it can't use more length than it gets along the other axis.
float GameWindowLayoutTabletLandscape::GetMaxLengthOfSquareBoard(Axis axis,
                                                                 const RequestedSize& boardSize) const {
  const Axis crossAxis = GetOtherAxis(axis);
  const float preferredCrossLength = GetSizeWithExpansion(*_board, crossAxis).preferred;
  const float availableCrossLength = std::max(GetLengthInsidePadding(crossAxis), boardSize.minimum);
  const float maxLength = std::min(preferredCrossLength, availableCrossLength);
  const bool canBoardGrow = boardSize.flexible > 0;
  if (!canBoardGrow) return maxLength;
  // While this node is being measured, its length along `axis` isn't known yet, so use the other length.
  const bool isMeasuring = !_axisBeingArranged.has_value();
  const Axis axisOfKnownLength = isMeasuring ? crossAxis : axis;
  return std::min(maxLength, LengthAlong(axisOfKnownLength, node().Size()));
}

float GameWindowLayoutTabletLandscape::GetLengthInsidePadding(Axis axis) const {
  const base::Insets& padding = Settings().padding;
  const float paddingAlongAxis =
      axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
  return LengthAlong(axis, node().Size()) - paddingAlongAxis;
}

}  // namespace ui
