#include "features/puzzle_of_the_day/rules/level_locker.h"

namespace puzzle_of_the_day {
namespace {

constexpr std::string_view LockKey = "SudokuOfTheDayLevelLocker";

}  // namespace

std::optional<game::LevelConfig> SudokuOfTheDayLevelLocker::TryGetLockedLevel() {
  const SOTDLockedLevelInfo& locked = LockedInfo();
  if (locked.DateStamp != _model.TodayTimestamp()) return {};
  return _levelProvider.TryGetLevelData(locked.Mode, {.id = locked.Id, .difficulty = locked.Difficulty});
}

const SOTDLockedLevelInfo& SudokuOfTheDayLevelLocker::LockedInfo() {
  if (!_lockedInfo) _lockedInfo = _dataProvider.GetValue<SOTDLockedLevelInfo>(LockKey);
  return *_lockedInfo;
}

void SudokuOfTheDayLevelLocker::LockLevel(const game::LevelConfig& level) {
  _lockedInfo = {.Mode = level.Mode,
                 .Difficulty = level.Difficulty,
                 .Id = level.LevelId,
                 .DateStamp = _model.TodayTimestamp()};
  _dataProvider.SetValue(LockKey, *_lockedInfo);
}

void SudokuOfTheDayLevelLocker::ResetLock() {
  _dataProvider.SetValue(LockKey, SOTDLockedLevelInfo{});
}

}  // namespace puzzle_of_the_day
