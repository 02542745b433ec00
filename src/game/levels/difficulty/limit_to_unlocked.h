// Limits the difficulty of the ordinary levels that tournaments and live events start, because the player may
// not have unlocked the harder ones yet.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

// Returns `difficulty` if it is unlocked. Otherwise, returns the hardest unlocked difficulty below it.
base::LevelDifficulty LimitToUnlocked(base::LevelDifficulty difficulty);

}  // namespace game
