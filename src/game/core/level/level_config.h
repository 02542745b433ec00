// The puzzle of a level: the solution, the given digits, limits, and data for its variant. The fields from
// `NonetHeight` on are set only for the game modes named in their comments.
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
  int TimeLimit = 0;        // seconds of play; 0 means no limit
  int OriginTimeLimit = 0;  // the limit without the time added by second chances
  int LevelId = 0;
  std::vector<int> CellsData;            // the solution; 0 only for the clue cells of kakuro
  std::vector<int> CellsVisibilityData;  // not 0 for given digits, which are part of the puzzle
  int Height = 0;
  int Width = 0;
  int MaxNumber = 0;

  // Classic, Killer, MoreLess, EvenOdd: the size of a box in cells.
  int NonetHeight = 0;
  int NonetWidth = 0;
  // Killer: the cages. Jigsaw: the regions. Each group is a list of cell indexes. All jigsaw boards with the
  // same `PatternId` have the same regions.
  std::vector<std::vector<int>> Groups;
  int PatternId = 0;
  // MoreLess: four characters for each cell. The third one is the sign between the cell and its right
  // neighbour, the fourth one is the sign between the cell and the cell below. Characters other than `<` and
  // `>` mean that there is no sign.
  std::string SignsInfo;
  // EvenOdd: the indexes of the cells whose solution is even, in ascending order.
  std::vector<int> EvenCells;
  // Kakuro: `DeadPoints` contains the indexes of the clue cells. The other two lists have a value for each
  // cell of the board. For a clue cell, it is the sum of the digits below it or to its right, up to the next
  // clue cell.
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

// Returns true for the variants with rectangular boxes: classic, killer, greater/less and even/odd.
bool HasBoxes(base::GameMode mode);

// Checks a puzzle that was loaded from a pack or a saved game. Returns the reason why it can't be played, or
// std::nullopt if it is valid.
std::optional<std::string> FindFault(const LevelConfig& config);

}  // namespace game
