#include "game/screen/pad/pad_column.h"

#include <algorithm>

#include "engine/scene/node.h"
#include "ui/device/safe_area.h"

namespace game {

namespace {
constexpr float MinTopGap = 5.5f;
constexpr float MinToolsGap = 8.5f;
constexpr float MinBottomGap = 8;  // the names of the tools extend 3 units into it
// If the landscape is visible above the digit buttons:
constexpr float MinSceneHeight = 32;
constexpr float PreferredSceneHeight = 72;
constexpr float SceneBottomGap = 10;  // below the tools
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
  const bool hasSpaceForScene =
      availableHeight >= _topMargin + MinSceneHeight + _minNumbersHeight + messagesHeight + MinBottomGap;

  const float preferredGaps = hasSpaceForScene
                                  ? _topMargin + PreferredSceneHeight + messagesHeight + SceneBottomGap
                                  : std::max(_preferredGap, minTopGap) + 2 * _preferredGap;
  const float numbersHeight =
      std::min(std::clamp(availableHeight - preferredGaps, _minNumbersHeight, _maxNumbersHeight),
               availableHeight - minTopGap - MinToolsGap - MinBottomGap);
  const float space = availableHeight - numbersHeight;
  const Gaps gaps = hasSpaceForScene ? WidenTopGap(space, messagesHeight) : DistributeSpace(space, minTopGap);

  const float numbersTop = _isCentral ? gaps.Top : gaps.Top + gaps.Bottom;
  const float numbersBottom = numbersTop + numbersHeight;
  const float toolsTop = numbersBottom + gaps.Tools;
  constexpr engine::Axis Y = engine::Axis::Vertical;
  engine::PlaceChild(*_numbers, Y, numbersTop, numbersHeight);
  // The tools may be scaled around their centre.
  engine::PlaceChild(*_tools, Y, toolsTop + (toolsHeight - _tools->Size().y) / 2, _tools->Size().y);
  engine::PlaceChild(*_messages, Y, toolsTop - messagesHeight, messagesHeight);
}

// Leaves as much space as possible above the digit buttons, where the scene is visible.
PadColumn::Gaps PadColumn::WidenTopGap(float space, float toolsGap) const {
  const float bottomGap = std::max(SceneBottomGap - FindEmptySpaceBelow(), MinBottomGap);
  return {.Top = space - toolsGap - bottomGap, .Tools = toolsGap, .Bottom = bottomGap};
}

// Makes all gaps look equal, unless one of them must be larger.
PadColumn::Gaps PadColumn::DistributeSpace(float space, float minTopGap) const {
  const float emptySpaceBelow = FindEmptySpaceBelow();
  const float maxToolsGap = space - minTopGap - MinBottomGap;
  const float toolsGap = std::min(std::max((space + emptySpaceBelow) / 3, _preferredGap), maxToolsGap);
  const float remainingSpace = space - toolsGap;
  const float equalGap = (remainingSpace + emptySpaceBelow) / 2;
  const float topGap = std::max(std::min(equalGap, remainingSpace - MinBottomGap), minTopGap);
  return {.Top = topGap, .Tools = toolsGap, .Bottom = remainingSpace - topGap};
}

// Returns the height of the empty area between the column and the edge of the screen.
float PadColumn::FindEmptySpaceBelow() const {
  constexpr float MaxHeight = 14;  // some screens have a gesture bar further down
  const bool isAboveAdvertisement = node().LowerLeftOffset().y > 0;
  const auto* content = node().GetInParents<ui::SafeAreaContent>();
  return content && !isAboveAdvertisement ? std::min(content->BottomSafeAreaSize(), MaxHeight) : 0;
}

}  // namespace game
