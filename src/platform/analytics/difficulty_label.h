// The names of difficulties in analytics events. Some game types add a prefix, for example "dc_hard" for a
// daily challenge.
#pragma once

#include <string>

#include "base/terms/game_terms.h"

namespace platform {

std::string GetDifficultyWithPrefix(base::GameType gameType, base::LevelDifficulty difficulty);
std::string GetDifficultyName(base::LevelDifficulty difficulty);  // such as "hard"

}  // namespace platform
