// Hints about the cells where a box crosses a row or column. If these are the only possible cells for a digit
// in the box, it can be removed from the rest of the row or column, and the other way round.
#include <optional>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

// Returns the row or column that contains all the given cells of the box, or null if there is none. Bit p of
// `digitPositions` stands for the cell at position p of the box.
const Zone* FindCommonLine(const Zone& box, int digitPositions) {
  const int firstCell = box.cells[LowestBit(digitPositions)];
  for (ZoneType kind : {ZoneType::ROW, ZoneType::COL}) {
    const Zone& line = grid.ZoneOfCell(firstCell, kind);
    bool containsAllCells = true;
    for (int position : Bits(digitPositions))
      if (!line.cellSet.Has(box.cells[position])) containsAllCells = false;
    if (containsAllCells) return &line;
  }
  return nullptr;
}

// Returns the box that contains all the given cells of the row or column, or null if there is none. Bit p of
// `digitPositions` stands for the cell at position p of `line`.
const Zone* FindCommonBox(const Zone& line, int digitPositions) {
  // The first, middle and last three cells of a line each lie in one box.
  const int firstPositionInBox = LowestBit(digitPositions) / 3 * 3;
  const int positionsInBox = 0b111 << firstPositionInBox;
  const bool areAllInBox = (digitPositions & ~positionsInBox) == 0;
  return areAllInBox ? &grid.ZoneOfCell(line.cells[firstPositionInBox], ZoneType::BOX) : nullptr;
}

// Lets the hint remove the digit from the notes in `zone`, except where `zone` crosses `keptZone`.
void RemoveDigitFromZone(SmartHintSolution& hint, const Candidates& notedDigits, const Zone& zone,
                         const Zone& keptZone, int digit) {
  for (int position : Bits(notedDigits.positions[zone.index][digit])) {
    const int cell = zone.cells[position];
    if (!keptZone.cellSet.Has(cell))
      hint.CorrectedEdits.push_back({cell, SmartHintHelper::RemoveEdit(notedDigits.masks[cell], digit)});
  }
}

void AddCellsOfPattern(SmartHintSolution& hint, const Zone& zone, int digitPositions) {
  for (int position : Bits(digitPositions))
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(zone.cells[position]));
  hint.Cell = hint.InterestingCells.front();
}

// A digit whose possible cells in one zone are all in `otherZone` as well. So it can be removed from the rest
// of `otherZone`.
struct Intersection {
  int digit;
  int positions;  // the positions of its cells in the first zone
  const Zone* otherZone;
};

// `findOtherZone` receives `zone` and some positions in it. It returns another zone that contains all the
// cells at these positions, or null.
template <class FindOtherZone>
std::optional<Intersection> FindIntersection(const Zone& zone, const Candidates& notedDigits, int cellCount,
                                             FindOtherZone findOtherZone) {
  for (int digit = 1; digit <= GridSize; ++digit) {
    const int positions = notedDigits.positions[zone.index][digit];
    if (CountBits(positions) != cellCount) continue;
    const Zone* otherZone = findOtherZone(zone, positions);
    if (!otherZone) continue;
    const bool canRemoveNotes = CountBits(notedDigits.positions[otherZone->index][digit]) > cellCount;
    if (canRemoveNotes) return Intersection{digit, positions, otherZone};
  }
  return std::nullopt;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::PointingInternal(int cellCount, HintSolution hintType) {
  const Candidates& notedDigits = NotedDigits();
  return PieceIterator(ZoneType::BOX, [&](const Zone& box) -> const SmartHintSolution* {
    const auto intersection = FindIntersection(box, notedDigits, cellCount, FindCommonLine);
    if (!intersection) return nullptr;
    const auto& [digit, positionsInBox, line] = *intersection;
    SmartHintSolution& hint = CreateHint(hintType, line->kind, digit);
    AddCellsOfPattern(hint, box, positionsInBox);
    RemoveDigitFromZone(hint, notedDigits, *line, box, digit);
    for (int position : Bits(positionsInBox)) hint.AllEdits.push_back(notedDigits.masks[box.cells[position]]);
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::BoxLineReductionInternal(int cellCount) {
  const HintSolution hintType =
      cellCount == 2 ? HintSolution::box_line_reduction_pairs : HintSolution::box_line_reduction_triples;
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchRowCol([&](const Zone& line) -> const SmartHintSolution* {
    const auto intersection = FindIntersection(line, notedDigits, cellCount, FindCommonBox);
    if (!intersection) return nullptr;
    const auto& [digit, positionsInLine, box] = *intersection;
    SmartHintSolution& hint = CreateHint(hintType, line.kind, digit);
    AddCellsOfPattern(hint, line, positionsInLine);
    RemoveDigitFromZone(hint, notedDigits, *box, line, digit);
    for (int position : Bits(positionsInLine)) {
      const int notes = notedDigits.masks[line.cells[position]];
      const int otherNotes = SmartHintHelper::RemoveEdit(notes, digit);
      hint.AllEdits.push_back(otherNotes);
    }
    return &hint;
  });
}

}  // namespace game
