// Functions that search one zone after another until a hint is found. A zone is a row, column or box.
#pragma once

#include "game/hints/grid.h"

namespace game {

// `search` receives a Zone and returns a SmartHintSolution, or null if it finds nothing. A result without any
// digit is ignored.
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
