// Complete versions of the patterns behind the hardest hints. The hints show less: a y-wing only removes
// notes from one cell, and a swordfish has two cells in each line. For a player who knows the complete
// patterns, some levels are easier than the hints suggest.
#pragma once

#include "game/hints/hint_board.h"

namespace make_levels {

// Finds a y-wing that removes notes, and removes them from every cell that shares a row, column or box with
// both its ends. Returns false if there is no such y-wing.
bool ClearByYWing(game::HintBoard& board);

// Looks for n cells of a row, column or box that share only n digits, and for n rows that have a digit in
// only n columns. Removes all notes that are impossible because of that. Returns whether any notes were
// removed.
bool ClearByGroups(game::HintBoard& board);

}  // namespace make_levels
