/*
 * Keeps the steps in a ring: Push writes at `_nextIndex` and moves it on, Pop moves it back, and
 * both wrap around at `MaxLength`.
 */
#include "game/core/board/undo_history.h"

namespace game {

std::optional<CellPosition> SelectedCellOf(const BoardSnapshot& snapshot) {
  constexpr int NoCell = -1;
  const auto [x, y] = snapshot.SelectedCellPosition;
  if (x == NoCell || y == NoCell) return std::nullopt;
  return CellPosition{x, y};
}

void UndoHistory::Push(std::span<const int> cells, std::span<const int> notes, CellPosition selectedCell) {
  if (_snapshots.empty()) _snapshots.resize(MaxLength);
  // If the history is full, this overwrites the oldest step.
  BoardSnapshot& snapshot = _snapshots[_nextIndex];
  snapshot.Cells.assign(cells.begin(), cells.end());
  snapshot.Edits.assign(notes.begin(), notes.end());
  snapshot.SelectedCellPosition = {selectedCell.x, selectedCell.y};
  _nextIndex = (_nextIndex + 1) % MaxLength;
  if (_count < MaxLength) ++_count;
}

const BoardSnapshot* UndoHistory::Pop() {
  if (_count == 0) return nullptr;
  --_count;
  // Adding `MaxLength` first keeps the remainder from turning negative: from index 0, (0 + 25 - 1)
  // % 25 gives 24.
  _nextIndex = (_nextIndex + MaxLength - 1) % MaxLength;
  return &_snapshots[_nextIndex];
}

// Needs 0 <= `age` < Count(), because the other slots hold no step of the current history.
const BoardSnapshot& UndoHistory::operator[](int age) const {
  return _snapshots[(_nextIndex + MaxLength - 1 - age) % MaxLength];
}

}  // namespace game
