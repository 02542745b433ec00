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
  const TopOffsets& offsets = ChooseTopOffsets(parts);
  const float boardSize = std::min(availableSize.x - 2 * parts.Margin,
                                   availableSize.y - offsets.BoardTop - parts.MinRemainingSpace);
  if (axis == engine::Axis::Horizontal) {
    const float boardLeft = (availableSize.x - boardSize) / 2;
    const float headerLeft = parts.IsBoardWide ? boardLeft : 0;
    const float headerWidth = parts.IsBoardWide ? boardSize : availableSize.x;
    engine::PlaceChild(*_header, axis, headerLeft, headerWidth);
    engine::PlaceChild(*parts.Bar, axis, headerLeft, headerWidth);
    engine::PlaceChild(*parts.Board, axis, boardLeft, boardSize);
    engine::PlaceChild(*parts.Pad, axis, boardLeft - parts.PadOverhang, boardSize + 2 * parts.PadOverhang);
    return;
  }
  const float boardBottom = offsets.BoardTop + boardSize;
  engine::PlaceChild(*_header, axis, offsets.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Bar, axis, offsets.BarTop, parts.Bar->Size().y);
  engine::PlaceChild(*parts.Board, axis, offsets.BoardTop, boardSize);
  engine::PlaceChild(*parts.Pad, axis, boardBottom, availableSize.y - boardBottom);
}

void LevelLayout::PlaceSideways(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 availableSize = node().Size();
  const float boardTop = parts.Tall.BoardTop;
  const float boardSize = std::min(availableSize.y - boardTop - SidewaysBottom,
                                   availableSize.x - 3 * parts.Margin - parts.MinRemainingSpace);
  if (axis == engine::Axis::Horizontal) {
    const float padLeft = 2 * parts.Margin + boardSize;
    const float padWidth = availableSize.x - padLeft - parts.Margin;
    engine::PlaceChild(*_header, axis, parts.Margin, availableSize.x - 2 * parts.Margin);
    engine::PlaceChild(*parts.Board, axis, parts.Margin, boardSize);
    engine::PlaceChild(*parts.Bar, axis, padLeft, padWidth);
    engine::PlaceChild(*parts.Pad, axis, padLeft, padWidth);
    return;
  }
  const float barHeight = parts.Bar->Size().y;
  engine::PlaceChild(*_header, axis, parts.Tall.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Board, axis, boardTop, boardSize);
  engine::PlaceChild(*parts.Bar, axis, boardTop, barHeight);
  engine::PlaceChild(*parts.Pad, axis, boardTop + barHeight, boardSize - barHeight);
}

}  // namespace game
