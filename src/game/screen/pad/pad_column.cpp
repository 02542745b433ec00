#include "game/screen/pad/pad_column.h"

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float LeastMargin = 8;  // minimum space above and below the column
}

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
  fields("roomy", _normal);
  fields("tight", _tight);
}

void PadColumn::SetCentral(bool isCentral) {
  _isCentral = isCentral;
  node().RequestLayout();
}

void PadColumn::Arrange(engine::Axis axis) {
  const base::Vec2 available = node().Size();
  if (axis == engine::Axis::Horizontal) {
    for (const auto& part : {_numbers, _tools}) engine::PlaceChild(*part, axis, 0, available.x);
    return;
  }
  const float tools = _tools->Size().y;
  const auto heightOf = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + tools; };
  const Sizes& sizes = heightOf(_normal) + 2 * LeastMargin <= available.y ? _normal : _tight;
  const float top = (available.y - heightOf(sizes)) / (_isCentral ? 2 : 1);
  engine::PlaceChild(*_numbers, axis, top, sizes.Height);
  engine::PlaceChild(*_tools, axis, top + sizes.Height + sizes.Gap, tools);
}

}  // namespace game
