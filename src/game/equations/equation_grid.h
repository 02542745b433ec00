// The grid of a running math puzzle, in which the player fills holes with number tiles. Operators are applied
// in order, without precedence. Any solution with correct equations counts.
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
  // `savedData` is the result of GetSavedData(). If it is empty, the tiles get a new random order.
  EquationGrid(GridText text, std::span<const std::int16_t> savedData);
  // Returns the random seed for the order of the tiles, followed by the hole that each tile is in.
  std::vector<std::int16_t> GetSavedData() const;

  int Size() const { return _text.Size; }
  int CellCount() const { return static_cast<int>(_text.Field.size()); }
  char16_t CharacterOf(int cell) const { return _text.Field[cell]; }
  CellType TypeOf(int cell) const;  // `Space` for a hole, even if it contains a tile

  // Tiles are numbered in the order in which they are shown next to the grid.
  int TileCount() const { return static_cast<int>(_holeOfTile.size()); }
  char16_t Tile(int tile) const { return _text.Clues[tile]; }
  int HoleOf(int tile) const { return _holeOfTile[tile]; }
  int FindTileInHole(int hole) const;
  // Puts a tile into a hole, or removes it from the grid if `hole` is None. Returns the tile that was in the
  // hole before, or None.
  int PlaceTile(int tile, int hole);

  // Checks all equations. Returns true if all of them are correct.
  bool CalculateEquations();
  // The result of the last CalculateEquations(). In a wrong equation, only the holes are marked. A hole where
  // a right and a wrong equation cross counts as wrong.
  Correctness Correct(int cell) const { return _correctness[cell]; }

 private:
  int IndexOf(GridPoint point) const;
  CellType TypeAt(GridPoint point) const;
  std::optional<float> NumberAt(GridPoint point) const;
  std::optional<GridPoint> FindReadingDirection(GridPoint equalsSign) const;
  int CountOperands(GridPoint equalsSign, GridPoint direction) const;
  std::optional<float> CalculateResult(GridPoint firstOperand, GridPoint direction, int operandCount) const;
  bool CheckEquality(GridPoint equalsSign, GridPoint direction);
  void MarkEquation(GridPoint equalsSign, GridPoint direction, int operandCount, bool isCorrect);

  GridText _text;
  std::int16_t _shuffleSeed = 0;
  std::vector<int> _holeOfTile;
  std::vector<Correctness> _correctness;
};

}  // namespace game
