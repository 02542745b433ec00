#include "game/screen/pad/pad_column.h"

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float MinMargin = 8;  // minimum space above and below the column
}

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
  fields("roomy", _normalSizes);
  fields("tight", _tightSizes);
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
}

void PadColumn::ArrangeVertically() {
  const float availableHeight = node().Size().y;
  const float toolsHeight = _tools->Size().y;
  const auto totalHeight = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + toolsHeight; };
  const bool hasRoom = totalHeight(_normalSizes) + 2 * MinMargin <= availableHeight;
  const Sizes& sizes = hasRoom ? _normalSizes : _tightSizes;
  const float freeHeight = availableHeight - totalHeight(sizes);
  const float numbersTop = _isCentral ? freeHeight / 2 : freeHeight;
  const float toolsTop = numbersTop + sizes.Height + sizes.Gap;
  engine::PlaceChild(*_numbers, engine::Axis::Vertical, numbersTop, sizes.Height);
  engine::PlaceChild(*_tools, engine::Axis::Vertical, toolsTop, toolsHeight);
}

}  // namespace game
