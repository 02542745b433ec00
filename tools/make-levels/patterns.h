// The patterns behind the hardest hints, each with all that it clears. The hints show less: a Y-wing clears
// one corner cell, a swordfish has two cells in each line. A player who knows them in full finds some levels
// easier than the hints make them look.
#pragma once

#include "game/hints/hint_board.h"

namespace make_levels {

// The first Y-wing that clears a note takes it from every cell that both its ends see. False without any.
bool ClearByYWing(game::HintBoard& board);

// Cells of a zone that share as few digits as they are, and lines that hold a digit in as few places. False
// when no note went.
bool ClearByGroups(game::HintBoard& board);

}  // namespace make_levels
