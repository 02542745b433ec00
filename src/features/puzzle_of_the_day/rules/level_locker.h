// Remembers the level that was chosen for today. Otherwise, players could get an easier puzzle by losing on
// purpose.
#pragma once

#include "core/saves/data_provider.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "game/levels/selection/level_provider.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayLevelLocker {
 public:
  SudokuOfTheDayLevelLocker(core::IDataProvider& store, game::ILevelProvider& levels,
                            const SudokuOfTheDayModel& model)
      : _dataProvider(store), _levelProvider(levels), _model(model) {}

  // Returns std::nullopt if no level is locked for today, or if the locked level can't be loaded.
  std::optional<game::LevelConfig> TryGetLockedLevel();
  void LockLevel(const game::LevelConfig& level);
  // Deletes the stored level. If this object has already locked or read it, it is used until the game is
  // restarted.
  void ResetLock();

 private:
  core::IDataProvider& _dataProvider;
  game::ILevelProvider& _levelProvider;
  const SudokuOfTheDayModel& _model;
  std::optional<SOTDLockedLevelInfo> _lockedInfo;
};

}  // namespace puzzle_of_the_day
