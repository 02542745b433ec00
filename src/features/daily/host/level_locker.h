// Stores the level of each day of the daily challenge, so that a day keeps its puzzle.
#pragma once

#include <map>

#include "core/saves/data_provider.h"
#include "game/levels/selection/level_provider.h"

namespace daily {

struct DcLockedLevelInfo {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int Id = 0;
};

class SudokuDcLevelLocker {
 public:
  static constexpr std::string_view SaveKey = "SudokuDcDifficultyLocker";
  using LockedLevels = std::map<base::DateTime, DcLockedLevelInfo>;  // the keys are dates without a time

  SudokuDcLevelLocker(core::IDataProvider& store, game::ILevelProvider& levels)
      : _store(store), _levels(levels) {}

  // Returns std::nullopt if no level is stored for that day, or if the level no longer exists.
  std::optional<game::LevelConfig> TryGetLockedLevel(base::DateTime date);
  void LockLevel(base::DateTime date, const game::LevelConfig& level);
  // Replaces all stored levels with imported ones. A SudokuDcLevelLocker that already exists doesn't notice
  // this, so call it before creating one.
  static void SetMigrated(core::IDataProvider& store, const LockedLevels& lockedLevels);

 private:
  LockedLevels& LoadLockedLevels();

  core::IDataProvider& _store;
  game::ILevelProvider& _levels;
  std::optional<LockedLevels> _lockedLevels;
};

}  // namespace daily

template <>
struct core::JsonRecord<daily::DcLockedLevelInfo> {
  using Info = daily::DcLockedLevelInfo;
  static constexpr std::tuple Fields{JsonField{"Mode", &Info::Mode},
                                     JsonField{"Difficulty", &Info::Difficulty}, JsonField{"Id", &Info::Id}};
};
