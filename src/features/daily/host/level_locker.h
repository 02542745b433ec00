// Remembers which level was dealt for which day, so that a day keeps its puzzle whatever the player's
// difficulty becomes.
#pragma once

#include <map>

#include "core/saves/data_provider.h"
#include "game/levels/level_provider.h"

namespace daily {

struct DcLockedLevelInfo {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int Id = 0;
};

class SudokuDcLevelLocker {
 public:
  static constexpr std::string_view SaveKey = "SudokuDcDifficultyLocker";
  using Table = std::map<base::DateTime, DcLockedLevelInfo>;  // by midnights

  SudokuDcLevelLocker(core::IDataProvider& store, game::ILevelProvider& levels)
      : _store(store), _levels(levels) {}

  // None also when it is no longer in the pack.
  std::optional<game::LevelConfig> TryGetLockedLevel(base::DateTime date);
  void LockLevel(base::DateTime date, const game::LevelConfig& level);
  // A locker that has read its table already doesn't notice.
  static void SetMigrated(core::IDataProvider& store, const Table& table);

 private:
  Table& Locks();

  core::IDataProvider& _store;
  game::ILevelProvider& _levels;
  std::optional<Table> _locks;
};

}  // namespace daily

template <>
struct core::JsonRecord<daily::DcLockedLevelInfo> {
  using Info = daily::DcLockedLevelInfo;
  static constexpr std::tuple Fields{JsonField{"Mode", &Info::Mode},
                                     JsonField{"Difficulty", &Info::Difficulty}, JsonField{"Id", &Info::Id}};
};
