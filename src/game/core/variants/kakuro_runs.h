// Finds the runs of a kakuro board, which are lines of cells between clue cells, and the digits that fit into
// them.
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
struct KakuroRuns {
  KakuroRun Column;
  KakuroRun Row;
  friend bool operator==(const KakuroRuns&, const KakuroRuns&) = default;
};

// Returns the horizontal and the vertical run that contain the cell. For a clue cell, both consist of only
// this cell.
KakuroRuns GetBlocksData(const LevelConfig& config, CellPosition position);

// All sets of distinct digits that fit into a run. The digits of each set are in ascending order.
using DigitSets = std::vector<std::vector<int>>;
struct KakuroCombinations {
  DigitSets Row;
  DigitSets Column;
};
// Returns the sets of digits that have the correct sum and contain all digits already placed in the run.
KakuroCombinations GetCombinations(const BoardModel& model, CellPosition position);

}  // namespace game
