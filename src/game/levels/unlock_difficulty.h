// Difficulties that must be won first. While this feature is missing, all are open.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

class IUnlockDifficultyController {
 public:
  virtual ~IUnlockDifficultyController() = default;
  virtual bool Enabled() const = 0;
  virtual bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const = 0;
  virtual int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const = 0;  // may be below 0
  // The player knows of it: it is not announced again.
  virtual void SaveUnlockPopupShown(base::LevelDifficulty difficulty) = 0;
  // Adds won games of a difficulty, which may open others.
  virtual void SaveSolvedCount(base::LevelDifficulty difficulty, int count) = 0;
};

}  // namespace game
