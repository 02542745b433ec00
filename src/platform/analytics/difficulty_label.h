// The names of difficulties in analytics events. For some game types, the name has a prefix, such as
// "dc_hard" for a daily challenge.
#pragma once

#include <string>

#include "base/terms/game_terms.h"

namespace platform {

std::string GetDifficultyWithPrefix(base::GameType gameType, base::LevelDifficulty difficulty);
std::string GetDifficultyName(base::LevelDifficulty difficulty);  // such as "hard"

}  // namespace platform
