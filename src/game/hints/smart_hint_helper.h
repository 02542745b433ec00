// Helper functions for finding and explaining hints. `cells` and `digitsOfCells` are always lists of 81
// values. If `returnsIndexes` is true, a function returns the indexes of cells, otherwise their values. Don't
// change the order of the results, because it can decide which cells a hint highlights.
#pragma once

#include <algorithm>
#include <bit>
#include <functional>
#include <map>
#include <numeric>
#include <set>
#include <span>
#include <vector>

#include "game/hints/grid.h"

namespace game {

struct SmartHintHelper {
  static constexpr int GridSize = game::GridSize;

  static constexpr CellPosition IndexToCoord(int index) { return {index % GridSize, index / GridSize}; }
  static constexpr int CoordToIndex(CellPosition coord) { return coord.y * GridSize + coord.x; }
  static constexpr int GetBoxId(int x, int y) { return y / 3 * 3 + x / 3; }
  static bool IsCellsInSamePiece(CellPosition a, CellPosition b, ZoneType kind);
  // Returns the other cells in the row, column and box of `mainCell`. If `skipsRepeatedDigits` is true,
  // returns only one cell for each digit, and no empty cells.
  static std::vector<CellPosition> GetCellsInRowColBox(int mainCell, std::span<const int> digitsOfCells,
                                                       bool skipsEmptyCells, bool skipsRepeatedDigits);
  static constexpr bool IsEmpty(int value) { return value == 0; }
  // Notes are stored as a mask, in which bit d stands for the digit d.
  static constexpr bool HasEdit(int mask, int digit) { return (mask >> digit & 1) != 0; }
  static constexpr int SetEdit(int mask, int digit) { return mask | 1 << digit; }
  static constexpr int RemoveEdit(int mask, int digit) { return mask & ~(1 << digit); }

  // Currently unused:

  // --- positions
  static constexpr int GetBoxIdQuick(int x, int y) { return y + x / 3 - y % 3; }

  // These functions return the cells of a row, column or box, in the order of their indexes.
  static std::vector<int> GetRowByIndex(std::span<const int> cells, int row, bool returnsIndexes) {
    return GetPieceByIdAndType(cells, row, ZoneType::ROW, returnsIndexes);
  }
  static std::vector<int> GetColumnByIndex(std::span<const int> cells, int column, bool returnsIndexes) {
    return GetPieceByIdAndType(cells, column, ZoneType::COL, returnsIndexes);
  }
  static std::vector<int> GetBoxByIndex(std::span<const int> cells, int box, bool returnsIndexes) {
    return GetPieceByIdAndType(cells, box, ZoneType::BOX, returnsIndexes);
  }
  static std::vector<int> GetPieceByCellAndType(std::span<const int> cells, CellPosition position,
                                                ZoneType zoneKind, bool returnsIndexes);
  // `zoneIndex` is the index among the zones of this kind, or the cell's index if `zoneKind` is CELL. If
  // there is no such row, column or box, returns the first one.
  static std::vector<int> GetPieceByIdAndType(std::span<const int> cells, int zoneIndex, ZoneType zoneKind,
                                              bool returnsIndexes);
  // Returns the cells in the same row, column or box, including the cell itself.
  static std::vector<int> GetAllRelatedCells(CellPosition coord);
  // Sets `cellsInRow` to the cells from `cellIndexes` that are in the same row as `position`, and
  // `cellsInColumn` to those in the same column.
  static void FillCellsIndexWithCoord(std::vector<int>& cellsInRow, std::vector<int>& cellsInColumn,
                                      std::span<const int> cellIndexes, CellPosition position,
                                      int excludedCell);

  // --- digits and notes
  static std::vector<int> AllDigits() { return {1, 2, 3, 4, 5, 6, 7, 8, 9}; }
  static std::vector<int> GetCellsWithNum(std::span<const int> cells, int digit, int excludedCell);
  static bool DoesSetHaveNum(std::span<const int> values, int value) {
    return std::ranges::find(values, value) != values.end();
  }
  static std::vector<int> GetIntersection(std::span<const int> first, std::span<const int> second);
  // Returns the cells in which each digit is noted. Ignores notes that aren't in `checkedNotes`.
  static std::map<int, std::vector<int>> GetCellIndexForEachEdit(std::span<const int> notesOfCells,
                                                                 int checkedNotes,
                                                                 std::span<const int> digits);
  static std::vector<int> GetIndexesWithEdit(std::span<const int> cellIndexes,
                                             std::span<const int> notesOfCells, int digit) {
    return GetIndexesWithCount(cellIndexes, notesOfCells, 1, std::span(&digit, 1));
  }
  // Returns the cells in which exactly `noteCount` of the digits are noted.
  static std::vector<int> GetIndexesWithCount(std::span<const int> cellIndexes,
                                              std::span<const int> notesOfCells, int noteCount,
                                              std::span<const int> digits);
  static void FillNotesThatAppearXTimes(std::set<int>& digits, std::span<const int> notesOfCells, int times);

  // --- masks of digits
  static constexpr int GetBitsCount(int bits) {
    return bits > 0 ? std::popcount(static_cast<unsigned>(bits)) : 0;
  }
  // Returns the digit of a mask that contains only one digit.
  static constexpr int GetBitHiBitNum(int bits) { return std::bit_width(static_cast<unsigned>(bits)) - 1; }
  static constexpr int ToggleEdit(int mask, int digit) { return mask ^ 1 << digit; }
  static int RemoveEdits(int mask, std::span<const int> digits) {
    for (int digit : digits) mask = RemoveEdit(mask, digit);
    return mask;
  }
  static constexpr int CreateMaskWithTwoNumbers(int a, int b) { return 1 << a | 1 << b; }
  static constexpr int CreateMaskWithThreeNumbers(int a, int b, int c) { return 1 << a | 1 << b | 1 << c; }
  static constexpr bool MaskContainsMask(int outer, int inner) { return (inner & ~outer) == 0; }
  static constexpr int CountCommonNumber(int a, int b) { return std::popcount(static_cast<unsigned>(a & b)); }
  static constexpr bool HasCommonNumbers(int a, int b) { return (a & b) > 0; }
  static constexpr int FindIntersection(int a, int b) { return a & b; }
  static constexpr bool FirstMaskHasExtraItemsFromSecond(int first, int second) {
    return (first & ~second) != 0;
  }
  static constexpr int RemoveMaskFromMask(int mask, int removed) { return mask & ~removed; }
  static int JoinMasks(std::span<const int> masks) {
    return std::accumulate(masks.begin(), masks.end(), 0, std::bit_or());
  }
  static int CountNumbersInMask(int mask, std::span<const int> digits) {
    return static_cast<int>(
        std::ranges::count_if(digits, [mask](int digit) { return HasEdit(mask, digit); }));
  }
  static std::vector<int> GetNumbersInMask(int mask, std::span<const int> digits) {
    std::vector<int> numbers;
    FillListNumbersInMask(numbers, mask, digits);
    return numbers;
  }
  static void FillSetNumbersInMask(std::set<int>& numbers, int mask, std::span<const int> digits) {
    for (int digit : GetNumbersInMask(mask, digits)) numbers.insert(digit);
  }
  static void FillListNumbersInMask(std::vector<int>& numbers, int mask, std::span<const int> digits);
};

}  // namespace game
