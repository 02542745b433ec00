// Difficulties that the player unlocks by winning levels. If this feature is off, all difficulties are
// available.
#pragma once

#include "base/terms/game_terms.h"

namespace game {

class IUnlockDifficultyController {
 public:
  virtual ~IUnlockDifficultyController() = default;
  virtual bool Enabled() const = 0;
  virtual bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const = 0;
  // Returns how many more wins are needed. The result can be negative.
  virtual int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const = 0;
  // Records that the player already knows about the unlocked difficulty, so that it isn't announced again.
  virtual void SaveUnlockPopupShown(base::LevelDifficulty difficulty) = 0;
  // Adds wins in levels of a difficulty, which can unlock the next harder one.
  virtual void SaveSolvedCount(base::LevelDifficulty difficulty, int count) = 0;
};

}  // namespace game
