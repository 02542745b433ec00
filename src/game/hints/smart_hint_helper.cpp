/*
 * Answers questions about positions, digits and note masks from the lists passed in, and keeps no
 * state between calls. The functions that return a whole row, column or box test all 81 cells with
 * IsCellsInSamePiece, so their results are in ascending order of cell index. The functions that
 * look at the surroundings of one cell use the peers stored in the grid instead.
 */
#include "game/hints/smart_hint_helper.h"

#include <algorithm>

namespace game {

bool SmartHintHelper::IsCellsInSamePiece(CellPosition a, CellPosition b, ZoneType kind) {
  switch (kind) {
    case ZoneType::NONE:
      return false;
    case ZoneType::CELL:
      return a == b;
    case ZoneType::BOX:
      // For example, {4, 7} gives 7 / 3 * 3 + 4 / 3 = 7, the middle one of the three bottom boxes.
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

std::vector<CellPosition> SmartHintHelper::GetCellsInRowColBox(int mainCell,
                                                               std::span<const int> digitsOfCells,
                                                               bool skipsEmptyCells,
                                                               bool skipsRepeatedDigits) {
  std::vector<CellPosition> foundCells;
  int foundDigits = 0;
  // When repeated digits are skipped, the first peer in this order represents its digit, so the
  // order decides which cell is returned.
  for (int cell : grid.peers[mainCell]) {
    const int digit = digitsOfCells[cell];
    // Empty cells must go in both cases. Otherwise 0 would be recorded as bit 0 of `foundDigits`,
    // and the first empty cell would be returned as if it held a digit.
    if (IsEmpty(digit) && (skipsEmptyCells || skipsRepeatedDigits)) continue;
    const bool isRepeatedDigit = HasEdit(foundDigits, digit);
    if (isRepeatedDigit && skipsRepeatedDigits) continue;
    foundDigits = SetEdit(foundDigits, digit);
    foundCells.push_back(IndexToCoord(cell));
  }
  return foundCells;
}

std::vector<int> SmartHintHelper::GetPieceByCellAndType(std::span<const int> cells, CellPosition position,
                                                        ZoneType zoneKind, bool returnsIndexes) {
  std::vector<int> piece;
  for (int cell = 0; cell < GridCells; ++cell)
    if (IsCellsInSamePiece(IndexToCoord(cell), position, zoneKind))
      piece.push_back(returnsIndexes ? cell : cells[cell]);
  return piece;
}

std::vector<int> SmartHintHelper::GetPieceByIdAndType(std::span<const int> cells, int zoneIndex,
                                                      ZoneType zoneKind, bool returnsIndexes) {
  // This stays as it is for CELL. An index outside the grid gives an empty list: 81 becomes {0,
  // 9}, which is no cell's position.
  int cellInZone = zoneIndex;
  const bool isLineOrBox = std::ranges::find(ZoneKinds, zoneKind) != ZoneKinds.end();
  if (isLineOrBox) {
    const bool isValidIndex = zoneIndex >= 0 && zoneIndex < GridSize;
    // Any cell of the zone would do, because the position only serves to identify the zone.
    cellInZone = grid.GetZone(zoneKind, isValidIndex ? zoneIndex : 0).cells.front();
  }
  return GetPieceByCellAndType(cells, IndexToCoord(cellInZone), zoneKind, returnsIndexes);
}

std::vector<int> SmartHintHelper::GetAllRelatedCells(CellPosition coord) {
  const int cell = CoordToIndex(coord);
  std::vector<int> related;
  for (int relatedCell : grid.peers[cell] | CellSet::Of(cell)) related.push_back(relatedCell);
  return related;
}

void SmartHintHelper::FillCellsIndexWithCoord(std::vector<int>& cellsInRow, std::vector<int>& cellsInColumn,
                                              std::span<const int> cellIndexes, CellPosition position,
                                              int excludedCell) {
  // `cellIndexes` must not refer to either of these lists, because they are emptied before it is
  // read.
  cellsInRow.clear();
  cellsInColumn.clear();
  for (int cell : cellIndexes) {
    if (cell == excludedCell) continue;
    // The two tests are independent, so the cell at `position` itself goes into both lists unless
    // it is excluded.
    if (IndexToCoord(cell).y == position.y) cellsInRow.push_back(cell);
    if (IndexToCoord(cell).x == position.x) cellsInColumn.push_back(cell);
  }
}

std::vector<int> SmartHintHelper::GetCellsWithNum(std::span<const int> cells, int digit, int excludedCell) {
  std::vector<int> foundCells;
  for (int cell = 0; cell < GridCells; ++cell) {
    // A search for 0 finds nothing, because empty cells never count as a match.
    const bool containsDigit = !IsEmpty(cells[cell]) && cells[cell] == digit;
    if (containsDigit && cell != excludedCell) foundCells.push_back(cell);
  }
  return foundCells;
}

std::vector<int> SmartHintHelper::GetIntersection(std::span<const int> first, std::span<const int> second) {
  std::vector<int> common;
  for (int value : first)
    if (DoesSetHaveNum(second, value) && !DoesSetHaveNum(common, value)) common.push_back(value);
  return common;
}

std::map<int, std::vector<int>> SmartHintHelper::GetCellIndexForEachEdit(std::span<const int> notesOfCells,
                                                                         int checkedNotes,
                                                                         std::span<const int> digits) {
  std::map<int, std::vector<int>> cellsOfDigit;
  for (int digit : digits) {
    std::vector<int> cellsWithNote;
    for (int cell = 0; cell < static_cast<int>(notesOfCells.size()); ++cell)
      if (HasEdit(notesOfCells[cell] & checkedNotes, digit)) cellsWithNote.push_back(cell);
    // A digit that is noted nowhere still gets an entry with an empty list, so callers can look up
    // each digit they passed.
    cellsOfDigit[digit] = std::move(cellsWithNote);
  }
  return cellsOfDigit;
}

std::vector<int> SmartHintHelper::GetIndexesWithCount(std::span<const int> cellIndexes,
                                                      std::span<const int> notesOfCells, int noteCount,
                                                      std::span<const int> digits) {
  std::vector<int> foundCells;
  for (int cell : cellIndexes)
    if (CountNumbersInMask(notesOfCells[cell], digits) == noteCount) foundCells.push_back(cell);
  return foundCells;
}

void SmartHintHelper::FillNotesThatAppearXTimes(std::set<int>& digits, std::span<const int> notesOfCells,
                                                int times) {
  digits.clear();
  for (int digit = 1; digit <= GridSize; ++digit) {
    const auto isDigitNoted = [digit](int notes) { return HasEdit(notes, digit); };
    // If `times` is 0, this collects the digits that are noted in none of the cells.
    if (std::ranges::count_if(notesOfCells, isDigitNoted) == times) digits.insert(digit);
  }
}

void SmartHintHelper::FillListNumbersInMask(std::vector<int>& numbers, int mask,
                                            std::span<const int> digits) {
  // Appends without clearing the list first, so a caller that wants only these digits must pass an
  // empty list.
  for (int digit : digits)
    if (HasEdit(mask, digit)) numbers.push_back(digit);
}

}  // namespace game
