// Remembers ("locks") the level that was chosen for today. Otherwise, players could get an easier puzzle by
// losing on purpose.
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

  // Returns today's level, or std::nullopt if none was chosen yet or if it can't be loaded.
  std::optional<game::LevelConfig> TryGetLockedLevel();
  void LockLevel(const game::LevelConfig& level);
  // Deletes the stored level. If one of the functions above was called before, TryGetLockedLevel() still
  // returns the old level until the game is restarted.
  void ResetLock();

 private:
  core::IDataProvider& _dataProvider;
  game::ILevelProvider& _levelProvider;
  const SudokuOfTheDayModel& _model;
  std::optional<SOTDLockedLevelInfo> _lockedInfo;
};

}  // namespace puzzle_of_the_day
