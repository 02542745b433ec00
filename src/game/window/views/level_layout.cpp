#include "game/window/views/level_layout.h"

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"

namespace game {

namespace {
constexpr float HeaderHeight = 48;
constexpr float LandscapeBottomMargin = 4;  // space below the board, not including the safe area
}  // namespace

void LevelLayout::TopOffsets::Describe(engine::Fields& fields) {
  fields("headerTop", HeaderTop);
  fields("barTop", BarTop);
  fields("boardTop", BoardTop);
}

void LevelLayout::Parts::Describe(engine::Fields& fields) {
  fields("bar", Bar);
  fields("board", Board);
  fields("pad", NumberPad);
  fields("margin", Margin);
  fields("leastRoom", MinNumberPadSpace);
  fields("boardWide", IsBoardWide);
  fields("padOverhang", NumberPadOverhang);
  fields("tall", TallScreenOffsets);
  fields("short", ShortScreenOffsets);
}

void LevelLayout::Describe(engine::Fields& fields) {
  fields("header", _header);
  fields("upright", _portraitParts);
  fields("sideways", _landscapeParts);
}

const LevelLayout::TopOffsets& LevelLayout::ChooseTopOffsets(const Parts& parts) const {
  return core::ScreenUtils::IsShortPhone() ? parts.ShortScreenOffsets : parts.TallScreenOffsets;
}

void LevelLayout::Arrange(engine::Axis axis) {
  const bool isLandscape = _landscapeParts.Board && core::ScreenUtils::IsLandscape();
  if (isLandscape)
    ArrangeLandscape(_landscapeParts, axis);
  else
    ArrangePortrait(_portraitParts, axis);
}

void LevelLayout::ArrangePortrait(const Parts& parts, engine::Axis axis) const {
  const base::Vec2 availableSize = node().Size();
  const float boardTop = ChooseTopOffsets(parts).BoardTop;
  const float boardSize =
      std::min(availableSize.x - 2 * parts.Margin, availableSize.y - boardTop - parts.MinNumberPadSpace);
  if (axis == engine::Axis::Horizontal)
    PlacePortraitPartsOnXAxis(parts, boardSize);
  else
    PlacePortraitPartsOnYAxis(parts, boardSize);
}

void LevelLayout::PlacePortraitPartsOnXAxis(const Parts& parts, float boardSize) const {
  constexpr engine::Axis X = engine::Axis::Horizontal;
  const float availableWidth = node().Size().x;
  const float boardLeft = (availableWidth - boardSize) / 2;
  const float headerLeft = parts.IsBoardWide ? boardLeft : 0;
  const float headerWidth = parts.IsBoardWide ? boardSize : availableWidth;
  engine::PlaceChild(*_header, X, headerLeft, headerWidth);
  engine::PlaceChild(*parts.Bar, X, boardLeft, boardSize);
  engine::PlaceChild(*parts.Board, X, boardLeft, boardSize);
  engine::PlaceChild(*parts.NumberPad, X, boardLeft - parts.NumberPadOverhang,
                     boardSize + 2 * parts.NumberPadOverhang);
}

void LevelLayout::PlacePortraitPartsOnYAxis(const Parts& parts, float boardSize) const {
  constexpr engine::Axis Y = engine::Axis::Vertical;
  const TopOffsets& offsets = ChooseTopOffsets(parts);
  const float boardBottom = offsets.BoardTop + boardSize;
  engine::PlaceChild(*_header, Y, offsets.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Bar, Y, offsets.BarTop, parts.Bar->Size().y);
  engine::PlaceChild(*parts.Board, Y, offsets.BoardTop, boardSize);
  engine::PlaceChild(*parts.NumberPad, Y, boardBottom, node().Size().y - boardBottom);
}

void LevelLayout::ArrangeLandscape(const Parts& parts, engine::Axis axis) const {
  const float availableHeight = node().Size().y - parts.TallScreenOffsets.BoardTop - LandscapeBottomMargin;
  const float marginsAroundBoardAndNumberPad = 3 * parts.Margin;
  const float availableWidth = node().Size().x - marginsAroundBoardAndNumberPad - parts.MinNumberPadSpace;
  const float boardSize = std::min(availableWidth, availableHeight);
  if (axis == engine::Axis::Horizontal)
    PlaceLandscapePartsOnXAxis(parts, boardSize);
  else
    PlaceLandscapePartsOnYAxis(parts, boardSize);
}

void LevelLayout::PlaceLandscapePartsOnXAxis(const Parts& parts, float boardSize) const {
  constexpr engine::Axis X = engine::Axis::Horizontal;
  const float availableWidth = node().Size().x;
  const float numberPadLeft = 2 * parts.Margin + boardSize;
  const float numberPadWidth = availableWidth - numberPadLeft - parts.Margin;
  engine::PlaceChild(*_header, X, parts.Margin, availableWidth - 2 * parts.Margin);
  engine::PlaceChild(*parts.Board, X, parts.Margin, boardSize);
  engine::PlaceChild(*parts.Bar, X, numberPadLeft, numberPadWidth);
  engine::PlaceChild(*parts.NumberPad, X, numberPadLeft, numberPadWidth);
}

void LevelLayout::PlaceLandscapePartsOnYAxis(const Parts& parts, float boardSize) const {
  constexpr engine::Axis Y = engine::Axis::Vertical;
  const float boardTop = parts.TallScreenOffsets.BoardTop;
  const float barHeight = parts.Bar->Size().y;
  engine::PlaceChild(*_header, Y, parts.TallScreenOffsets.HeaderTop, HeaderHeight);
  engine::PlaceChild(*parts.Board, Y, boardTop, boardSize);
  engine::PlaceChild(*parts.Bar, Y, boardTop, barHeight);
  engine::PlaceChild(*parts.NumberPad, Y, boardTop + barHeight, boardSize - barHeight);
}

}  // namespace game
