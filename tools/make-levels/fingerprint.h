// Recognises a puzzle even if its board was rotated or its digits were exchanged.
#pragma once

#include <cstdint>

#include "tools/make-levels/level.h"

namespace make_levels {

// Returns a hash value that identifies a puzzle. It stays the same if digits are exchanged, if the board is
// rotated or mirrored, or if rows and columns are reordered in a way that keeps the boxes.
std::uint64_t CalculateInvariantFingerprint(const Level& level);

}  // namespace make_levels
