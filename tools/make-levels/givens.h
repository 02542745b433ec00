// Chooses which digits of a level are shown at the start. They always form a symmetric pattern.
#pragma once

#include <array>
#include <functional>

#include "base/random.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Hides digits of a full board, but keeps at least `minGivens`. Only hides a digit if `isSuitable` still
// returns true afterwards.
void HideDigits(Level& level, int minGivens, base::Random& random,
                const std::function<bool(const Level&)>& isSuitable);

bool IsSymmetric(const Level& level);
bool HasBoxWithoutGivens(const Level& level);

}  // namespace make_levels
