#include "game/screen/pad/pad_column.h"

#include <algorithm>

#include "engine/scene/node.h"
#include "ui/device/safe_area.h"

namespace game {

namespace {
constexpr float MinTopGap = 5.5f;
constexpr float MinToolsGap = 8.5f;
constexpr float MinBottomGap = 8;                 // the names of the tools extend 3 units into it
constexpr float OverlapOfMessagesAndNumbers = 5;  // less than the margin below the message
}  // namespace

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
  fields("messages", _messages);
  fields("lowest", _minNumbersHeight);
  fields("highest", _maxNumbersHeight);
  fields("gap", _preferredGap);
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
  const float toolsHeight = _tools->Size().y * _tools->Scale().y;
  const float messagesHeight = _messages->Size().y;
  // The height of the digit buttons and all gaps.
  const float availableHeight = node().Size().y - toolsHeight;
  const float minGapForMessages = messagesHeight - FindSpaceBelow();
  Gaps minGaps{.Top = std::max(MinTopGap, _topMargin), .Tools = MinToolsGap, .Bottom = MinBottomGap};
  const bool hasSpaceForMessages =
      _isCentral && availableHeight >= _minNumbersHeight + minGaps.Top + _preferredGap + minGapForMessages;
  if (hasSpaceForMessages) minGaps.Bottom = std::max(minGapForMessages, MinBottomGap);

  const float preferredGaps =
      std::max(_preferredGap, minGaps.Top) + _preferredGap + std::max(_preferredGap, minGaps.Bottom);
  const float numbersHeight =
      std::min(std::clamp(availableHeight - preferredGaps, _minNumbersHeight, _maxNumbersHeight),
               availableHeight - minGaps.Top - minGaps.Tools - minGaps.Bottom);
  const Gaps gaps = DistributeSpace(availableHeight - numbersHeight, minGaps);

  const float numbersTop = _isCentral ? gaps.Top : gaps.Top + gaps.Bottom;
  const float toolsTop = numbersTop + numbersHeight + gaps.Tools;
  const float messagesTop = hasSpaceForMessages ? toolsTop + toolsHeight
                                                : numbersTop - messagesHeight + OverlapOfMessagesAndNumbers;
  constexpr engine::Axis Y = engine::Axis::Vertical;
  engine::PlaceChild(*_numbers, Y, numbersTop, numbersHeight);
  // The tools may be scaled around their centre.
  engine::PlaceChild(*_tools, Y, toolsTop + (toolsHeight - _tools->Size().y) / 2, _tools->Size().y);
  engine::PlaceChild(*_messages, Y, messagesTop, messagesHeight);
}

// Makes all gaps equal, unless one of them must be larger.
PadColumn::Gaps PadColumn::DistributeSpace(float space, const Gaps& minGaps) const {
  const float maxToolsGap = space - minGaps.Top - minGaps.Bottom;
  const float equalGap = std::min({space / 3, (space - minGaps.Bottom) / 2, maxToolsGap});
  const float toolsGap = std::max(equalGap, std::min(_preferredGap, maxToolsGap));
  const float remainingSpace = space - toolsGap;
  const float bottomGap =
      std::max(std::min(remainingSpace / 2, remainingSpace - minGaps.Top), minGaps.Bottom);
  return {.Top = remainingSpace - bottomGap, .Tools = toolsGap, .Bottom = bottomGap};
}

// Returns how far messages may extend into the empty area at the edge of the screen.
float PadColumn::FindSpaceBelow() const {
  constexpr float MaxSpaceBelow = 14;  // keeps messages away from the system's gesture bar
  const bool isAboveAdvertisement = node().LowerLeftOffset().y > 0;
  const auto* content = node().GetInParents<ui::SafeAreaContent>();
  return content && !isAboveAdvertisement ? std::min(content->BottomSafeAreaSize(), MaxSpaceBelow) : 0;
}

}  // namespace game
