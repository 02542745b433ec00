// Remembers which level was handed out today. The difficulty is drawn anew at every start, so without the
// lock a player could lose on purpose and get another puzzle.
#pragma once

#include "core/saves/data_provider.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "game/levels/level_provider.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayLevelLocker {
 public:
  SudokuOfTheDayLevelLocker(core::IDataProvider& store, game::ILevelProvider& levels,
                            const SudokuOfTheDayModel& model)
      : _dataProvider(store), _levelProvider(levels), _model(model) {}

  // None for a lock of another day, or of a level that can't be loaded.
  std::optional<game::LevelConfig> TryGetLockedLevel();
  void LockLevel(const game::LevelConfig& level);
  void ResetLock();  // only the stored one: it ends with the next start

 private:
  core::IDataProvider& _dataProvider;
  game::ILevelProvider& _levelProvider;
  const SudokuOfTheDayModel& _model;
  std::optional<SOTDLockedLevelInfo> _lockedInfo;
};

}  // namespace puzzle_of_the_day
