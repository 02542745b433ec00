/*
 * Works on an in-memory copy of the date-to-level map and writes the whole map back with each new
 * lock.
 */
#include "features/daily/host/level_locker.h"

namespace daily {

SudokuDcLevelLocker::LockedLevels& SudokuDcLevelLocker::LoadLockedLevels() {
  // Only the first call reads the store; later calls return the same map, so edits made through
  // the reference persist.
  if (!_lockedLevels) _lockedLevels = _store.GetValue<LockedLevels>(SaveKey);
  return *_lockedLevels;
}

std::optional<game::LevelConfig> SudokuDcLevelLocker::TryGetLockedLevel(base::DateTime date) {
  const auto lockedLevel = LoadLockedLevels().find(date.Date());
  if (lockedLevel == LoadLockedLevels().end()) return {};
  const DcLockedLevelInfo& lock = lockedLevel->second;
  // Only the level's coordinates are stored, so its content is looked up afresh each time.
  return _levels.TryGetLevelData(lock.Mode, {.id = lock.Id, .difficulty = lock.Difficulty});
}

void SudokuDcLevelLocker::LockLevel(base::DateTime date, const game::LevelConfig& level) {
  // Store the date without a time zone, so that it stays the same when the player travels.
  const base::DateTime dateWithoutZone = date.Date().WithKind(base::DateKind::Unspecified);
  // Replaces an existing entry for the same date.
  LoadLockedLevels()[dateWithoutZone] = {level.Mode, level.Difficulty, level.LevelId};
  _store.SetValue(SaveKey, LoadLockedLevels());
}

void SudokuDcLevelLocker::SetMigrated(core::IDataProvider& store, const LockedLevels& lockedLevels) {
  store.SetValue(SaveKey, lockedLevels);
}

}  // namespace daily
