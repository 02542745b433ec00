// Which digits of a full board are given: always a pattern that looks the same turned or mirrored.
#pragma once

#include <array>
#include <functional>

#include "base/random.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Hides the digits of a full board in a symmetric pattern, as long as `isGood` holds and no fewer than
// `fewest` are left.
void HideDigits(Level& level, int fewest, base::Random& random,
                const std::function<bool(const Level&)>& isGood);

bool IsSymmetric(const Level& level);
bool HasEmptyBox(const Level& level);

}  // namespace make_levels
