// The cages of a killer board: their sums, their neighbours, and the pieces that form their outlines.
#pragma once

#include <span>
#include <vector>

#include "game/core/board/board_model.h"

namespace game {

// Returns the sum that the board shows for the cage: the sum of its digits in the solution.
int CalcGroupSum(const LevelConfig& config, int groupIndex);

// Throws std::out_of_range if the cell isn't in any cage.
int GetGroupIndexOfACell(const LevelConfig& config, int cellIndex);
const std::vector<int>& GetGroupOfACell(const LevelConfig& config, int cellIndex);

int GetInputSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
int GetDesiredSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
bool GroupIsFilled(const BoardModelCells& board, std::span<const int> cells);

// These functions return the cells or cages next to a cage.
std::vector<int> GetAdjacentCellsOfAGroup(const LevelConfig& config, int groupIndex);
std::vector<int> GetAdjacentGroupsOfAGroup(const LevelConfig& config, int groupIndex);

// Flags for the sides of a cell. FindSidesInsideCage() returns the sides on which the neighbouring cell
// belongs to the same cage.
enum SideContact { SideTop = 1, SideBottom = 2, SideLeft = 4, SideRight = 8, AllSides = 15 };
int FindSidesInsideCage(std::span<const int> cage, int cellIndex, int width);

// The pieces that form a cage's outline. Pieces with `Num` in their name leave space for the cage's sum, and
// those with `Num2` for a two-digit sum.
enum class CagePiece {
  CellFull,
  CellFullNum,
  CellLine,
  CellTunnel,
  CellSmallCorner,
  CellCorner,
  CellCornerNum,
  CellCornerNum2,
  CellDoor,
  CellDoorRightNum,
  CellDoorRightNum2,
  CellDoorDownNum,
  CellDoorDownNum2
};
enum Flip { FlipNone = 0, FlipHorizontal = 1, FlipVertical = 2, FlipBoth = 3 };
struct CageOutline {
  CagePiece Piece = CagePiece::CellFull;
  int Rotation = 0;  // in degrees, applied after the flip
  int Flip = FlipNone;
  friend bool operator==(const CageOutline&, const CageOutline&) = default;
};

// Returns the outline piece for a cell. `sum` must be 0 if the cell doesn't show the cage's sum. Throws
// std::out_of_range if all four neighbours belong to the cage, because the cell then has no outline.
CageOutline GetGroupItemSprite(int sidesInsideCage, int sum);

// A cage's outline needs a CellSmallCorner where two neighbours of the cell belong to its cage, but the cell
// diagonally between them doesn't. Returns a `Flip` value for each of these corner pieces.
std::vector<int> FindFlipsOfSmallCorners(std::span<const int> cage, int cellIndex, int width);

}  // namespace game
