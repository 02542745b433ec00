// Finds the runs of a kakuro board and the digits that fit into them.
#pragma once

#include <vector>

#include "game/core/board/board_model.h"

namespace game {

// An unbroken line of cells between clue cells, in one row or column. `Last` is inclusive.
struct KakuroRun {
  int Line = 0;  // the index of the row or column
  int First = 0;
  int Last = 0;
  int Size() const { return Last - First + 1; }
  friend bool operator==(const KakuroRun&, const KakuroRun&) = default;
};
struct KakuroBlocks {
  KakuroRun Column;
  KakuroRun Row;
  friend bool operator==(const KakuroBlocks&, const KakuroBlocks&) = default;
};

// Returns the two runs that contain the cell. For a clue cell, both consist of only this cell.
KakuroBlocks GetBlocksData(const LevelConfig& config, CellPosition at);

// All sets of different digits that fit into a run. `Digits` contains the sets one after another. Each set
// has `Size` digits in ascending order.
struct RunCombinations {
  int Size = 0;
  std::vector<int> Digits;
};
struct KakuroCombinations {
  RunCombinations Row;
  RunCombinations Column;
};
// Returns the sets that have the correct sum and contain all digits that are already in the run.
KakuroCombinations GetCombinations(const BoardModel& model, CellPosition at);

}  // namespace game
