// Y-wing: a pivot noting {x, y} sees one wing noting {x, z} and another noting {y, z}. Whichever digit the
// pivot takes, one wing becomes z, so z leaves the cells that see both wings.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

// The cells that are looked at, in the order in which they are reported; one may come twice.
std::vector<int> CellsThatSeeBoth(int pivot, int first, int second) {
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
        for (int cell : CellsThatSeeBoth(pivot, first, second))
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
