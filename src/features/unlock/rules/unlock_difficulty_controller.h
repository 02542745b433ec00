// Counts ordinary wins and opens each difficulty after enough of the one below. It counts and opens also
// while the locks are switched off, and what was opened stays open.
#pragma once

#include <vector>

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/unlock/rules/unlock_difficulty_config.h"
#include "features/unlock/wire/unlock_data.h"
#include "game/levels/unlock_difficulty.h"

namespace unlock {

class UnlockDifficultyController final : public game::IUnlockDifficultyController {
 public:
  struct Services {
    core::IConfigController& Remote;
    const core::IDataProvider& OldValues;  // where earlier versions kept the counts
    UnlockDifficultyData Defaults;
    std::vector<base::LevelDifficulty> Supported;  // from the easiest on
  };
  UnlockDifficultyController(Services services, base::Path file);

  bool Enabled() const override { return _config.Enabled == 1; }
  // These answer as if it were enabled.
  bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const override;
  int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const override;
  int GamesNeeded(base::LevelDifficulty difficulty) const { return _config.GamesNeeded(difficulty); }
  base::LevelDifficulty GetLastUnlockedDifficulty() const;

  bool NeedShowUnlockPopup(base::LevelDifficulty difficulty) const;
  void SaveUnlockPopupShown(base::LevelDifficulty difficulty) override;
  void SaveSolvedCount(base::LevelDifficulty difficulty, int count) override;

 private:
  void TakeOverOldValues();
  void Configure();
  bool HasLock(base::LevelDifficulty difficulty) const;  // in the table of the levels

  Services _services;
  core::SaveFile<UnlockData> _file;
  UnlockDifficultyConfig _config;
  base::Scope _scope;
};

}  // namespace unlock
