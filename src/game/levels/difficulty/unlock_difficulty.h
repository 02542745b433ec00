// Lets players unlock harder difficulties by winning levels.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

class IUnlockDifficultyController {
 public:
  virtual ~IUnlockDifficultyController() = default;
  virtual bool Enabled() const = 0;
  virtual bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const = 0;
  // Returns how many more wins are needed to unlock the difficulty. The result can be negative.
  virtual int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const = 0;
  // Call this when the player has been told that the difficulty is unlocked, so that it isn't announced
  // again.
  virtual void SaveUnlockPopupShown(base::LevelDifficulty difficulty) = 0;
  // Adds `count` wins at this difficulty, which can unlock the next harder one.
  virtual void SaveSolvedCount(base::LevelDifficulty difficulty, int count) = 0;
};

}  // namespace game
