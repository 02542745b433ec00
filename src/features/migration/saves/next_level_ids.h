// The id of the next level for each mode and difficulty. The game stores these ids so that no level is played
// twice.
#pragma once

#include <algorithm>
#include <limits>
#include <map>

#include "base/terms/game_terms.h"

namespace migration {

using NextLevelIds = std::map<base::GameMode, std::map<base::LevelDifficulty, int>>;

inline void MarkLevelAsUsed(NextLevelIds& nextLevelIds, base::GameMode mode, base::LevelDifficulty difficulty,
                            int levelId) {
  int& nextId = nextLevelIds[mode][difficulty];
  if (levelId < std::numeric_limits<int>::max()) nextId = std::max(nextId, levelId + 1);
}

}  // namespace migration
