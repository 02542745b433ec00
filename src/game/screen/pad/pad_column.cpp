#include "game/screen/pad/pad_column.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float MinMargin = 8;        // space above and below the column, unless the screen is too small
constexpr float MinBottomMargin = 4;  // always left below the column
}  // namespace

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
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
}

void PadColumn::ArrangeVertically() {
  const float availableHeight = node().Size().y;
  const float toolsHeight = _tools->Size().y;
  const auto totalHeight = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + toolsHeight; };
  const float growth = (availableHeight - 2 * MinMargin - totalHeight(_tightSizes)) /
                       (totalHeight(_normalSizes) - totalHeight(_tightSizes));
  const float size = std::clamp(growth, 0.0f, 1.0f);
  Sizes sizes{.Height = std::lerp(_tightSizes.Height, _normalSizes.Height, size),
              .Gap = std::lerp(_tightSizes.Gap, _normalSizes.Gap, size)};
  sizes.Height -= std::max(0.0f, _topMargin + totalHeight(sizes) + MinBottomMargin - availableHeight);
  const float freeHeight = availableHeight - totalHeight(sizes);
  const float numbersTop = _isCentral ? std::max(freeHeight / 2, _topMargin) : freeHeight;
  const float toolsTop = numbersTop + sizes.Height + sizes.Gap;
  engine::PlaceChild(*_numbers, engine::Axis::Vertical, numbersTop, sizes.Height);
  engine::PlaceChild(*_tools, engine::Axis::Vertical, toolsTop, toolsHeight);
}

}  // namespace game
