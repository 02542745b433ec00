#include "game/hints/smart_hint_helper.h"

#include <algorithm>

namespace game {
namespace {

std::vector<int> SelectCells(std::span<const int> cells, const Zone& zone, bool indexes) {
  std::vector<int> selectedCells(zone.cells.begin(), zone.cells.end());
  if (!indexes)
    for (int& cell : selectedCells) cell = cells[cell];
  return selectedCells;
}

}  // namespace

bool SmartHintHelper::IsCellsInSamePiece(CellPosition a, CellPosition b, ZoneType kind) {
  switch (kind) {
    case ZoneType::NONE:
      return false;
    case ZoneType::CELL:
      return a == b;
    case ZoneType::BOX:
      return GetBoxId(a.x, a.y) == GetBoxId(b.x, b.y);
    case ZoneType::ROW:
      return a.y == b.y;
    case ZoneType::COL:
      return a.x == b.x;
    case ZoneType::ALL:
      return true;
  }
  return false;
}

std::vector<int> SmartHintHelper::GetRowByIndex(std::span<const int> cells, int row, bool indexes) {
  return SelectCells(cells, grid.GetZone(ZoneType::ROW, row), indexes);
}

std::vector<int> SmartHintHelper::GetColumnByIndex(std::span<const int> cells, int column, bool indexes) {
  return SelectCells(cells, grid.GetZone(ZoneType::COL, column), indexes);
}

std::vector<int> SmartHintHelper::GetBoxByIndex(std::span<const int> cells, int box, bool indexes) {
  return SelectCells(cells, grid.GetZone(ZoneType::BOX, box >= 0 && box < GridSize ? box : 0), indexes);
}

std::vector<int> SmartHintHelper::GetPieceByCellAndType(std::span<const int> cells, CellPosition coord,
                                                        ZoneType kind, bool indexes) {
  const int cell = CoordToIndex(coord);
  const bool isLineOrBox = kind == ZoneType::BOX || kind == ZoneType::ROW || kind == ZoneType::COL;
  return GetPieceByIdAndType(cells, isLineOrBox ? grid.ZoneOfCell(cell, kind).indexInKind : cell, kind,
                             indexes);
}

std::vector<int> SmartHintHelper::GetPieceByIdAndType(std::span<const int> cells, int id, ZoneType kind,
                                                      bool indexes) {
  switch (kind) {
    case ZoneType::NONE:
      return {};
    case ZoneType::CELL:
      return {indexes ? id : cells[id]};
    case ZoneType::BOX:
      return GetBoxByIndex(cells, id, indexes);
    case ZoneType::ROW:
      return GetRowByIndex(cells, id, indexes);
    case ZoneType::COL:
      return GetColumnByIndex(cells, id, indexes);
    case ZoneType::ALL:
      break;
  }
  std::vector<int> all(GridCells);
  for (int cell = 0; cell < GridCells; ++cell) all[cell] = indexes ? cell : cells[cell];
  return all;
}

std::vector<int> SmartHintHelper::GetAllRelatedCells(CellPosition coord) {
  const int cell = CoordToIndex(coord);
  std::vector<int> related;
  for (int relatedCell : grid.peers[cell] | CellSet::Of(cell)) related.push_back(relatedCell);
  return related;
}

std::vector<CellPosition> SmartHintHelper::GetCellsInRowColBox(int mainCell, std::span<const int> cells,
                                                               bool mustHaveNum, bool isUniqueNums) {
  std::vector<CellPosition> foundCells;
  int seenDigits = 0;
  for (int cell : grid.peers[mainCell]) {
    const int value = cells[cell];
    if ((mustHaveNum || isUniqueNums) && IsEmpty(value)) continue;
    if (isUniqueNums && HasEdit(seenDigits, value)) continue;
    seenDigits = SetEdit(seenDigits, value);
    foundCells.push_back(IndexToCoord(cell));
  }
  return foundCells;
}

void SmartHintHelper::FillCellsIndexWithCoord(std::vector<int>& row, std::vector<int>& column,
                                              std::span<const int> indexes, CellPosition coord,
                                              int excluded) {
  row.clear();
  column.clear();
  for (int index : indexes) {
    if (index == excluded) continue;
    if (IndexToCoord(index).y == coord.y) row.push_back(index);
    if (IndexToCoord(index).x == coord.x) column.push_back(index);
  }
}

std::vector<int> SmartHintHelper::GetCellsWithNum(std::span<const int> cells, int digit, int excluded) {
  std::vector<int> foundCells;
  for (int cell = 0; cell < GridCells; ++cell)
    if (cell != excluded && !IsEmpty(cells[cell]) && cells[cell] == digit) foundCells.push_back(cell);
  return foundCells;
}

bool SmartHintHelper::DoesSetHaveNum(std::span<const int> values, int value) {
  return std::ranges::find(values, value) != values.end();
}

std::vector<int> SmartHintHelper::GetIntersection(std::span<const int> first, std::span<const int> second) {
  std::vector<int> common;
  for (int value : first)
    if (DoesSetHaveNum(second, value) && !DoesSetHaveNum(common, value)) common.push_back(value);
  return common;
}

std::map<int, std::vector<int>> SmartHintHelper::GetCellIndexForEachEdit(std::span<const int> notes,
                                                                         int hintMask,
                                                                         std::span<const int> digits) {
  std::map<int, std::vector<int>> cellsOfDigit;
  for (int digit : digits) {
    std::vector<int>& cells = cellsOfDigit[digit];
    cells.clear();
    for (int cell = 0; cell < static_cast<int>(notes.size()); ++cell)
      if (HasEdit(notes[cell] & hintMask, digit)) cells.push_back(cell);
  }
  return cellsOfDigit;
}

std::vector<int> SmartHintHelper::GetIndexesWithEdit(std::span<const int> indexes, std::span<const int> masks,
                                                     int digit) {
  std::vector<int> foundIndexes;
  for (int index : indexes)
    if (HasEdit(masks[index], digit)) foundIndexes.push_back(index);
  return foundIndexes;
}

std::vector<int> SmartHintHelper::GetIndexesWithCount(std::span<const int> indexes,
                                                      std::span<const int> masks, int count,
                                                      std::span<const int> digits) {
  std::vector<int> foundIndexes;
  for (int index : indexes)
    if (CountNumbersInMask(masks[index], digits) == count) foundIndexes.push_back(index);
  return foundIndexes;
}

void SmartHintHelper::FillNotesThatAppearXTimes(std::set<int>& digits, std::span<const int> masks,
                                                int times) {
  digits.clear();
  for (int digit = 1; digit <= GridSize; ++digit)
    if (std::ranges::count_if(masks, [digit](int mask) { return HasEdit(mask, digit); }) == times)
      digits.insert(digit);
}

int SmartHintHelper::RemoveEdits(int mask, std::span<const int> digits) {
  for (int digit : digits) mask = RemoveEdit(mask, digit);
  return mask;
}

int SmartHintHelper::JoinMasks(std::span<const int> masks) {
  int joined = 0;
  for (int mask : masks) joined |= mask;
  return joined;
}

int SmartHintHelper::CountNumbersInMask(int mask, std::span<const int> digits) {
  return static_cast<int>(std::ranges::count_if(digits, [mask](int digit) { return HasEdit(mask, digit); }));
}

std::vector<int> SmartHintHelper::GetNumbersInMask(int mask, std::span<const int> digits) {
  std::vector<int> numbers;
  FillListNumbersInMask(numbers, mask, digits);
  return numbers;
}

void SmartHintHelper::FillSetNumbersInMask(std::set<int>& numbers, int mask, std::span<const int> digits) {
  for (int digit : digits)
    if (HasEdit(mask, digit)) numbers.insert(digit);
}

void SmartHintHelper::FillListNumbersInMask(std::vector<int>& numbers, int mask,
                                            std::span<const int> digits) {
  for (int digit : digits)
    if (HasEdit(mask, digit)) numbers.push_back(digit);
}

}  // namespace game
