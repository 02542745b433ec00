// The undo history of a level. It stores the state of the board before each recent move.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/core/board/board_terms.h"
#include "serialization/records/level_data.h"

namespace game {

using BoardSnapshot = serialization::BoardSnapshotData;

// Returns the cell that was selected before the move, or std::nullopt if an old saved game didn't store it.
std::optional<CellPosition> SelectedCellOf(const BoardSnapshot& snapshot);

class UndoHistory {
 public:
  static constexpr int MaxLength = 25;

  // If there are already `MaxLength` steps, the oldest one is dropped.
  void Push(std::span<const int> cells, std::span<const int> notes, CellPosition selectedCell);
  // Removes and returns the newest step. Returns null if there is none. The result is valid until the next
  // Push().
  const BoardSnapshot* Pop();
  void Clear() { _count = 0; }

  int Count() const { return _count; }
  // `age` is 0 for the newest step.
  const BoardSnapshot& operator[](int age) const;

 private:
  std::vector<BoardSnapshot> _snapshots;
  int _nextIndex = 0;  // the index at which the next step is written
  int _count = 0;
};

}  // namespace game
