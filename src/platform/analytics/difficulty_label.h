// How analytics calls the difficulty of a level: "hard", and "dc_hard" for the day's puzzle.
#pragma once

#include <string>

#include "base/terms/game_terms.h"

namespace platform {

std::string GetDifficultyWithPrefix(base::GameType gameType, base::LevelDifficulty difficulty);
std::string GetDifficultyName(base::LevelDifficulty difficulty);  // "hard"

}  // namespace platform
