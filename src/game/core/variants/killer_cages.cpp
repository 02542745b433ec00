#include "game/core/variants/killer_cages.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/text.h"

namespace game {

namespace {

bool Holds(std::span<const int> cells, int index) {
  return std::ranges::find(cells, index) != cells.end();
}

void AddOnce(std::vector<int>& list, int value) {
  if (!Holds(list, value)) list.push_back(value);
}

struct OutlineRow {
  std::array<CagePiece, 3> Pieces;  // for a cell without a sum, with a sum below 10, and with a larger sum
  int Rotation;
  int Flip;
};

constexpr std::array<CagePiece, 3> Same(CagePiece piece) {
  return {piece, piece, piece};
}
constexpr std::array<CagePiece, 3> Full = {CagePiece::CellFull, CagePiece::CellFullNum,
                                           CagePiece::CellFullNum};
constexpr std::array<CagePiece, 3> DoorDown = {CagePiece::CellDoor, CagePiece::CellDoorDownNum,
                                               CagePiece::CellDoorDownNum2};
constexpr std::array<CagePiece, 3> DoorRight = {CagePiece::CellDoor, CagePiece::CellDoorRightNum,
                                                CagePiece::CellDoorRightNum2};
constexpr std::array<CagePiece, 3> Corner = {CagePiece::CellCorner, CagePiece::CellCornerNum,
                                             CagePiece::CellCornerNum2};
constexpr std::array<CagePiece, 3> Line = Same(CagePiece::CellLine);
constexpr std::array<CagePiece, 3> Tunnel = Same(CagePiece::CellTunnel);

// Indexed by a combination of `SideContact` flags.
constexpr std::array<OutlineRow, 15> Outlines = {{
    {Full, 0, FlipNone},
    {DoorDown, -90, FlipHorizontal},
    {DoorDown, -90, FlipNone},
    {Tunnel, 90, FlipNone},
    {DoorRight, 0, FlipHorizontal},
    {Corner, 0, FlipBoth},
    {Corner, 0, FlipHorizontal},
    {Line, 90, FlipNone},
    {DoorRight, 0, FlipNone},
    {Corner, 0, FlipVertical},
    {Corner, 0, FlipNone},
    {Line, -90, FlipNone},
    {Tunnel, 0, FlipNone},
    {Line, 0, FlipNone},
    {Line, 0, FlipVertical},
}};

}  // namespace

int CalcGroupSum(const LevelConfig& config, int groupIndex) {
  int sum = 0;
  for (const int cell : config.Groups.at(groupIndex)) sum += config.CellsData[cell];
  return sum;
}

int GetGroupIndexOfACell(const LevelConfig& config, int cellIndex) {
  const auto group = std::ranges::find_if(config.Groups, [&](const auto& g) { return Holds(g, cellIndex); });
  if (group == config.Groups.end())
    throw std::out_of_range(base::Format("No group found for cellIndex = {0}; KillerBoard:{1}:{2}", cellIndex,
                                         base::NameOf(config.Difficulty), config.LevelId));
  return static_cast<int>(group - config.Groups.begin());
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
  std::vector<int> adjacent;
  const auto add = [&](int cell) {
    if (cell >= 0 && cell < config.CellCount() && !Holds(cage, cell)) AddOnce(adjacent, cell);
  };
  for (const int cell : cage) {
    add(cell - config.Width);
    add(cell + config.Width);
    if (cell % config.Width > 0) add(cell - 1);
    if (cell % config.Width < config.Width - 1) add(cell + 1);
  }
  return adjacent;
}

std::vector<int> GetAdjacentGroupsOfAGroup(const LevelConfig& config, int groupIndex) {
  std::vector<int> groups;
  for (const int cell : GetAdjacentCellsOfAGroup(config, groupIndex))
    AddOnce(groups, GetGroupIndexOfACell(config, cell));
  return groups;
}

int GetSideContact(std::span<const int> cage, int cellIndex, int width) {
  int contact = 0;
  if (Holds(cage, cellIndex - width)) contact |= ContactTop;
  if (Holds(cage, cellIndex + width)) contact |= ContactBottom;
  if (cellIndex % width > 0 && Holds(cage, cellIndex - 1)) contact |= ContactLeft;
  if (cellIndex % width < width - 1 && Holds(cage, cellIndex + 1)) contact |= ContactRight;
  return contact;
}

CageOutline GetGroupItemSprite(int sideContact, int sum) {
  const OutlineRow& row = Outlines.at(sideContact);
  return {row.Pieces[sum == 0 ? 0 : sum < 10 ? 1 : 2], row.Rotation, row.Flip};
}

std::vector<int> GetSmallCorners(std::span<const int> cage, int cellIndex, int width) {
  struct Direction {
    int Contacts;
    int Diagonal;
    int Flip;
  };
  const Direction directions[] = {
      {ContactBottom | ContactLeft, width - 1, FlipHorizontal},
      {ContactTop | ContactLeft, -width - 1, FlipBoth},
      {ContactBottom | ContactRight, width + 1, FlipNone},
      {ContactTop | ContactRight, -width + 1, FlipVertical},
  };
  const int contact = GetSideContact(cage, cellIndex, width);
  std::vector<int> flips;
  for (const Direction& direction : directions)
    if ((contact & direction.Contacts) == direction.Contacts && !Holds(cage, cellIndex + direction.Diagonal))
      flips.push_back(direction.Flip);
  return flips;
}

}  // namespace game
