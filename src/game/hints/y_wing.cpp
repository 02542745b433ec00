// Y-wing: a cell with the notes {x, y}, the pivot, shares zones with two other cells, the wings. They have
// the notes {x, z} and {y, z}. Whichever digit the pivot gets, one of the wings must be z. So z can be
// removed from cells that share a zone with both wings. A zone is a row, column or box.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

// Returns cells that share a zone with both wings, in the order in which the hint lists them. A cell can be
// in the result twice.
std::vector<int> CellsNearBothWings(int pivot, int first, int second) {
  std::vector<int> seen;
  const auto add = [&](const CellSet& cells) {
    for (int cell : cells)
      if (cell != pivot && cell != first && cell != second) seen.push_back(cell);
  };
  const CellSet box = grid.Around(pivot, ZoneType::BOX).set;
  const auto [x, firstRow] = SmartHintHelper::IndexToCoord(first);
  const auto [secondColumn, y] = SmartHintHelper::IndexToCoord(second);
  if (!box.Has(first) || !box.Has(second)) {
    add(CellSet::Of(SmartHintHelper::CoordToIndex({x, y})));
    return seen;
  }
  add(box);
  if (x == secondColumn)
    add(grid.Get(ZoneType::COL, x).set);
  else if (y == firstRow)
    add(grid.Get(ZoneType::ROW, y).set);
  return seen;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::YWing() {
  const std::array<int, GridCells>& masks = Noted().masks;
  const CellSet pairs = CellSet::Where([&](int cell) { return CountBits(masks[cell]) == 2; });
  const auto partners = [&](int pivot, ZoneType line) {
    return (pairs & (grid.Around(pivot, ZoneType::BOX).set | grid.Around(pivot, line).set)) -
           CellSet::Of(pivot);
  };

  for (int pivot : pairs) {
    for (int first : partners(pivot, ZoneType::ROW)) {
      for (int second : partners(pivot, ZoneType::COL)) {
        if ((masks[first] ^ masks[second]) != masks[pivot]) continue;
        const int shared = masks[first] & masks[second];
        SmartHintSolution& found = Found(HintSolution::y_wing, ZoneType::NONE, LowestBit(shared));
        for (int cell : CellsNearBothWings(pivot, first, second))
          if (masks[cell] & shared) found.CorrectedEdits.push_back({cell, masks[cell] & ~shared});
        if (found.CorrectedEdits.empty()) continue;
        for (int cell : {pivot, first, second}) {
          found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
          found.AllEdits.push_back(masks[cell]);
        }
        for (int digit : Bits(masks[pivot] | shared)) found.InterestingNumbers.push_back(digit);
        return &found;
      }
    }
  }
  return nullptr;
}

}  // namespace game
