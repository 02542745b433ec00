// The id of the next level for each mode and difficulty. The game stores these ids so that no level is played
// twice.
#pragma once

#include <algorithm>
#include <limits>
#include <map>

#include "features/migration/saves/db_data_provider.h"

namespace migration {

using NextLevelIds = std::map<base::GameMode, std::map<base::LevelDifficulty, int>>;

inline void MarkLevelAsUsed(NextLevelIds& nextLevelIds, const ExcludedLevelDTO& level) {
  int& nextId = nextLevelIds[level.mode][level.difficulty];
  if (level.level_id < std::numeric_limits<int>::max()) nextId = std::max(nextId, level.level_id + 1);
}

}  // namespace migration
