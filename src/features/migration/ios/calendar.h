// An iOS player's calendar of the daily challenge, with the levels that were played on its days.
#pragma once

#include <span>

#include "base/terms/game_modes.h"
#include "features/daily/host/level_locker.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/ios/old_database.h"
#include "features/migration/saves/db_data_provider.h"
#include "features/migration/saves/next_level_ids.h"

namespace migration {

base::DateTime ToDate(const DcLevelDTO& level);

class IosCalendar {
 public:
  // If several levels belong to the same day, the day keeps the one that was added first.
  void AddUnfinishedDay(const DcLevelDTO& level, std::span<const int> cells);
  void AddPlayedDays(std::span<const DcLevelDTO> levels, std::span<const DcMonthDTO> months);
  // Marks the complete months, and returns their cups.
  std::vector<CupDTO> AddCups(std::span<const DcMonthDTO> months);

  daily::DailyChallengeCommonData Days;
  const daily::SudokuDcLevelLocker::LockedLevels& LevelsByDay() const { return _lockedLevels; }
  const NextLevelIds& NextIds() const { return _nextLevelIds; }

 private:
  // Stores which level belongs to the day, and marks the level as used.
  void AddedLockedLevelsDC(const DcLevelDTO& level);

  daily::SudokuDcLevelLocker::LockedLevels _lockedLevels;
  NextLevelIds _nextLevelIds{{base::GameModeHelper::CurrentGameMode, {}}};
};

}  // namespace migration
