#include "game/screen/pad/pad_column.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float MinMargins = 16;  // total space above and below the column, unless the screen is too small
constexpr float MinBottomMargin = 4;  // always left below the column
// The fraction of any additional height that enlarges the gap instead of the digit buttons, until the gap has
// its normal size. The tooltip of fast mode appears in this gap.
constexpr float GapFraction = 0.55f;
// The digit buttons shrink at most halfway to the tight sizes to make space for messages.
constexpr float MinGrowthWithMessages = 0.5f;
constexpr float MinMarginsWithMessages = 11;  // total space above the digit buttons and below the message
constexpr float MinMarginBelowMessages = 2;
constexpr float GapBelowMessagesOverBoard = 1;
// The fraction of the remaining space that is above the digit buttons.
constexpr float FreeSpaceAbove = 0.75f;
}  // namespace

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
  fields("messages", _messages);
  fields("roomy", _normalSizes);
  fields("tight", _tightSizes);
}

void PadColumn::SetTopMargin(float margin) {
  _topMargin = margin;
  node().RequestLayout();
}

void PadColumn::SetCentral(bool isCentral) {
  _isCentral = isCentral;
  node().RequestLayout();
}

void PadColumn::Arrange(engine::Axis axis) {
  if (axis == engine::Axis::Vertical) return ArrangeVertically();
  constexpr float LeftEdge = 0;
  const float width = node().Size().x;
  engine::PlaceChild(*_numbers, axis, LeftEdge, width);
  engine::PlaceChild(*_tools, axis, LeftEdge, width);
  engine::PlaceChild(*_messages, axis, LeftEdge, width);
}

void PadColumn::ArrangeVertically() {
  const float availableHeight = node().Size().y;
  const float toolsHeight = _tools->Size().y;
  const float messagesHeight = _messages->Size().y;
  const auto totalHeight = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + toolsHeight; };
  // Returns 0 if only the tight sizes fit into the height, and 1 if the normal sizes do.
  const auto growthFor = [&](float height) {
    const float maxGrowth = totalHeight(_normalSizes) - totalHeight(_tightSizes);
    return std::clamp((height - totalHeight(_tightSizes)) / maxGrowth, 0.0f, 1.0f);
  };
  const float marginsWithMessages = std::max(MinMarginsWithMessages, _topMargin + MinMarginBelowMessages);
  float growth = growthFor(availableHeight - messagesHeight - marginsWithMessages);
  const bool hasSpaceForMessages = _isCentral && growth >= MinGrowthWithMessages;
  if (!hasSpaceForMessages) growth = growthFor(availableHeight - MinMargins);
  const float additionalHeight = growth * (totalHeight(_normalSizes) - totalHeight(_tightSizes));
  const float gap = std::min(_tightSizes.Gap + additionalHeight * GapFraction, _normalSizes.Gap);
  Sizes sizes{.Height = totalHeight(_tightSizes) + additionalHeight - gap - toolsHeight, .Gap = gap};
  sizes.Height -= std::max(0.0f, _topMargin + totalHeight(sizes) + MinBottomMargin - availableHeight);

  const float freeHeight = availableHeight - totalHeight(sizes);
  float centralTop = freeHeight * FreeSpaceAbove;
  if (hasSpaceForMessages)
    centralTop = std::min(freeHeight / 2, (freeHeight - messagesHeight) * FreeSpaceAbove);
  const float numbersTop = _isCentral ? std::max(centralTop, _topMargin) : freeHeight;
  const float toolsTop = numbersTop + sizes.Height + sizes.Gap;
  const float messagesTop =
      hasSpaceForMessages ? toolsTop + toolsHeight : numbersTop - messagesHeight - GapBelowMessagesOverBoard;
  constexpr engine::Axis Y = engine::Axis::Vertical;
  engine::PlaceChild(*_numbers, Y, numbersTop, sizes.Height);
  engine::PlaceChild(*_tools, Y, toolsTop, toolsHeight);
  engine::PlaceChild(*_messages, Y, messagesTop, messagesHeight);
}

}  // namespace game
