// The puzzle of a level: its solution, the digits shown from the start, and limits. Fields with a comment
// such as "Kakuro:" are only used by that kind of Sudoku.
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
  std::vector<int> CellsData;  // the solution; 0 for kakuro clue cells
  // nonzero for the digits shown from the start, which the player can't change
  std::vector<int> CellsVisibilityData;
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
  // MoreLess: four characters per cell. The third is the sign (`<` or `>`) between the cell and its right
  // neighbour, and the fourth the one between the cell and the cell below. Any other character means no sign.
  // The first two aren't used.
  std::string SignsInfo;
  // EvenOdd: the indexes of the cells whose solution is even, in ascending order.
  std::vector<int> EvenCells;
  // Kakuro: `DeadPoints` contains the indexes of the clue cells. The other two lists have one value per cell:
  // the sum that a clue cell shows for the digits below it or to its right, otherwise 0.
  std::vector<int> DeadPoints;
  std::vector<int> CellsKeysVerticalData;
  std::vector<int> CellsKeysHorizontalData;

  int CellCount() const { return Width * Height; }
  int IndexOf(int x, int y) const { return x + y * Width; }
  int IndexOf(CellPosition position) const { return IndexOf(position.x, position.y); }
  CellPosition PositionOf(int cell) const { return {cell % Width, cell / Width}; }
  bool IsGiven(int cell) const { return CellsVisibilityData[cell] != 0; }
  bool IsClueCell(int cell) const { return CellsData[cell] == 0; }  // only kakuro has clue cells

  // Digits placed by a hint or autocomplete are locked. LevelData::Cells stores them as digit + MaxNumber.
  bool IsLocked(int cellValue) const { return cellValue > MaxNumber; }
  int LockedValueOf(int digit) const { return digit + MaxNumber; }
  int DigitOf(int cellValue) const { return IsLocked(cellValue) ? cellValue - MaxNumber : cellValue; }

  void SetTimeLimit(int seconds, int originSeconds) {
    TimeLimit = seconds;
    OriginTimeLimit = originSeconds;
  }
  void ResetTimeLimit() { TimeLimit = OriginTimeLimit; }
  void AddTimeLimit(int seconds) { TimeLimit += seconds; }

  friend bool operator==(const LevelConfig&, const LevelConfig&) = default;
};

// Returns true if the board is divided into rectangular boxes. This isn't the case for jigsaw and kakuro.
bool HasBoxes(base::GameMode mode);

// Returns the reason why a loaded puzzle can't be played, or std::nullopt if it is valid.
std::optional<std::string> FindError(const LevelConfig& config);

}  // namespace game
