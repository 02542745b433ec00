// Limits the difficulty of levels that the player doesn't choose.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

// Returns `difficulty`, or the hardest unlocked difficulty below it if it is locked.
base::LevelDifficulty UnlockedAtMost(base::LevelDifficulty difficulty);

}  // namespace game
