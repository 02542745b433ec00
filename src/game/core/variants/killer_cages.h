// The cages of a killer board: sums, neighbours, and the pieces that outline them on the screen.
#pragma once

#include <span>
#include <vector>

#include "game/core/board/board_model.h"

namespace game {

// The sum of the cage's solution digits, which is what the board shows.
int CalcGroupSum(const LevelConfig& config, int groupIndex);

// Throws std::out_of_range for a cell in no cage.
int GetGroupIndexOfACell(const LevelConfig& config, int cellIndex);
const std::vector<int>& GetGroupOfACell(const LevelConfig& config, int cellIndex);

int GetInputSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
int GetDesiredSumOfAGroup(const BoardModelCells& board, std::span<const int> cells);
bool GroupIsFilled(const BoardModelCells& board, std::span<const int> cells);

// What touches a cage, in the order in which its cells meet it.
std::vector<int> GetAdjacentCellsOfAGroup(const LevelConfig& config, int groupIndex);
std::vector<int> GetAdjacentGroupsOfAGroup(const LevelConfig& config, int groupIndex);

// Which neighbours of a cell are in its cage.
enum SideContact { ContactTop = 1, ContactBottom = 2, ContactLeft = 4, ContactRight = 8, ContactAll = 15 };
int GetSideContact(std::span<const int> cage, int cellIndex, int width);

// "Num" pieces leave room for a sum of one digit, "Num2" pieces for two.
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
  int Rotation = 0;  // degrees, after the flip
  int Flip = FlipNone;
  friend bool operator==(const CageOutline&, const CageOutline&) = default;
};

// `sum` is 0 for a cell that does not show it. Throws std::out_of_range for a cell with contact on all
// four sides: it has no outline.
CageOutline GetGroupItemSprite(int sideContact, int sum);

// The flips of the small inner corners of a cell: where two neighbours are in the cage, but not the cell
// between them.
std::vector<int> GetSmallCorners(std::span<const int> cage, int cellIndex, int width);

}  // namespace game
