/*
 * Keeps win counts and unlocked difficulties in the save file and works out from them what is
 * open. A win raises the count of its own difficulty and may open the next one, while a new
 * configuration is checked against the counts already stored. Once a difficulty is stored as open,
 * that flag outweighs both counts and configuration. The defaults say whether a difficulty has a
 * lock at all, and the current configuration says how many wins it takes.
 */
#include "features/unlock/rules/unlock_difficulty_controller.h"

#include <algorithm>

#include "base/collections.h"
#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace unlock {

using base::LevelDifficulty;
using game::LevelDataUtils;

namespace {
int ToKey(LevelDifficulty difficulty) {
  return static_cast<int>(difficulty);
}

struct StoredState {
  int Wins;
  bool IsUnlocked;
  bool NeedsPopup;  // true until the player has been told that the difficulty is unlocked
};

StoredState GetStored(const UnlockData& data, LevelDifficulty difficulty) {
  const int key = ToKey(difficulty);
  // A negative count is read as 0, so it can't raise the number of wins still needed.
  return {.Wins = std::max(base::GetSafely(data.SolvedCount, key), 0),
          .IsUnlocked = base::GetSafely(data.Open, key) == 1,
          .NeedsPopup = base::GetSafely(data.NeedPopupShow, key, true)};
}

void ReadOldPreferences(const core::IDataProvider& preferences, UnlockData& data) {
  using Keys = base::UnlockDifficultyConstants;
  for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
    if (difficulty == LevelDifficulty::Undefined) continue;
    const auto makeKey = [&](std::string_view prefix) {
      return std::string(prefix) + base::ToLower(base::NameOf(difficulty));
    };
    data.Open[ToKey(difficulty)] = preferences.GetValue(makeKey(Keys::DifficultyOpenKey), 0);
    data.SolvedCount[ToKey(difficulty)] = preferences.GetValue(makeKey(Keys::DifficultySolvedCountKey), 0);
    const std::string popupKey = makeKey(Keys::DifficultyUnlockPopupKey);
    // The old flag meant that the popup was still due, so only a stored false proves that it was
    // shown.
    const bool wasPopupShown = preferences.HasKey(popupKey) && !preferences.GetValue(popupKey, false);
    data.NeedPopupShow[ToKey(difficulty)] = !wasPopupShown;
  }
}
}  // namespace

UnlockDifficultyController::UnlockDifficultyController(Services services, base::Path file)
    : _services(std::move(services)), _file(std::move(file)) {
  // The import has to come before Configure, which reads the counts and flags to decide what stays
  // open.
  _file.ImportOldValues([&](UnlockData& data) { ReadOldPreferences(_services.OldValues, data); });
  Configure();
  _scope.Listen(_services.RemoteConfig.ConfigUpdated, [this] { Configure(); });
}

void UnlockDifficultyController::Configure() {
  _config = UnlockDifficultyConfig::Read(_services.RemoteConfig, _services.Defaults);
  KeepDifficultiesUnlocked();
}

// Stores which difficulties are unlocked. They stay unlocked even if a later configuration needs more wins.
void UnlockDifficultyController::KeepDifficultiesUnlocked() {
  // This has to be a copy, because the loop edits the same map and the comparison at the end needs
  // the old state.
  const std::map<int, int> previouslyStored = _file.Get().Open;
  for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
    const bool hasSpecialSize = difficulty == LevelDifficulty::Fast || difficulty == LevelDifficulty::Giant;
    if (hasSpecialSize) continue;
    // A difficulty without a default requirement is stored as open here, even if the remote
    // configuration asks for wins.
    const bool isUnlocked = !HasLock(difficulty) || IsDifficultyUnlocked(difficulty);
    if (isUnlocked) _file.EditWithoutSaving().Open[ToKey(difficulty)] = 1;
  }
  if (_file.Get().Open != previouslyStored) _file.Save();
}

bool UnlockDifficultyController::HasLock(LevelDifficulty difficulty) const {
  const auto requirement = _services.Defaults.find(difficulty);
  return requirement != _services.Defaults.end() && requirement->second != 0;
}

bool UnlockDifficultyController::IsDifficultyUnlocked(LevelDifficulty difficulty) const {
  return LevelsToUnlockedDifficulty(difficulty) < 1;
}

// If Hard needs 10 wins and Medium has 4, the result is 6. With 12 wins it is -2 as long as Hard
// isn't stored as open, so test for less than 1, as IsDifficultyUnlocked does, and not for 0.
int UnlockDifficultyController::LevelsToUnlockedDifficulty(LevelDifficulty difficulty) const {
  if (GamesNeeded(difficulty) < 1 || GetStored(_file.Get(), difficulty).IsUnlocked) return 0;
  const LevelDifficulty easierDifficulty = LevelDataUtils::GetPreviousDifficulty(difficulty);
  return GamesNeeded(difficulty) - GetStored(_file.Get(), easierDifficulty).Wins;
}

LevelDifficulty UnlockDifficultyController::GetLastUnlockedDifficulty() const {
  LevelDifficulty lastUnlocked = LevelDifficulty::Easy;
  // The last match wins, so this finds the hardest open difficulty only while Supported is ordered
  // from easy to hard.
  for (const LevelDifficulty difficulty : _services.Supported)
    if (IsDifficultyUnlocked(difficulty)) lastUnlocked = difficulty;
  return lastUnlocked;
}

bool UnlockDifficultyController::NeedShowUnlockPopup(LevelDifficulty difficulty) const {
  // HasLock looks at the defaults and GamesNeeded at the current configuration. If the latter asks
  // for 0 wins, the player has earned nothing that could be announced.
  return Enabled() && HasLock(difficulty) && GamesNeeded(difficulty) != 0 &&
         IsDifficultyUnlocked(difficulty) && GetStored(_file.Get(), difficulty).NeedsPopup;
}

// Marks the announcement for this difficulty as shown. Only writes the file if something changes, because
// this function is called often.
void UnlockDifficultyController::SaveUnlockPopupShown(LevelDifficulty difficulty) {
  if (!GetStored(_file.Get(), difficulty).NeedsPopup) return;
  _file.Change([&](UnlockData& data) { data.NeedPopupShow[ToKey(difficulty)] = false; });
}

void UnlockDifficultyController::SaveSolvedCount(LevelDifficulty difficulty, int count) {
  const LevelDifficulty next = LevelDataUtils::GetNextDifficulty(difficulty);
  _file.Change([&](UnlockData& data) {
    int& wins = data.SolvedCount[ToKey(difficulty)];
    wins += count;
    // Runs inside the same change as the count, so a win and the unlocking it causes are saved
    // together. If Hard needs 10 wins and Medium goes from 9 to 10, Hard opens now.
    if (wins >= GamesNeeded(next)) data.Open[ToKey(next)] = 1;
  });
}

}  // namespace unlock
