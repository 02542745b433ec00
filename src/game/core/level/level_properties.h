// The search criteria for a level in a pack. Criteria that aren't set match every level.
#pragma once

#include <optional>
#include <string>

#include "base/terms/game_terms.h"

namespace game {

struct LevelProperties {
  std::optional<int> id;
  std::optional<base::LevelDifficulty> difficulty;
  std::optional<int> difficultyFactor;  // a finer scale than `difficulty`, only for jigsaw

  std::string GetString() const;  // for example "[id, 5], [difficulty, Hard]"
};

}  // namespace game
