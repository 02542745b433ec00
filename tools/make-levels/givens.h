// Chooses the given digits of a level, which the player sees from the start. They always form a symmetric
// pattern.
#pragma once

#include <array>
#include <functional>

#include "base/random.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Hides digits of a full board in a symmetric pattern. Keeps at least `minGivens` digits, and hides a digit
// only if `isSuitable` still returns true afterwards.
void HideDigits(Level& level, int minGivens, base::Random& random,
                const std::function<bool(const Level&)>& isSuitable);

bool IsSymmetric(const Level& level);
bool HasBoxWithoutGivens(const Level& level);

}  // namespace make_levels
