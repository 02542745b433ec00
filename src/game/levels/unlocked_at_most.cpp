#include "game/levels/unlocked_at_most.h"

#include "core/services/project_context.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/unlock_difficulty.h"

namespace game {

base::LevelDifficulty UnlockedAtMost(base::LevelDifficulty difficulty) {
  const auto* locks = core::ProjectContext::GetInstance<IUnlockDifficultyController>();
  while (locks && locks->Enabled() && difficulty != base::LevelDifficulty::Easy &&
         !locks->IsDifficultyUnlocked(difficulty))
    difficulty = LevelDataUtils::GetPreviousDifficulty(difficulty);
  return difficulty;
}

}  // namespace game
