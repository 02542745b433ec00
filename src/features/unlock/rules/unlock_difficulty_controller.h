// Unlocks each difficulty after enough wins at the next lower one. Wins count even while the locks are turned
// off.
#pragma once

#include <vector>

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/unlock/rules/unlock_difficulty_config.h"
#include "features/unlock/wire/unlock_data.h"
#include "game/levels/difficulty/unlock_difficulty.h"

namespace unlock {

class UnlockDifficultyController final : public game::IUnlockDifficultyController {
 public:
  struct Services {
    core::IConfigController& RemoteConfig;
    const core::IDataProvider& OldValues;  // where earlier versions stored the counts
    UnlockDifficultyData Defaults;
    std::vector<base::LevelDifficulty> Supported;  // ordered from the easiest to the hardest
  };
  UnlockDifficultyController(Services services, base::Path file);

  bool Enabled() const override { return _config.Enabled == 1; }
  // The four functions below give the same results whether the locks are turned on or off.
  bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const override;
  int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const override;
  int GamesNeeded(base::LevelDifficulty difficulty) const { return _config.GamesNeeded(difficulty); }
  base::LevelDifficulty GetLastUnlockedDifficulty() const;

  bool NeedShowUnlockPopup(base::LevelDifficulty difficulty) const;
  void SaveUnlockPopupShown(base::LevelDifficulty difficulty) override;
  void SaveSolvedCount(base::LevelDifficulty difficulty, int count) override;

 private:
  void Configure();
  void KeepDifficultiesUnlocked();
  // Returns true if players have to win levels to unlock this difficulty, according to the default settings.
  bool HasLock(base::LevelDifficulty difficulty) const;

  Services _services;
  core::SaveFile<UnlockData> _file;
  UnlockDifficultyConfig _config;
  base::Scope _scope;
};

}  // namespace unlock
