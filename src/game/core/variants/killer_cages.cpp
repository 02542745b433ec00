#include "game/core/variants/killer_cages.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/text.h"

namespace game {

namespace {

bool Contains(std::span<const int> cells, int index) {
  return std::ranges::find(cells, index) != cells.end();
}

void AddIfMissing(std::vector<int>& list, int value) {
  if (!Contains(list, value)) list.push_back(value);
}

struct OutlineShape {
  std::array<CagePiece, 3> Pieces;  // for a cell without a sum, with a sum below 10, and with a larger sum
  int Rotation;
  int Flip;
};

constexpr std::array<CagePiece, 3> SamePieceForAllSums(CagePiece piece) {
  return {piece, piece, piece};
}
constexpr std::array<CagePiece, 3> FullPieces = {CagePiece::CellFull, CagePiece::CellFullNum,
                                                 CagePiece::CellFullNum};
constexpr std::array<CagePiece, 3> DoorDownPieces = {CagePiece::CellDoor, CagePiece::CellDoorDownNum,
                                                     CagePiece::CellDoorDownNum2};
constexpr std::array<CagePiece, 3> DoorRightPieces = {CagePiece::CellDoor, CagePiece::CellDoorRightNum,
                                                      CagePiece::CellDoorRightNum2};
constexpr std::array<CagePiece, 3> CornerPieces = {CagePiece::CellCorner, CagePiece::CellCornerNum,
                                                   CagePiece::CellCornerNum2};
constexpr std::array<CagePiece, 3> LinePieces = SamePieceForAllSums(CagePiece::CellLine);
constexpr std::array<CagePiece, 3> TunnelPieces = SamePieceForAllSums(CagePiece::CellTunnel);

// Indexed by a combination of `SideContact` flags.
constexpr std::array<OutlineShape, 15> OutlineShapes = {{
    {FullPieces, 0, FlipNone},
    {DoorDownPieces, -90, FlipHorizontal},
    {DoorDownPieces, -90, FlipNone},
    {TunnelPieces, 90, FlipNone},
    {DoorRightPieces, 0, FlipHorizontal},
    {CornerPieces, 0, FlipBoth},
    {CornerPieces, 0, FlipHorizontal},
    {LinePieces, 90, FlipNone},
    {DoorRightPieces, 0, FlipNone},
    {CornerPieces, 0, FlipVertical},
    {CornerPieces, 0, FlipNone},
    {LinePieces, -90, FlipNone},
    {TunnelPieces, 0, FlipNone},
    {LinePieces, 0, FlipNone},
    {LinePieces, 0, FlipVertical},
}};

}  // namespace

int CalcGroupSum(const LevelConfig& config, int groupIndex) {
  int sum = 0;
  for (const int cell : config.Groups.at(groupIndex)) sum += config.CellsData[cell];
  return sum;
}

int GetGroupIndexOfACell(const LevelConfig& config, int cellIndex) {
  const auto containsCell = [&](const std::vector<int>& cage) { return Contains(cage, cellIndex); };
  const auto cageOfCell = std::ranges::find_if(config.Groups, containsCell);
  if (cageOfCell == config.Groups.end())
    throw std::out_of_range(base::Format("No group found for cellIndex = {0}; KillerBoard:{1}:{2}", cellIndex,
                                         base::NameOf(config.Difficulty), config.LevelId));
  return static_cast<int>(cageOfCell - config.Groups.begin());
}

const std::vector<int>& GetGroupOfACell(const LevelConfig& config, int cellIndex) {
  return config.Groups[GetGroupIndexOfACell(config, cellIndex)];
}

int GetInputSumOfAGroup(const BoardModelCells& board, std::span<const int> cells) {
  int sum = 0;
  for (const int cell : cells) sum += board.GetCell(cell);
  return sum;
}

int GetDesiredSumOfAGroup(const BoardModelCells& board, std::span<const int> cells) {
  int sum = 0;
  for (const int cell : cells) sum += board.GetCellAnswer(cell);
  return sum;
}

bool GroupIsFilled(const BoardModelCells& board, std::span<const int> cells) {
  return std::ranges::all_of(cells, [&](int cell) { return board.GetCell(cell) > 0; });
}

std::vector<int> GetAdjacentCellsOfAGroup(const LevelConfig& config, int groupIndex) {
  const auto& cage = config.Groups.at(groupIndex);
  std::vector<int> adjacentCells;
  const auto addIfOutsideCage = [&](int cell) {
    const bool isOnBoard = cell >= 0 && cell < config.CellCount();
    if (isOnBoard && !Contains(cage, cell)) AddIfMissing(adjacentCells, cell);
  };
  for (const int cell : cage) {
    const int column = cell % config.Width;
    addIfOutsideCage(cell - config.Width);
    addIfOutsideCage(cell + config.Width);
    if (column > 0) addIfOutsideCage(cell - 1);
    if (column < config.Width - 1) addIfOutsideCage(cell + 1);
  }
  return adjacentCells;
}

std::vector<int> GetAdjacentGroupsOfAGroup(const LevelConfig& config, int groupIndex) {
  std::vector<int> groups;
  for (const int cell : GetAdjacentCellsOfAGroup(config, groupIndex))
    AddIfMissing(groups, GetGroupIndexOfACell(config, cell));
  return groups;
}

int FindSidesInsideCage(std::span<const int> cage, int cellIndex, int width) {
  const int column = cellIndex % width;
  int sidesInsideCage = 0;
  if (Contains(cage, cellIndex - width)) sidesInsideCage |= SideTop;
  if (Contains(cage, cellIndex + width)) sidesInsideCage |= SideBottom;
  if (column > 0 && Contains(cage, cellIndex - 1)) sidesInsideCage |= SideLeft;
  if (column < width - 1 && Contains(cage, cellIndex + 1)) sidesInsideCage |= SideRight;
  return sidesInsideCage;
}

CageOutline GetGroupItemSprite(int sidesInsideCage, int sum) {
  const OutlineShape& shape = OutlineShapes.at(sidesInsideCage);
  int sumLength = 0;  // how many digits `sum` has
  if (sum > 0) sumLength = sum < 10 ? 1 : 2;
  return {shape.Pieces[sumLength], shape.Rotation, shape.Flip};
}

std::vector<int> FindFlipsOfSmallCorners(std::span<const int> cage, int cellIndex, int width) {
  struct Corner {
    int SidesAtCorner;
    int DiagonalCell;
    int PictureFlip;
  };
  const Corner corners[] = {
      {SideBottom | SideLeft, cellIndex + width - 1, FlipHorizontal},
      {SideTop | SideLeft, cellIndex - width - 1, FlipBoth},
      {SideBottom | SideRight, cellIndex + width + 1, FlipNone},
      {SideTop | SideRight, cellIndex - width + 1, FlipVertical},
  };
  const int sidesInsideCage = FindSidesInsideCage(cage, cellIndex, width);
  std::vector<int> flips;
  for (const Corner& corner : corners) {
    const bool touchesCageOnBothSides = (sidesInsideCage & corner.SidesAtCorner) == corner.SidesAtCorner;
    if (touchesCageOnBothSides && !Contains(cage, corner.DiagonalCell)) flips.push_back(corner.PictureFlip);
  }
  return flips;
}

}  // namespace game
