#include "features/unlock/rules/unlock_difficulty_controller.h"

#include <algorithm>

#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "game/levels/level_data_utils.h"

namespace unlock {

using base::LevelDifficulty;
using game::LevelDataUtils;

namespace {
int KeyOf(LevelDifficulty difficulty) {
  return static_cast<int>(difficulty);
}

template <class Value>
Value Stored(const std::map<int, Value>& values, LevelDifficulty difficulty, Value missing = {}) {
  const auto found = values.find(KeyOf(difficulty));
  return found == values.end() ? missing : found->second;
}
}  // namespace

UnlockDifficultyController::UnlockDifficultyController(Services services, base::Path file)
    : _services(std::move(services)), _file(std::move(file)) {
  _file.Edit().IsMigrated = true;
  if (!_file.WasRead()) ImportOldValues();
  Configure();
  _scope.Listen(_services.Remote.ConfigUpdated, [this] { Configure(); });
}

void UnlockDifficultyController::ImportOldValues() {
  using Keys = base::UnlockDifficultyConstants;
  const core::IDataProvider& old = _services.OldValues;
  _file.Change([&](UnlockData& data) {
    for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
      if (difficulty == LevelDifficulty::Undefined) continue;
      const auto key = [&](std::string_view start) {
        return std::string(start) + base::ToLower(base::NameOf(difficulty));
      };
      data.Open[KeyOf(difficulty)] = old.GetValue(key(Keys::DifficultyOpenKey), 0);
      data.SolvedCount[KeyOf(difficulty)] = old.GetValue(key(Keys::DifficultySolvedCountKey), 0);
      const std::string notice = key(Keys::DifficultyUnlockPopupKey);
      data.NeedPopupShow[KeyOf(difficulty)] = !old.HasKey(notice) || old.GetValue(notice, false);
    }
  });
}

void UnlockDifficultyController::Configure() {
  _config = UnlockDifficultyConfig::Read(_services.Remote, _services.Defaults);
  const std::map<int, int> before = _file.Get().Open;
  for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
    if (difficulty == LevelDifficulty::Fast || difficulty == LevelDifficulty::Giant) continue;
    if (!HasLock(difficulty) || IsDifficultyUnlocked(difficulty)) _file.Edit().Open[KeyOf(difficulty)] = 1;
  }
  if (_file.Get().Open != before) _file.Save();
}

bool UnlockDifficultyController::HasLock(LevelDifficulty difficulty) const {
  const auto found = _services.Defaults.find(difficulty);
  return found != _services.Defaults.end() && found->second != 0;
}

bool UnlockDifficultyController::IsDifficultyUnlocked(LevelDifficulty difficulty) const {
  return LevelsToUnlockedDifficulty(difficulty) < 1;
}

int UnlockDifficultyController::LevelsToUnlockedDifficulty(LevelDifficulty difficulty) const {
  if (GamesNeeded(difficulty) < 1 || Stored(_file.Get().Open, difficulty) == 1) return 0;
  const int won = Stored(_file.Get().SolvedCount, LevelDataUtils::GetPreviousDifficulty(difficulty));
  return GamesNeeded(difficulty) - std::max(won, 0);
}

LevelDifficulty UnlockDifficultyController::GetLastUnlockedDifficulty() const {
  LevelDifficulty last = LevelDifficulty::Easy;
  for (const LevelDifficulty difficulty : _services.Supported)
    if (IsDifficultyUnlocked(difficulty)) last = difficulty;
  return last;
}

bool UnlockDifficultyController::NeedShowUnlockPopup(LevelDifficulty difficulty) const {
  return Enabled() && HasLock(difficulty) && GamesNeeded(difficulty) != 0 &&
         IsDifficultyUnlocked(difficulty) && Stored(_file.Get().NeedPopupShow, difficulty, true);
}

// Marks the announcement for this difficulty as shown. The menu calls this function whenever the player
// chooses a difficulty, so it only writes the file if something changes.
void UnlockDifficultyController::SaveUnlockPopupShown(LevelDifficulty difficulty) {
  if (!Stored(_file.Get().NeedPopupShow, difficulty, true)) return;
  _file.Change([&](UnlockData& data) { data.NeedPopupShow[KeyOf(difficulty)] = false; });
}

void UnlockDifficultyController::SaveSolvedCount(LevelDifficulty difficulty, int count) {
  const LevelDifficulty next = LevelDataUtils::GetNextDifficulty(difficulty);
  _file.Change([&](UnlockData& data) {
    const int won = data.SolvedCount[KeyOf(difficulty)] += count;
    if (won >= GamesNeeded(next)) data.Open[KeyOf(next)] = 1;
  });
}

}  // namespace unlock
