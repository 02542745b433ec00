// The last moves of a game that can be taken back. Its memory is reused, so that a move allocates nothing.
#pragma once

#include <span>
#include <vector>

#include "game/core/board/board_terms.h"
#include "serialization/records/level_data.h"

namespace game {

using BoardSnapshot = serialization::BoardSnapshotData;

class UndoHistory {
 public:
  static constexpr int MaxLength = 25;

  // The oldest step is dropped when there are more than `MaxLength`.
  void Push(std::span<const int> cells, std::span<const int> edits, CellPosition selected);
  // The newest step; valid until the next push. None when there is nothing to take back.
  const BoardSnapshot* Pop();
  void Clear() { _count = 0; }

  int Count() const { return _count; }
  // 0 is the newest.
  const BoardSnapshot& operator[](int age) const;

 private:
  std::vector<BoardSnapshot> _ring;
  int _next = 0;  // where the next step is written
  int _count = 0;
};

}  // namespace game
