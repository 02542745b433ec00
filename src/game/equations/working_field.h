// A partially generated grid. Some of its cells don't have a number or an operator yet.
#pragma once

#include <array>

#include "game/equations/gen_params.h"
#include "game/equations/grid_text.h"

namespace game {

struct GridPoint {
  int x = 0;  // column
  int y = 0;  // row, from the top

  friend GridPoint operator+(GridPoint a, GridPoint b) { return {a.x + b.x, a.y + b.y}; }
  friend GridPoint operator-(GridPoint a, GridPoint b) { return {a.x - b.x, a.y - b.y}; }
  friend GridPoint operator*(int times, GridPoint a) { return {times * a.x, times * a.y}; }
};

inline constexpr std::array<GridPoint, 2> EquationDirections{{{1, 0}, {0, 1}}};

struct WorkingField {
  static constexpr char16_t UnsetNumber = u'0';
  static constexpr char16_t UnsetOperator = u'#';
  static constexpr char16_t Outside = u'!';

  explicit WorkingField(const MpGenParams& params)
      : Params(params), Size(params.size), Cells(Size * Size, GridChar::Nothing) {}

  bool IsInside(GridPoint point) const {
    return point.x >= 0 && point.y >= 0 && point.x < Size && point.y < Size;
  }
  int IndexOf(GridPoint point) const { return point.y * Size + point.x; }
  GridPoint ToPoint(int index) const { return {index % Size, index / Size}; }
  int MirrorCoordinate(int coordinate) const { return Size - 1 - coordinate; }

  char16_t GetVal(GridPoint point) const { return IsInside(point) ? Cells[IndexOf(point)] : Outside; }
  bool IsEmpty(GridPoint point) const {
    return GetVal(point) == GridChar::Nothing || GetVal(point) == Outside;
  }
  void SetVal(GridPoint point, char16_t value) {
    if (IsInside(point)) Cells[IndexOf(point)] = value;
  }
  // Clears a cell and its mirror images, even in a rotated grid, where they are the wrong cells. Don't change
  // this, or existing level codes would produce different grids.
  void RemoveCoord(GridPoint point) {
    for (const int x : {point.x, Params.If(SymOptions::SymX) ? MirrorCoordinate(point.x) : point.x})
      for (const int y : {point.y, Params.If(SymOptions::SymY) ? MirrorCoordinate(point.y) : point.y})
        SetVal({x, y}, GridChar::Nothing);
  }

  MpGenParams Params;
  int Size;
  std::u16string Cells;
};

}  // namespace game
