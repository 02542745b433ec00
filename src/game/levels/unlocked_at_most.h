// Limits the difficulty of levels if the game chooses it and not the player.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

// Returns `difficulty` if it is unlocked. Otherwise, returns the hardest unlocked difficulty below it.
base::LevelDifficulty UnlockedAtMost(base::LevelDifficulty difficulty);

}  // namespace game
