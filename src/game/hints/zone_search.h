// Functions that search all rows, columns or boxes until a hint is found.
#pragma once

#include "game/hints/grid.h"

namespace game {

// `search` receives a Zone and returns a SmartHintSolution or null. Solutions without a digit are ignored.
template <class RemainingCellIteration>
const SmartHintSolution* PieceIterator(ZoneType kind, const RemainingCellIteration& search) {
  for (int index = 0; index < GridSize; ++index) {
    const SmartHintSolution* hint = search(grid.GetZone(kind, index));
    const bool hasDigit = hint && (hint->Num != 0 || hint->Mask != 0);
    if (hasDigit) return hint;
  }
  return nullptr;
}

template <class Kinds, class RemainingCellIteration>
const SmartHintSolution* ZoneSearch(const Kinds& kinds, const RemainingCellIteration& search) {
  for (ZoneType kind : kinds)
    if (const SmartHintSolution* hint = PieceIterator(kind, search)) return hint;
  return nullptr;
}

template <class RemainingCellIteration>
const SmartHintSolution* ZoneSearchGeneral(const RemainingCellIteration& search) {
  return ZoneSearch(ZoneKinds, search);
}

template <class RemainingCellIteration>
const SmartHintSolution* ZoneSearchRowCol(const RemainingCellIteration& search) {
  return ZoneSearch(std::array{ZoneType::COL, ZoneType::ROW}, search);
}

}  // namespace game
