// The texts in which the earlier Android application kept its boards. What fits no board throws
// MigrationException.
//
//   full   "(5||0|0)(0|1,3,-|1|0)…(40)"   value, notes, editable, hinted; at last the selected cell
//   lite   "530070000…"                   the givens of 9x9
//          "120004,000300,…"              those of 6x6 and 16x16, row by row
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

// Only the blobs. A day that was lost while the limit was off begins anew, with its puzzle from `days`.
SavedProgressDTO ConvertSavedGame(const SudokuGameDTO& old, bool isInNotesMode, game::ILevelProvider& days);

}  // namespace migration
