// Techniques for the cells where a box and a line (a row or column) cross. If these cells are the only
// possible ones for a digit in the box, the digit can be removed from the rest of the line. This also works
// the other way round.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

// Returns the row or column that contains all cells of the box at the positions in `places`. Returns null if
// there is none.
const Zone* CommonLine(const Zone& box, int places) {
  const int first = box.cells[LowestBit(places)];
  for (ZoneType kind : {ZoneType::ROW, ZoneType::COL}) {
    const Zone& line = grid.Around(first, kind);
    bool isCommon = true;
    for (int place : Bits(places)) isCommon = isCommon && line.set.Has(box.cells[place]);
    if (isCommon) return &line;
  }
  return nullptr;
}

// Makes the hint remove the digit from the notes of all cells in `zone`, except those that are also in
// `kept`.
void ListCorrected(SmartHintSolution& found, const Candidates& noted, const Zone& zone, const Zone& kept,
                   int digit) {
  for (int place : Bits(noted.places[zone.number][digit]))
    if (const int cell = zone.cells[place]; !kept.set.Has(cell))
      found.CorrectedEdits.push_back({cell, SmartHintHelper::RemoveEdit(noted.masks[cell], digit)});
}

void ListConfined(SmartHintSolution& found, const Zone& zone, int places) {
  for (int place : Bits(places))
    found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(zone.cells[place]));
  found.Cell = found.InterestingCells.front();
}

}  // namespace

const SmartHintSolution* SmartHintProvider::PointingInternal(int lookFor, HintSolution hintSolution) {
  const Candidates& noted = Noted();
  return PieceIterator(ZoneType::BOX, [&](const Zone& box) -> const SmartHintSolution* {
    for (int digit = 1; digit <= GridSize; ++digit) {
      const int places = noted.places[box.number][digit];
      if (CountBits(places) != lookFor) continue;
      const Zone* line = CommonLine(box, places);
      if (!line || CountBits(noted.places[line->number][digit]) == lookFor) continue;
      SmartHintSolution& found = Found(hintSolution, line->kind, digit);
      ListConfined(found, box, places);
      ListCorrected(found, noted, *line, box, digit);
      for (int place : Bits(places)) found.AllEdits.push_back(noted.masks[box.cells[place]]);
      return &found;
    }
    return nullptr;
  });
}

const SmartHintSolution* SmartHintProvider::BoxLineReductionInternal(int lookFor) {
  const HintSolution type =
      lookFor == 2 ? HintSolution::box_line_reduction_pairs : HintSolution::box_line_reduction_triples;
  const Candidates& noted = Noted();
  return ZoneSearchRowCol([&](const Zone& line) -> const SmartHintSolution* {
    for (int digit = 1; digit <= GridSize; ++digit) {
      const int places = noted.places[line.number][digit];
      if (CountBits(places) != lookFor) continue;
      // The first, middle and last three cells of a line each lie in one box.
      const int third = LowestBit(places) / 3;
      if (places & ~(0b111 << 3 * third)) continue;
      const Zone& box = grid.Around(line.cells[3 * third], ZoneType::BOX);
      if (CountBits(noted.places[box.number][digit]) == lookFor) continue;
      SmartHintSolution& found = Found(type, line.kind, digit);
      ListConfined(found, line, places);
      ListCorrected(found, noted, box, line, digit);
      for (int place : Bits(places))
        found.AllEdits.push_back(SmartHintHelper::RemoveEdit(noted.masks[line.cells[place]], digit));
      return &found;
    }
    return nullptr;
  });
}

}  // namespace game
