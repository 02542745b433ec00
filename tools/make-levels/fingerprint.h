// Finds out whether two levels are the same puzzle, even if one of them was rotated or its digits were
// exchanged.
#pragma once

#include <cstdint>

#include "tools/make-levels/level.h"

namespace make_levels {

// Returns the same value for two levels if one can be changed into the other by exchanging digits, by
// rotating or mirroring the board, or by reordering its rows and columns without changing which cells share a
// box. Otherwise, the values practically always differ.
std::uint64_t Fingerprint(const Level& level);

}  // namespace make_levels
