// Converts levels of the old Android app to rows of the save database.
#pragma once

#include "features/daily/host/level_locker.h"
#include "features/migration/android/old_data.h"
#include "features/migration/saves/next_level_ids.h"

namespace migration {

using OldAndroidGames = std::span<const SudokuGameDTO* const>;

// Limits the result to the years 1 to 9999.
std::int64_t ToUnixSeconds(std::int64_t milliseconds);

ExcludedLevelDTO ConvertLevel(const SudokuGameDTO& game);
std::vector<StartedLevelDTO> ConvertStartedLevels(OldAndroidGames games);

struct WonLevels {
  std::vector<CompletedLevelDTO> Rows;  // without event levels
  std::vector<StatisticDTO> Statistics;
  std::map<base::LevelDifficulty, int> WinsByDifficulty;  // only difficulties that can be unlocked
  NextLevelIds NextEventLevelIds;
};
// `games` contains no daily challenges.
WonLevels ConvertWonLevels(OldAndroidGames games);

struct DailyLevels {
  std::vector<DCCompletedLevelDTO> Won;
  std::vector<StatisticDTO> Statistics;
  // Each day must keep the level that the player has already seen there.
  daily::SudokuDcLevelLocker::LockedLevels LevelsByDay;
  NextLevelIds NextIds;
  std::vector<std::string> InvalidDays;  // the days of won levels that aren't dates
};
DailyLevels ConvertDailyLevels(OldAndroidGames games);

}  // namespace migration
