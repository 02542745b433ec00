// A puzzle as it was made: solution, given cells, limits, and what its variant adds. A plain value; the
// fields from `NonetHeight` on are filled only for the modes named beside them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/core/board/board_terms.h"

namespace game {

struct LevelConfig {
  static constexpr int LargestNumber = 16;

  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int MaxMistakesCount = 0;
  int TimeLimit = 0;        // seconds of play; 0: none
  int OriginTimeLimit = 0;  // the limit at the start, before any second chance
  int LevelId = 0;
  std::vector<int> CellsData;            // the solution; 0 only for the clue cells of kakuro
  std::vector<int> CellsVisibilityData;  // not 0 for a given cell
  int Height = 0;
  int Width = 0;
  int MaxNumber = 0;

  // Classic, Killer, MoreLess, EvenOdd: rows and columns of one box.
  int NonetHeight = 0;
  int NonetWidth = 0;
  // Killer: the cages. Jigsaw: the regions, shared by all boards of one pattern.
  std::vector<std::vector<int>> Groups;
  int PatternId = 0;
  // MoreLess: four characters a cell; the third is the sign to the right, the fourth the one below.
  std::string SignsInfo;
  // EvenOdd: the cells with an even solution, ascending.
  std::vector<int> EvenCells;
  // Kakuro: the clue cells, and in them the sum of the run below and of the run to the right.
  std::vector<int> DeadPoints;
  std::vector<int> CellsKeysVerticalData;
  std::vector<int> CellsKeysHorizontalData;

  int CellCount() const { return Width * Height; }
  int IndexOf(int x, int y) const { return x + y * Width; }
  int IndexOf(CellPosition at) const { return IndexOf(at.x, at.y); }

  void SetTimeLimit(int time, int originTime) {
    TimeLimit = time;
    OriginTimeLimit = originTime;
  }
  void ResetTimeLimit() { TimeLimit = OriginTimeLimit; }
  void AddTimeLimit(int time) { TimeLimit += time; }

  friend bool operator==(const LevelConfig&, const LevelConfig&) = default;
};

// Classic, killer, greater/less and even/odd boards: rows, columns and square boxes.
bool HasBoxes(base::GameMode mode);

// Why a puzzle from a pack or a save cannot be played; none when it can. Whoever loads one asks once.
std::optional<std::string> FindFault(const LevelConfig& config);

}  // namespace game
