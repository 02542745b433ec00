#include "game/screen/pad/pad_column.h"

#include <algorithm>

#include "engine/scene/node.h"
#include "ui/device/safe_area.h"

namespace game {

namespace {
constexpr float MinTopGap = 5.5f;
constexpr float MinToolsGap = 8.5f;
constexpr float MinBottomGap = 8;          // the names of the tools extend 3 units into it
constexpr float AdvertisementOverlap = 5;  // the background of an advertisement extends into the bottom gap
// If the landscape is visible between the digit buttons and the tools:
constexpr float SceneMargin = 10;  // above the digit buttons and below the tools
constexpr float PreferredSceneHeight = 100;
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
  const float minTopGap = std::max(MinTopGap, _topMargin);
  const float minBottomGap = FindMinBottomGap();
  const bool hasSpaceForMessages =
      availableHeight >= minTopGap + _minNumbersHeight + messagesHeight + minBottomGap;

  const float preferredGaps = hasSpaceForMessages
                                  ? std::max(SceneMargin, minTopGap) + PreferredSceneHeight + SceneMargin
                                  : std::max(_preferredGap, minTopGap) + 2 * _preferredGap;
  const float numbersHeight =
      std::min(std::clamp(availableHeight - preferredGaps, _minNumbersHeight, _maxNumbersHeight),
               availableHeight - minTopGap - MinToolsGap - minBottomGap);
  const float space = availableHeight - numbersHeight;
  const Gaps gaps = hasSpaceForMessages ? WidenToolsGap(space, minTopGap) : DistributeSpace(space, minTopGap);

  const float numbersTop = _isCentral ? gaps.Top : gaps.Top + gaps.Bottom;
  const float numbersBottom = numbersTop + numbersHeight;
  const float toolsTop = numbersBottom + gaps.Tools;
  constexpr engine::Axis Y = engine::Axis::Vertical;
  engine::PlaceChild(*_numbers, Y, numbersTop, numbersHeight);
  // The tools may be scaled around their centre.
  engine::PlaceChild(*_tools, Y, toolsTop + (toolsHeight - _tools->Size().y) / 2, _tools->Size().y);
  engine::PlaceChild(*_messages, Y, toolsTop - messagesHeight, messagesHeight);
}

// Leaves as much space as possible between the digit buttons and the tools, where the scene is visible.
PadColumn::Gaps PadColumn::WidenToolsGap(float space, float minTopGap) const {
  const float topGap = std::max(SceneMargin, minTopGap);
  const float bottomGap = std::max(SceneMargin - FindEmptySpaceBelow(), FindMinBottomGap());
  return {.Top = topGap, .Tools = space - topGap - bottomGap, .Bottom = bottomGap};
}

// Makes all gaps look equal, unless one of them must be larger.
PadColumn::Gaps PadColumn::DistributeSpace(float space, float minTopGap) const {
  const float emptySpaceBelow = FindEmptySpaceBelow();
  const float maxToolsGap = space - minTopGap - FindMinBottomGap();
  const float toolsGap = std::min(std::max((space + emptySpaceBelow) / 3, _preferredGap), maxToolsGap);
  const float remainingSpace = space - toolsGap;
  const float equalGap = (remainingSpace + emptySpaceBelow) / 2;
  const float topGap = std::max(std::min(equalGap, remainingSpace - FindMinBottomGap()), minTopGap);
  return {.Top = topGap, .Tools = toolsGap, .Bottom = remainingSpace - topGap};
}

bool PadColumn::IsAboveAdvertisement() const {
  return node().LowerLeftOffset().y > 0;
}

float PadColumn::FindMinBottomGap() const {
  return IsAboveAdvertisement() ? MinBottomGap + AdvertisementOverlap : MinBottomGap;
}

// Returns the height of the empty area between the column and the edge of the screen.
float PadColumn::FindEmptySpaceBelow() const {
  constexpr float MaxHeight = 14;  // some screens have a gesture bar further down
  const auto* content = node().GetInParents<ui::SafeAreaContent>();
  return content && !IsAboveAdvertisement() ? std::min(content->BottomSafeAreaSize(), MaxHeight) : 0;
}

}  // namespace game
