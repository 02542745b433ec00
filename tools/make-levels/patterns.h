// Finds solving patterns that the game's hints don't make full use of. Players who know these patterns find
// some levels easier than the hints suggest.
#pragma once

#include "game/hints/hint_board.h"

namespace make_levels {

// Finds a y-wing, and removes all notes that it rules out. Returns false if no y-wing rules out any notes.
bool RemoveNotesByYWing(game::HintBoard& board);

// Looks for n cells of a row, column or box that together have only n possible digits, and for n rows in
// which a digit is possible in only n columns. Returns true if any notes were removed.
bool RemoveNotesByGroupsAndFish(game::HintBoard& board);

}  // namespace make_levels
