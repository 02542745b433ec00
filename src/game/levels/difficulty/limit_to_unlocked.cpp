/*
 * Walks down from the wanted difficulty to the first one that the unlock controller allows.
 */
#include "game/levels/difficulty/limit_to_unlocked.h"

#include "core/services/project_context.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "game/levels/difficulty/unlock_difficulty.h"

namespace game {

base::LevelDifficulty LimitToUnlocked(base::LevelDifficulty difficulty) {
  const auto* unlockController = core::ProjectContext::GetInstance<IUnlockDifficultyController>();
  // Without a controller, or while it is disabled, nothing is limited.
  if (!unlockController || !unlockController->Enabled()) return difficulty;
  // Easy ends the loop without being checked, so it is the result if everything harder is locked.
  while (difficulty != base::LevelDifficulty::Easy && !unlockController->IsDifficultyUnlocked(difficulty))
    difficulty = LevelDataUtils::GetPreviousDifficulty(difficulty);
  return difficulty;
}

}  // namespace game
