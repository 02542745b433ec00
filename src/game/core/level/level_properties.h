// By what a level of a pack is asked for; what is not set does not matter.
#pragma once

#include <optional>
#include <string>

#include "base/terms/game_terms.h"

namespace game {

struct LevelProperties {
  std::optional<int> id;
  std::optional<base::LevelDifficulty> difficulty;
  std::optional<int> difficultyFactor;  // a finer grade; jigsaw only

  std::string GetString() const;  // for reports: "[id, 5], [difficulty, Hard]"
};

}  // namespace game
