#include "game/screen/pad/pad_column.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float MinMargin = 8;        // space above and below the column, unless the screen is too small
constexpr float MinBottomMargin = 4;  // always left below the column
// The digit buttons shrink at most halfway to the tight sizes to make space for messages.
constexpr float MinGrowthWithMessages = 0.5f;
constexpr float MinMarginsWithMessages = 12;  // total space above the digit buttons and below the message
constexpr float MinMarginBelowMessages = 2;
// The fraction of the remaining space that is above the digit buttons. The rest is below the message.
constexpr float FreeSpaceAboveWithMessages = 0.75f;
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
  const bool hasSpaceForMessages = growth >= MinGrowthWithMessages;
  if (!hasSpaceForMessages) growth = growthFor(availableHeight - 2 * MinMargin);
  Sizes sizes{.Height = std::lerp(_tightSizes.Height, _normalSizes.Height, growth),
              .Gap = std::lerp(_tightSizes.Gap, _normalSizes.Gap, growth)};
  sizes.Height -= std::max(0.0f, _topMargin + totalHeight(sizes) + MinBottomMargin - availableHeight);

  const float freeHeight = availableHeight - totalHeight(sizes);
  float centralTop = freeHeight / 2;
  if (hasSpaceForMessages)
    centralTop = std::min(centralTop, (freeHeight - messagesHeight) * FreeSpaceAboveWithMessages);
  const float numbersTop = _isCentral ? std::max(centralTop, _topMargin) : freeHeight;
  const float toolsTop = numbersTop + sizes.Height + sizes.Gap;
  const float lowestMessagesTop = availableHeight - messagesHeight - MinMarginBelowMessages;
  constexpr engine::Axis Y = engine::Axis::Vertical;
  engine::PlaceChild(*_numbers, Y, numbersTop, sizes.Height);
  engine::PlaceChild(*_tools, Y, toolsTop, toolsHeight);
  engine::PlaceChild(*_messages, Y, std::min(toolsTop + toolsHeight, lowestMessagesTop), messagesHeight);
}

}  // namespace game
