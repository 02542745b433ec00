#include "game/window/views/level_layout.h"

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float HeaderHeight = 48;
constexpr float SidewaysBottom = 4;  // space below the board, not including the safe area
}  // namespace

void LevelLayout::Heights::Describe(engine::Fields& fields) {
  fields("headerTop", HeaderTop);
  fields("barTop", BarTop);
  fields("boardTop", BoardTop);
}

void LevelLayout::Parts::Describe(engine::Fields& fields) {
  fields("bar", Bar);
  fields("board", Board);
  fields("pad", Pad);
  fields("margin", Margin);
  fields("leastRoom", MinRemainingSpace);
  fields("boardWide", IsBoardWide);
  fields("padOverhang", PadOverhang);
  fields("tall", Tall);
  fields("short", Short);
}

void LevelLayout::Describe(engine::Fields& fields) {
  fields("header", _header);
  fields("upright", _upright);
  fields("sideways", _sideways);
}

const LevelLayout::Heights& LevelLayout::HeightsOf(const Parts& parts) const {
  return core::ScreenUtils::IsShortPhone() ? parts.Short : parts.Tall;
}

void LevelLayout::Place(engine::Axis axis) {
  const bool isSideways = _sideways.Board && core::ScreenUtils::IsLandscape();
  if (isSideways)
    PlaceSideways(_sideways, axis);
  else
    PlaceUpright(_upright, axis);
}

void LevelLayout::PlaceUpright(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 available = node().Size();
  const Heights& heights = HeightsOf(parts);
  const float board =
      std::min(available.x - 2 * parts.Margin, available.y - heights.BoardTop - parts.MinRemainingSpace);
  const float left = (available.x - board) / 2;
  if (axis == engine::Axis::Horizontal) {
    for (const auto& part : {_header, parts.Bar})
      engine::PlaceChild(*part, axis, parts.IsBoardWide ? left : 0, parts.IsBoardWide ? board : available.x);
    engine::PlaceChild(*parts.Board, axis, left, board);
    engine::PlaceChild(*parts.Pad, axis, left - parts.PadOverhang, board + 2 * parts.PadOverhang);
    return;
  }
  const float end = heights.BoardTop + board;
  engine::PlaceChild(*_header, axis, heights.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Bar, axis, heights.BarTop, parts.Bar->Size().y);
  engine::PlaceChild(*parts.Board, axis, heights.BoardTop, board);
  engine::PlaceChild(*parts.Pad, axis, end, available.y - end);
}

void LevelLayout::PlaceSideways(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 available = node().Size();
  const float top = parts.Tall.BoardTop;
  const float board =
      std::min(available.y - top - SidewaysBottom, available.x - 3 * parts.Margin - parts.MinRemainingSpace);
  if (axis == engine::Axis::Horizontal) {
    const float beside = 2 * parts.Margin + board;
    engine::PlaceChild(*_header, axis, parts.Margin, available.x - 2 * parts.Margin);
    engine::PlaceChild(*parts.Board, axis, parts.Margin, board);
    for (const auto& part : {parts.Bar, parts.Pad})
      engine::PlaceChild(*part, axis, beside, available.x - beside - parts.Margin);
    return;
  }
  const float bar = parts.Bar->Size().y;
  engine::PlaceChild(*_header, axis, parts.Tall.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Board, axis, top, board);
  engine::PlaceChild(*parts.Bar, axis, top, bar);
  engine::PlaceChild(*parts.Pad, axis, top + bar, board - bar);
}

}  // namespace game
