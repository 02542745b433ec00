// X-wing: in two rows, a digit can only be in the same two columns. Each of these columns must then contain
// the digit in one of the two rows, so it can be removed from the rest of both columns. Rows and columns can
// be swapped. A swordfish is the same with three rows and three columns.
#include <optional>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

void AddPatternCells(SmartHintSolution& hint, const Candidates& notedDigits, std::span<const int> pattern) {
  for (int cell : pattern) {
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
    hint.AllEdits.push_back(SmartHintHelper::RemoveEdit(notedDigits.masks[cell], hint.Num));
  }
}

// Makes the hint remove its digit from the notes of these cells.
void RemoveDigitFromNotes(SmartHintSolution& hint, const Candidates& notedDigits, CellSet targetCells) {
  for (int cell : targetCells)
    if (SmartHintHelper::HasEdit(notedDigits.masks[cell], hint.Num))
      hint.CorrectedEdits.push_back({cell, SmartHintHelper::RemoveEdit(notedDigits.masks[cell], hint.Num)});
}

ZoneType CrossingLineKind(ZoneType line) {
  return line == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
}

// The positions at which a digit is noted in each row and column, as bits.
struct DigitPositions {
  DigitPositions(const Candidates& notedDigits, int digit) {
    for (int line = 0; line < GridSize; ++line) {
      rows[line] = notedDigits.positions[grid.GetZone(ZoneType::ROW, line).index][digit];
      columns[line] = notedDigits.positions[grid.GetZone(ZoneType::COL, line).index][digit];
    }
  }
  std::array<int, GridSize> rows{};
  std::array<int, GridSize> columns{};
};

struct CornerRectangle {
  int top, left, right, bottom;

  std::array<int, 4> Corners() const {
    return {GridSize * top + left, GridSize * top + right, GridSize * bottom + left,
            GridSize * bottom + right};
  }
  // Returns ROW if the digit is noted only at the corners in both rows, but also elsewhere in the columns.
  // Returns COL if it is the other way round. Otherwise, returns NONE.
  ZoneType FindBaseKind(const DigitPositions& digitPositions) const {
    const bool isAloneInRows = CountBits(digitPositions.rows[top] | digitPositions.rows[bottom]) == 2;
    const bool isAloneInColumns =
        CountBits(digitPositions.columns[left] | digitPositions.columns[right]) == 2;
    if (isAloneInRows == isAloneInColumns) return ZoneType::NONE;
    return isAloneInRows ? ZoneType::ROW : ZoneType::COL;
  }
};

std::optional<CornerRectangle> FindXWingBelow(int top, int left, int right,
                                              const DigitPositions& digitPositions) {
  const int rowsWithBothCorners = digitPositions.columns[left] & digitPositions.columns[right];
  for (int bottom : Bits(BitsAbove(rowsWithBothCorners, top))) {
    const CornerRectangle rectangle{top, left, right, bottom};
    const bool isXWing = rectangle.FindBaseKind(digitPositions) != ZoneType::NONE;
    if (isXWing) return rectangle;
  }
  return std::nullopt;
}

std::optional<CornerRectangle> FindXWing(const DigitPositions& digitPositions) {
  for (int top = 0; top < GridSize; ++top) {
    const int columnsOfDigit = digitPositions.rows[top];
    for (int left : Bits(columnsOfDigit))
      for (int right : Bits(BitsAbove(columnsOfDigit, left)))
        if (const auto xWing = FindXWingBelow(top, left, right, digitPositions)) return xWing;
  }
  return std::nullopt;
}

// All combinations of three of the nine lines, in ascending order.
constexpr std::array<std::array<int, 3>, 84> LineTriples = [] {
  std::array<std::array<int, 3>, 84> triples{};
  int count = 0;
  for (int i = 0; i < GridSize; ++i)
    for (int j = i + 1; j < GridSize; ++j)
      for (int k = j + 1; k < GridSize; ++k) triples[count++] = {i, j, k};
  return triples;
}();

std::vector<int> ListCellsWithNote(int digit, const Candidates& notedDigits, ZoneType lineKind,
                                   std::array<int, 3> lines) {
  std::vector<int> cells;
  for (int lineIndex : lines) {
    const Zone& line = grid.GetZone(lineKind, lineIndex);
    for (int position : Bits(notedDigits.positions[line.index][digit])) cells.push_back(line.cells[position]);
  }
  return cells;
}

void DescribeSwordfish(SmartHintSolution& hint, const Candidates& notedDigits, std::array<int, 3> baseLines) {
  const std::vector<int> patternCells = ListCellsWithNote(hint.Num, notedDigits, hint.Zone, baseLines);
  AddPatternCells(hint, notedDigits, patternCells);
  CellSet patternSet;
  for (int cell : patternCells) patternSet |= CellSet::Of(cell);
  CellSet cellsOfClearedLines;
  for (int cell : patternCells) {
    if (cellsOfClearedLines.Has(cell)) continue;
    const CellSet crossingLine = grid.ZoneOfCell(cell, CrossingLineKind(hint.Zone)).cellSet;
    RemoveDigitFromNotes(hint, notedDigits, crossingLine - patternSet);
    cellsOfClearedLines |= crossingLine;
  }
}

// Finds the positions at which a digit is noted in a line. The lines are rows or columns, depending on
// `lineKind`.
struct LinePositions {
  const Candidates& notedDigits;
  ZoneType lineKind;

  int Of(int digit, int line) const {
    return notedDigits.positions[grid.GetZone(lineKind, line).index][digit];
  }
  int FindDigitsWithTwoCells(int line) const {
    int digits = 0;
    for (int digit = 1; digit <= GridSize; ++digit)
      if (CountBits(Of(digit, line)) == 2) digits |= 1 << digit;
    return digits;
  }
  // Only accepts swordfish with two cells in each of the three rows and columns.
  bool IsSwordfish(int digit, int line1, int line2, int line3) const {
    return (Of(digit, line1) ^ Of(digit, line2)) == Of(digit, line3);
  }
};

}  // namespace

const SmartHintSolution* SmartHintProvider::XWing() {
  const Candidates& notedDigits = NotedDigits();
  for (int digit = 1; digit <= GridSize; ++digit) {
    const DigitPositions digitPositions(notedDigits, digit);
    const std::optional<CornerRectangle> rectangle = FindXWing(digitPositions);
    if (!rectangle) continue;
    const ZoneType baseKind = rectangle->FindBaseKind(digitPositions);
    const ZoneType crossingKind = CrossingLineKind(baseKind);
    const std::array<int, 4> corners = rectangle->Corners();
    SmartHintSolution& hint = CreateHint(HintSolution::x_wing, baseKind, digit);
    AddPatternCells(hint, notedDigits, corners);
    CellSet clearedCells = grid.ZoneOfCell(corners.front(), crossingKind).cellSet |
                           grid.ZoneOfCell(corners.back(), crossingKind).cellSet;
    for (int corner : corners) clearedCells -= CellSet::Of(corner);
    RemoveDigitFromNotes(hint, notedDigits, clearedCells);
    return &hint;
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::Swordfish() {
  const Candidates& notedDigits = NotedDigits();
  for (ZoneType baseKind : {ZoneType::COL, ZoneType::ROW}) {
    const LinePositions positions{notedDigits, baseKind};
    std::array<int, GridSize> digitsWithTwoCells{};
    for (int line = 0; line < GridSize; ++line)
      digitsWithTwoCells[line] = positions.FindDigitsWithTwoCells(line);

    for (const auto& [line1, line2, line3] : LineTriples) {
      const int digitsWithTwoCellsInEachLine =
          digitsWithTwoCells[line1] & digitsWithTwoCells[line2] & digitsWithTwoCells[line3];
      for (int digit : Bits(digitsWithTwoCellsInEachLine)) {
        if (!positions.IsSwordfish(digit, line1, line2, line3)) continue;
        SmartHintSolution& hint = CreateHint(HintSolution::swordfish, baseKind, digit);
        DescribeSwordfish(hint, notedDigits, {line1, line2, line3});
        const bool removesNotes = !hint.CorrectedEdits.empty();
        if (removesNotes) return &hint;
      }
    }
  }
  return nullptr;
}

}  // namespace game
