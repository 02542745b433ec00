// For levels whose difficulty the player doesn't choose.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

// That difficulty, or the hardest below it that is not locked.
base::LevelDifficulty UnlockedAtMost(base::LevelDifficulty difficulty);

}  // namespace game
