#include "game/core/board/undo_history.h"

namespace game {

void UndoHistory::Push(std::span<const int> cells, std::span<const int> edits, CellPosition selected) {
  if (_ring.empty()) _ring.resize(MaxLength);
  BoardSnapshot& step = _ring[_next];
  step.Cells.assign(cells.begin(), cells.end());
  step.Edits.assign(edits.begin(), edits.end());
  step.SelectedCellPosition = {selected.x, selected.y};
  _next = (_next + 1) % MaxLength;
  if (_count < MaxLength) ++_count;
}

const BoardSnapshot* UndoHistory::Pop() {
  if (_count == 0) return nullptr;
  --_count;
  _next = (_next + MaxLength - 1) % MaxLength;
  return &_ring[_next];
}

const BoardSnapshot& UndoHistory::operator[](int age) const {
  return _ring[(_next + MaxLength - 1 - age) % MaxLength];
}

}  // namespace game
