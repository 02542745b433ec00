// The cages of a killer board: their sums, their neighbours, and the pictures that form their outlines.
#pragma once

#include <span>
#include <vector>

#include "game/core/board/board_model.h"

namespace game {

// Returns the sum of the cage's digits in the solution. The board shows this sum.
int CalcGroupSum(const LevelConfig& config, int groupIndex);

// Throws std::out_of_range if the cell isn't in any cage.
int GetGroupIndexOfACell(const LevelConfig& config, int cellIndex);
const std::vector<int>& GetGroupOfACell(const LevelConfig& config, int cellIndex);

int GetInputSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
int GetDesiredSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
bool GroupIsFilled(const BoardModelCells& board, std::span<const int> cells);

// Return the cells or the cages that are next to a cage. Their order follows the order of the cells in the
// cage.
std::vector<int> GetAdjacentCellsOfAGroup(const LevelConfig& config, int groupIndex);
std::vector<int> GetAdjacentGroupsOfAGroup(const LevelConfig& config, int groupIndex);

// Flags for the neighbours of a cell that are in the same cage.
enum SideContact { ContactTop = 1, ContactBottom = 2, ContactLeft = 4, ContactRight = 8, ContactAll = 15 };
int GetSideContact(std::span<const int> cage, int cellIndex, int width);

// The pictures for the outline of a cage, one for each shape. Names with `Num` leave room for the sum, and
// names with `Num2` leave room for a sum with two digits.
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

// Returns the picture for a cell. Pass 0 as `sum` if the cell doesn't show the sum. Throws std::out_of_range
// if the cage contains all four neighbours, because such a cell has no outline.
CageOutline GetGroupItemSprite(int sideContact, int sum);

// Returns the flips of the small corner pictures that a cell needs. A corner needs one if the two neighbours
// next to it are in the cage, but the cell diagonally between them isn't.
std::vector<int> GetSmallCorners(std::span<const int> cage, int cellIndex, int width);

}  // namespace game
