#include "game/window/views/level_layout.h"

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float HeaderHeight = 48;
constexpr float SidewaysBottom = 4;  // space below the board, not including the safe area
}  // namespace

void LevelLayout::TopOffsets::Describe(engine::Fields& fields) {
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

const LevelLayout::TopOffsets& LevelLayout::ChooseTopOffsets(const Parts& parts) const {
  return core::ScreenUtils::IsShortPhone() ? parts.Short : parts.Tall;
}

void LevelLayout::Arrange(engine::Axis axis) {
  const bool isSideways = _sideways.Board && core::ScreenUtils::IsLandscape();
  if (isSideways)
    PlaceSideways(_sideways, axis);
  else
    PlaceUpright(_upright, axis);
}

void LevelLayout::PlaceUpright(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 availableSize = node().Size();
  const float boardTop = ChooseTopOffsets(parts).BoardTop;
  const float boardSize =
      std::min(availableSize.x - 2 * parts.Margin, availableSize.y - boardTop - parts.MinRemainingSpace);
  if (axis == engine::Axis::Horizontal)
    PlaceUprightX(parts, boardSize);
  else
    PlaceUprightY(parts, boardSize);
}

void LevelLayout::PlaceUprightX(const Parts& parts, float boardSize) const {
  constexpr engine::Axis X = engine::Axis::Horizontal;
  const float availableWidth = node().Size().x;
  const float boardLeft = (availableWidth - boardSize) / 2;
  const float headerLeft = parts.IsBoardWide ? boardLeft : 0;
  const float headerWidth = parts.IsBoardWide ? boardSize : availableWidth;
  engine::PlaceChild(*_header, X, headerLeft, headerWidth);
  engine::PlaceChild(*parts.Bar, X, headerLeft, headerWidth);
  engine::PlaceChild(*parts.Board, X, boardLeft, boardSize);
  engine::PlaceChild(*parts.Pad, X, boardLeft - parts.PadOverhang, boardSize + 2 * parts.PadOverhang);
}

void LevelLayout::PlaceUprightY(const Parts& parts, float boardSize) const {
  constexpr engine::Axis Y = engine::Axis::Vertical;
  const TopOffsets& offsets = ChooseTopOffsets(parts);
  const float boardBottom = offsets.BoardTop + boardSize;
  engine::PlaceChild(*_header, Y, offsets.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Bar, Y, offsets.BarTop, parts.Bar->Size().y);
  engine::PlaceChild(*parts.Board, Y, offsets.BoardTop, boardSize);
  engine::PlaceChild(*parts.Pad, Y, boardBottom, node().Size().y - boardBottom);
}

void LevelLayout::PlaceSideways(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 availableSize = node().Size();
  const float boardSize = std::min(availableSize.y - parts.Tall.BoardTop - SidewaysBottom,
                                   availableSize.x - 3 * parts.Margin - parts.MinRemainingSpace);
  if (axis == engine::Axis::Horizontal)
    PlaceSidewaysX(parts, boardSize);
  else
    PlaceSidewaysY(parts, boardSize);
}

void LevelLayout::PlaceSidewaysX(const Parts& parts, float boardSize) const {
  constexpr engine::Axis X = engine::Axis::Horizontal;
  const float availableWidth = node().Size().x;
  const float padLeft = 2 * parts.Margin + boardSize;
  const float padWidth = availableWidth - padLeft - parts.Margin;
  engine::PlaceChild(*_header, X, parts.Margin, availableWidth - 2 * parts.Margin);
  engine::PlaceChild(*parts.Board, X, parts.Margin, boardSize);
  engine::PlaceChild(*parts.Bar, X, padLeft, padWidth);
  engine::PlaceChild(*parts.Pad, X, padLeft, padWidth);
}

void LevelLayout::PlaceSidewaysY(const Parts& parts, float boardSize) const {
  constexpr engine::Axis Y = engine::Axis::Vertical;
  const float boardTop = parts.Tall.BoardTop;
  const float barHeight = parts.Bar->Size().y;
  engine::PlaceChild(*_header, Y, parts.Tall.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Board, Y, boardTop, boardSize);
  engine::PlaceChild(*parts.Bar, Y, boardTop, barHeight);
  engine::PlaceChild(*parts.Pad, Y, boardTop + barHeight, boardSize - barHeight);
}

}  // namespace game
