// Finds patterns that the hardest hints only use in part. For example, a y-wing in a hint removes notes from
// only one cell, and a swordfish has only two cells in each line. Players who know the complete patterns find
// some levels easier than the hints suggest.
#pragma once

#include "game/hints/hint_board.h"

namespace make_levels {

// Finds a y-wing that rules out notes, and removes them from every cell that shares a row, column or box with
// both ends of the wing. Returns false if there is no such y-wing.
bool RemoveNotesByYWing(game::HintBoard& board);

// Looks for n cells of a row, column or box that together have only n possible digits, and for n rows in
// which a digit is possible in only n columns. Removes all notes that this rules out. Returns true if any
// notes were removed.
bool RemoveNotesByGroupsAndFish(game::HintBoard& board);

}  // namespace make_levels
