// Tells whether two levels are the same puzzle in another dress.
#pragma once

#include <cstdint>

#include "tools/make-levels/level.h"

namespace make_levels {

// Equal for two levels that differ only in the names of the digits, the order of rows and columns within
// and among their bands, or by a turn or a mirror. Otherwise practically never.
std::uint64_t Fingerprint(const Level& level);

}  // namespace make_levels
