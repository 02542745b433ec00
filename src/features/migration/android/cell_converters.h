// Reads boards that the old Android app saved as text, in one of two formats. Throws MigrationException if
// the text doesn't fit any board.
//
//   full   "(5||0|0)(0|1,3,-|1|0)…(40)"   value, notes, editable, hinted; at the end the selected cell
//   lite   "530070000…"                   the given digits of a 9x9 puzzle, 0 for an empty cell
//          "120004,000300,…"              the given digits of a 6x6 or 16x16 puzzle, one group for each row
#pragma once

#include "features/migration/android/old_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace game {
class ILevelProvider;
}

namespace migration {

struct BoardType {
  int Size, CountSectorsH, CountSectorsV;
  int CountCells() const { return Size * Size; }
};

struct CellData {
  int Value = 0;
  std::vector<int> Note;
  bool Editable = true, Hinted = false;
  int Score = 0;
  bool AutoCompleted = false;
  int AutoCompleteChainIndex = 0;
  bool Selected = false;
};

struct CellsCollection {
  BoardType Type;
  std::vector<CellData> Cells;           // row by row
  std::vector<std::vector<int>> Groups;  // the cages of a killer board
};

CellsCollection ParseCells(std::string_view text);
std::vector<int> ParseSolution(std::string_view text);

// Converts a saved level into a database row of which only `config` and `data` are set. Daily challenges with
// three or more mistakes start again from the beginning, because this game has a mistake limit.
SavedProgressDTO ConvertSavedGame(const SudokuGameDTO& oldGame, bool isInNotesMode,
                                  game::ILevelProvider& dailyLevels);

}  // namespace migration
