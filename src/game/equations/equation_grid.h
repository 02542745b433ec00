// A grid in play: its tiles, which hole each lies in, and which equations hold. They are read from left to
// right without precedence, and any placement that makes all of them true wins.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "game/equations/grid_text.h"
#include "game/equations/working_field.h"

namespace game {

enum class CellType { Undefined = 0, Number = 1, Operator = 2, Equal = 3, Space = 4 };
enum class Correctness { Wrong = -1, Neutral = 0, Right = 1 };

class EquationGrid {
 public:
  static constexpr int None = -1;

  EquationGrid() = default;
  // `saved` as GetSavedData gave it; without it the tiles are shuffled anew.
  EquationGrid(GridText text, std::span<const std::int16_t> saved);
  // The seed of the tiles' order (0: as in the text), then the hole of each tile.
  std::vector<std::int16_t> GetSavedData() const;

  int Size() const { return _text.Size; }
  int CellCount() const { return static_cast<int>(_text.Field.size()); }
  char16_t CharacterOf(int cell) const { return _text.Field[cell]; }
  CellType TypeOf(int cell) const;  // Space for a hole, with a tile or without

  // Tiles count in the order of the bank.
  int TileCount() const { return static_cast<int>(_holes.size()); }
  char16_t Tile(int tile) const { return _text.Clues[tile]; }
  int HoleOf(int tile) const { return _holes[tile]; }
  int TileIn(int hole) const;
  // Into a hole, or back into the bank with None. Answers the tile that it pushed out.
  int Link(int tile, int hole);

  // True when all hold.
  bool CalculateEquations();
  // As last calculated. A wrong equation marks only its holes; wrong beats right.
  Correctness Correct(int cell) const { return _marks[cell]; }

 private:
  int IndexOf(GridPoint at) const;
  CellType TypeAt(GridPoint at) const;
  std::optional<float> NumberAt(GridPoint at) const;
  bool CheckEquality(GridPoint equals, GridPoint step);
  void MarkEquation(GridPoint equals, GridPoint step, int operands, bool isRight);

  GridText _text;
  std::int16_t _shuffleSeed = 0;
  std::vector<int> _holes;
  std::vector<Correctness> _marks;
};

}  // namespace game
