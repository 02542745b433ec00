// A grid while it is being generated. Some of its cells don't have a number or an operator yet.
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

inline constexpr std::array<GridPoint, 2> ReadingDirections{{{1, 0}, {0, 1}}};

struct WorkingField {
  static constexpr char16_t UnsetNumber = u'0';
  static constexpr char16_t UnsetOperator = u'#';
  static constexpr char16_t Outside = u'!';

  explicit WorkingField(const MpGenParams& params)
      : Params(params), Size(params.size), Cells(Size * Size, GridChar::Nothing) {}

  bool IsInside(GridPoint at) const { return at.x >= 0 && at.y >= 0 && at.x < Size && at.y < Size; }
  int IndexOf(GridPoint at) const { return at.y * Size + at.x; }
  GridPoint PointOf(int index) const { return {index % Size, index / Size}; }
  int Mirrored(int coordinate) const { return Size - 1 - coordinate; }

  char16_t GetVal(GridPoint at) const { return IsInside(at) ? Cells[IndexOf(at)] : Outside; }
  bool IsEmpty(GridPoint at) const { return GetVal(at) == GridChar::Nothing || GetVal(at) == Outside; }
  void SetVal(GridPoint at, char16_t value) {
    if (IsInside(at)) Cells[IndexOf(at)] = value;
  }
  // Clears a cell and its mirror images. If the grid has rotational symmetry, this still clears the mirror
  // images, not the rotated cells.
  void RemoveCoord(GridPoint at) {
    for (const int x : {at.x, Params.If(SymOptions::SymX) ? Mirrored(at.x) : at.x})
      for (const int y : {at.y, Params.If(SymOptions::SymY) ? Mirrored(at.y) : at.y})
        SetVal({x, y}, GridChar::Nothing);
  }

  MpGenParams Params;
  int Size;
  std::u16string Cells;
};

}  // namespace game
