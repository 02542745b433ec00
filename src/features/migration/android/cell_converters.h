// Reads boards that the earlier Android application saved as text, in one of two formats. Throws
// MigrationException if the text doesn't fit any board.
//
//   full   "(5||0|0)(0|1,3,-|1|0)…(40)"   value, notes, editable, hinted; at the end the selected cell
//   lite   "530070000…"                   the digits given at the start, for a 9x9 board
//          "120004,000300,…"              the same for 6x6 and 16x16 boards, row by row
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

// Converts a saved level, but only fills the blobs of the database row. A daily challenge that was played
// without a limit of mistakes and has more than two mistakes starts again, with its puzzle from `days`.
SavedProgressDTO ConvertSavedGame(const SudokuGameDTO& old, bool isInNotesMode, game::ILevelProvider& days);

}  // namespace migration
