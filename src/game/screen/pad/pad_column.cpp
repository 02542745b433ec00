#include "game/screen/pad/pad_column.h"

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float LeastMargin = 8;  // above and below
}

void PadColumn::Describe(engine::Fields& fields) {
  fields("numbers", _numbers);
  fields("tools", _tools);
  fields("roomy", _roomy);
  fields("tight", _tight);
}

void PadColumn::SetCentral(bool isCentral) {
  _isCentral = isCentral;
  node().MarkLayout();
}

void PadColumn::Place(engine::Axis axis) {
  const base::Vec2 room = node().Size();
  if (axis == engine::Axis::Horizontal) {
    for (const auto& part : {_numbers, _tools}) engine::PlaceChild(*part, axis, 0, room.x);
    return;
  }
  const float tools = _tools->Size().y;
  const auto heightOf = [&](const Sizes& sizes) { return sizes.Height + sizes.Gap + tools; };
  const Sizes& sizes = heightOf(_roomy) + 2 * LeastMargin <= room.y ? _roomy : _tight;
  const float top = (room.y - heightOf(sizes)) / (_isCentral ? 2 : 1);
  engine::PlaceChild(*_numbers, axis, top, sizes.Height);
  engine::PlaceChild(*_tools, axis, top + sizes.Height + sizes.Gap, tools);
}

}  // namespace game
