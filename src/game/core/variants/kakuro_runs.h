// The runs of a kakuro board, and the digits that can still fill them.
#pragma once

#include <vector>

#include "game/core/board/board_model.h"

namespace game {

// An unbroken stretch of cells in one row or column.
struct KakuroRun {
  int Line = 0;  // its row or column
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

// The two runs through a cell; a clue cell is its own.
KakuroBlocks GetBlocksData(const LevelConfig& config, CellPosition at);

// The sets of different digits that fit a run: `Size` digits a set, ascending, one set after the other.
struct RunCombinations {
  int Size = 0;
  std::vector<int> Digits;
};
struct KakuroCombinations {
  RunCombinations Row;
  RunCombinations Column;
};
// Only sets with all the digits that already stand in the run.
KakuroCombinations GetCombinations(const BoardModel& model, CellPosition at);

}  // namespace game
