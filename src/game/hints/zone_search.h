// Walks zones in the order of the searches until one yields a hint.
#pragma once

#include "game/hints/grid.h"

namespace game {

// `search` takes a Zone and answers a SmartHintSolution or none; one without digits does not count.
template <class RemainingCellIteration>
const SmartHintSolution* PieceIterator(ZoneType kind, const RemainingCellIteration& search) {
  for (int id = 0; id < GridSize; ++id)
    if (const SmartHintSolution* found = search(grid.Get(kind, id)); found && (found->Num | found->Mask))
      return found;
  return nullptr;
}

template <class Kinds, class RemainingCellIteration>
const SmartHintSolution* ZoneSearch(const Kinds& kinds, const RemainingCellIteration& search) {
  for (ZoneType kind : kinds)
    if (const SmartHintSolution* found = PieceIterator(kind, search)) return found;
  return nullptr;
}

template <class RemainingCellIteration>
const SmartHintSolution* ZoneSearchGeneral(const RemainingCellIteration& search) {
  return ZoneSearch(ZoneOrder, search);
}

template <class RemainingCellIteration>
const SmartHintSolution* ZoneSearchRowCol(const RemainingCellIteration& search) {
  return ZoneSearch(std::array{ZoneType::COL, ZoneType::ROW}, search);
}

}  // namespace game
