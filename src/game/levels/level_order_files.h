// The files with fixed orders of levels. With such an order, the player gets the ordinary classic levels of a
// difficulty one after another instead of at random.
#pragma once

#include <array>

#include "base/files.h"
#include "base/terms/game_terms.h"

namespace game {

enum class LevelOrder { Default = 0, Line1 = 1, Line2 = 2 };

// The difficulties with a fixed order. Levels of other difficulties are selected at random.
inline constexpr std::array OrderedDifficulties{base::LevelDifficulty::Easy, base::LevelDifficulty::Medium,
                                                base::LevelDifficulty::Hard, base::LevelDifficulty::Expert,
                                                base::LevelDifficulty::Evil, base::LevelDifficulty::Extreme};

struct DifficultyOrderFile {
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  base::Path File;
};

}  // namespace game
