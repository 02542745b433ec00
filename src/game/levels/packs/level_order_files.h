// Files that define a fixed level order. Some players get the classic levels of a difficulty in this order,
// not at random (see level_order.h).
#pragma once

#include <array>

#include "base/files.h"
#include "base/terms/game_terms.h"

namespace game {

enum class LevelOrder { Default = 0, Line1 = 1, Line2 = 2 };

// The difficulties whose levels can be played in a fixed order.
inline constexpr std::array OrderedDifficulties{base::LevelDifficulty::Easy, base::LevelDifficulty::Medium,
                                                base::LevelDifficulty::Hard, base::LevelDifficulty::Expert,
                                                base::LevelDifficulty::Evil, base::LevelDifficulty::Extreme};

struct DifficultyOrderFile {
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  base::Path File;
};

}  // namespace game
