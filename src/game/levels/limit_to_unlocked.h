// Makes sure that the game doesn't choose a difficulty that the player hasn't unlocked yet.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

// Returns `difficulty` if it is unlocked. Otherwise, returns the hardest unlocked difficulty below it.
base::LevelDifficulty LimitToUnlocked(base::LevelDifficulty difficulty);

}  // namespace game
