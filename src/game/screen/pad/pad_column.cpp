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
  const base::Vec2 availableSize = node().Size();
  if (axis == engine::Axis::Horizontal) {
    for (const auto& part : {_numbers, _tools}) engine::PlaceChild(*part, axis, 0, availableSize.x);
    return;
  }
  const float toolsHeight = _tools->Size().y;
  const auto totalHeight = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + toolsHeight; };
  const Sizes& sizes =
      totalHeight(_normalSizes) + 2 * MinMargin <= availableSize.y ? _normalSizes : _tightSizes;
  const float top = (availableSize.y - totalHeight(sizes)) / (_isCentral ? 2 : 1);
  engine::PlaceChild(*_numbers, axis, top, sizes.Height);
  engine::PlaceChild(*_tools, axis, top + sizes.Height + sizes.Gap, toolsHeight);
}

}  // namespace game
