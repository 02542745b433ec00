/*
 * Carries the player's wins and completed tutorials over to the objects that track them in the
 * running game. Wins at one difficulty count towards unlocking the next harder one, so a locked
 * difficulty is opened by crediting the missing wins one difficulty below it.
 */
#include "features/migration/steps/services.h"

#include "base/terms/constants.h"
#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "core/saves/data_provider.h"
#include "engine/device/preferences.h"
#include "engine/engine.h"
#include "game/flow/start/popups_data.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "game/levels/difficulty/unlock_difficulty.h"

namespace migration {

namespace {
void UnlockDifficultyAndEasierOnes(game::IUnlockDifficultyController& unlock,
                                   base::LevelDifficulty difficulty) {
  // Goes down one difficulty at a time and checks each, without assuming that the easier ones are
  // unlocked if a harder one is. Easy ends the loop and is never checked.
  while (difficulty != base::LevelDifficulty::Easy) {
    const auto easierDifficulty = game::LevelDataUtils::GetPreviousDifficulty(difficulty);
    if (!unlock.IsDifficultyUnlocked(difficulty)) {
      const int missingWins = unlock.LevelsToUnlockedDifficulty(difficulty);
      unlock.SaveSolvedCount(easierDifficulty, missingWins);
    }
    difficulty = easierDifficulty;
  }
}
}  // namespace

void UpdateUnlockedDifficulties(const ImportServices& services, base::LevelDifficulty difficulty, int wins) {
  const std::string winsKey = std::string(base::UnlockDifficultyConstants::DifficultySolvedCountKey) +
                              base::ToLower(base::NameOf(difficulty));
  // The unlock feature may already have counted some of these wins. Only add the others.
  const int alreadyCountedWins = std::max(services.Store.GetValue(winsKey, 0), 0);
  // With 3 wins counted and 10 imported, 10 is stored and 7 are passed on below. Importing the
  // same 10 again stores 10 and returns early.
  services.Store.SetValue(winsKey, wins);
  services.Store.ForceSave();
  if (!services.Unlock || wins <= alreadyCountedWins) return;
  const int additionalWins = wins - alreadyCountedWins;
  services.Unlock->SaveSolvedCount(difficulty, additionalWins);
  services.Unlock->SaveUnlockPopupShown(difficulty);
  // All difficulties were unlocked in the old apps. Unlock the ones that the player has won, and all easier
  // ones.
  UnlockDifficultyAndEasierOnes(*services.Unlock, difficulty);
}

void SetTutorialShown(const ImportServices& services, base::GameMode mode, bool isShown) {
  // If `isShown` is false, this resets the number in the preferences, but the function doesn't
  // take back a tutorial already completed in `Tutorials`.
  services.Engine.GetPreferences().SetNumber(base::GetKeyValueKey(mode), isShown ? 1 : 0);
  if (isShown) services.Tutorials.CompleteTutorial(mode);
}

}  // namespace migration
