// Y-wing: a cell with the notes {x, y}, the pivot, shares a row, column or box with two other cells, the
// wings. They have the notes {x, z} and {y, z}. Whichever digit the pivot gets, one of the wings must be z.
// So z can be removed from all cells that share a row, column or box with both wings.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

// Returns cells that share a row, column or box with both wings, in the order in which the hint lists them.
// Can contain duplicates.
std::vector<int> FindCellsNearBothWings(int pivot, int firstWing, int secondWing) {
  std::vector<int> nearCells;
  const auto addIfNotInPattern = [&](const CellSet& cells) {
    for (int cell : cells)
      if (cell != pivot && cell != firstWing && cell != secondWing) nearCells.push_back(cell);
  };
  const CellSet boxOfPivot = grid.ZoneOfCell(pivot, ZoneType::BOX).cellSet;
  const auto [firstColumn, firstRow] = SmartHintHelper::IndexToCoord(firstWing);
  const auto [secondColumn, secondRow] = SmartHintHelper::IndexToCoord(secondWing);
  const bool areAllInOneBox = boxOfPivot.Has(firstWing) && boxOfPivot.Has(secondWing);
  if (!areAllInOneBox) {
    const int crossing = SmartHintHelper::CoordToIndex({firstColumn, secondRow});
    addIfNotInPattern(CellSet::Of(crossing));
    return nearCells;
  }
  addIfNotInPattern(boxOfPivot);
  if (firstColumn == secondColumn)
    addIfNotInPattern(grid.GetZone(ZoneType::COL, firstColumn).cellSet);
  else if (secondRow == firstRow)
    addIfNotInPattern(grid.GetZone(ZoneType::ROW, secondRow).cellSet);
  return nearCells;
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
    for (int firstWing : findPossibleWings(pivot, ZoneType::ROW)) {
      for (int secondWing : findPossibleWings(pivot, ZoneType::COL)) {
        const bool isYWing = (notes[firstWing] ^ notes[secondWing]) == notes[pivot];
        if (!isYWing) continue;
        const int sharedDigitMask = notes[firstWing] & notes[secondWing];
        SmartHintSolution& hint =
            CreateHint(HintSolution::y_wing, ZoneType::NONE, LowestBit(sharedDigitMask));
        for (int cell : FindCellsNearBothWings(pivot, firstWing, secondWing))
          if (notes[cell] & sharedDigitMask)
            hint.CorrectedEdits.push_back({cell, notes[cell] & ~sharedDigitMask});
        if (hint.CorrectedEdits.empty()) continue;
        for (int cell : {pivot, firstWing, secondWing}) {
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
