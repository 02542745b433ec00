#include "features/daily/host/level_locker.h"

namespace daily {

SudokuDcLevelLocker::Table& SudokuDcLevelLocker::Locks() {
  if (!_locks) _locks = _store.GetValue<Table>(SaveKey);
  return *_locks;
}

std::optional<game::LevelConfig> SudokuDcLevelLocker::TryGetLockedLevel(base::DateTime date) {
  const auto found = Locks().find(date.Date());
  if (found == Locks().end()) return {};
  const DcLockedLevelInfo& lock = found->second;
  return _levels.TryGetLevelData(lock.Mode, {.id = lock.Id, .difficulty = lock.Difficulty});
}

void SudokuDcLevelLocker::LockLevel(base::DateTime date, const game::LevelConfig& level) {
  // Store the date without a time zone. Otherwise, it could become another day when the player travels.
  Locks()[date.Date().WithKind(base::DateKind::Unspecified)] = {level.Mode, level.Difficulty, level.LevelId};
  _store.SetValue(SaveKey, Locks());
}

void SudokuDcLevelLocker::SetMigrated(core::IDataProvider& store, const Table& table) {
  store.SetValue(SaveKey, table);
}

}  // namespace daily
