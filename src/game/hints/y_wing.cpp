// Y-wing: a cell with the notes {x, y}, the pivot, shares a row, column or box with two other cells, the
// wings. They have the notes {x, z} and {y, z}. Whichever digit the pivot gets, one of the wings must be z.
// So z can be removed from all cells that share a row, column or box with both wings.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

// Returns the column or row that contains both wings, or an empty set if there is none.
CellSet FindLineOfBothWings(int firstWing, int secondWing) {
  for (ZoneType lineKind : {ZoneType::COL, ZoneType::ROW}) {
    const CellSet line = grid.ZoneOfCell(firstWing, lineKind).cellSet;
    if (line.Has(secondWing)) return line;
  }
  return {};
}

// Returns cells that share a row, column or box with both wings, in the order in which the hint lists them.
// Can contain duplicates. `rowWing` is in the pivot's row or box, `columnWing` in its column or box.
std::vector<int> FindCellsSeenByBothWings(int pivot, int rowWing, int columnWing) {
  std::vector<int> seenCells;
  const CellSet pattern = CellSet::Of(pivot) | CellSet::Of(rowWing) | CellSet::Of(columnWing);
  const auto addIfNotInPattern = [&](CellSet cells) {
    for (int cell : cells - pattern) seenCells.push_back(cell);
  };
  const CellSet boxOfPivot = grid.ZoneOfCell(pivot, ZoneType::BOX).cellSet;
  const bool areAllInOneBox = boxOfPivot.Has(rowWing) && boxOfPivot.Has(columnWing);
  if (areAllInOneBox) {
    addIfNotInPattern(boxOfPivot);
    addIfNotInPattern(FindLineOfBothWings(rowWing, columnWing));
  } else {
    const CellSet columnOfRowWing = grid.ZoneOfCell(rowWing, ZoneType::COL).cellSet;
    const CellSet rowOfColumnWing = grid.ZoneOfCell(columnWing, ZoneType::ROW).cellSet;
    const CellSet crossing = columnOfRowWing & rowOfColumnWing;
    addIfNotInPattern(crossing);
  }
  return seenCells;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::YWing() {
  const std::array<int, GridCells>& notes = NotedDigits().masks;
  const CellSet cellsWithTwoNotes = CellSet::Where([&](int cell) { return CountBits(notes[cell]) == 2; });
  const auto findPossibleWings = [&](int pivot, ZoneType lineKind) {
    const CellSet box = grid.ZoneOfCell(pivot, ZoneType::BOX).cellSet;
    const CellSet line = grid.ZoneOfCell(pivot, lineKind).cellSet;
    return (cellsWithTwoNotes & (box | line)) - CellSet::Of(pivot);
  };

  for (int pivot : cellsWithTwoNotes) {
    for (int rowWing : findPossibleWings(pivot, ZoneType::ROW)) {
      for (int columnWing : findPossibleWings(pivot, ZoneType::COL)) {
        const bool isYWing = (notes[rowWing] ^ notes[columnWing]) == notes[pivot];
        if (!isYWing) continue;
        const int sharedDigitMask = notes[rowWing] & notes[columnWing];
        SmartHintSolution& hint =
            CreateHint(HintSolution::y_wing, ZoneType::NONE, LowestBit(sharedDigitMask));
        for (int cell : FindCellsSeenByBothWings(pivot, rowWing, columnWing))
          if (notes[cell] & sharedDigitMask)
            hint.CorrectedEdits.push_back({cell, notes[cell] & ~sharedDigitMask});
        if (hint.CorrectedEdits.empty()) continue;
        for (int cell : {pivot, rowWing, columnWing}) {
          hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
          hint.AllEdits.push_back(notes[cell]);
        }
        for (int digit : Bits(notes[pivot] | sharedDigitMask)) hint.InterestingNumbers.push_back(digit);
        return &hint;
      }
    }
  }
  return nullptr;
}

}  // namespace game
