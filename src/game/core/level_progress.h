// A saved game as a save manager hands it over, and its bytes.
#pragma once

#include <memory>
#include <string>

#include "game/core/level_data.h"

namespace game {

struct LevelProgress {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int Id = 0;
  std::shared_ptr<LevelData> Data;
  std::optional<LevelConfig> Level;
  std::string Version;  // of the application that began the game
};

}  // namespace game
