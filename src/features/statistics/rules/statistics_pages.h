// Provides the data for the statistics pages, and deletes it when the player resets a page.
#pragma once

#include <set>
#include <vector>

#include "base/terms/game_modes.h"
#include "features/statistics/rules/dc_statistics_provider.h"
#include "features/statistics/rules/default_statistics_provider.h"
#include "features/statistics/rules/page_features.h"

namespace statistics {

// A page for one difficulty, or for the daily challenge, whose difficulty is Undefined.
struct StatisticsPage {
  base::GameType GameType = base::GameType::Default;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  bool IsDailyChallenge() const { return GameType == base::GameType::DailyChallenge; }
  friend bool operator==(const StatisticsPage&, const StatisticsPage&) = default;
};

struct StatisticsContentCellData {
  bool IsDc = false;
  bool IsSOTDAvailable = false;
  bool AreBestScoresAvailable = false;
  std::optional<StatisticsData> Current;
  std::optional<StatisticsData> Previous;
  std::optional<int> UsersBeaten;  // in per cent; std::nullopt if it is unknown or too low to be shown
  bool CanReset = false;
  bool HasNeverWon = false;  // there is no win in any period
};

// `Current` includes today, and `Previous` is the complete period before it. For "All time", neither has
// limits.
struct PeriodRanges {
  DateRange Current;
  DateRange Previous;
};
PeriodRanges GetDates(base::StatisticsPeriod period, base::DateTime today);

class StatisticsPages {
 public:
  static constexpr int MinValueToShow = 21;  // lower percentages of beaten players aren't shown

  // A pointer is null if its feature is turned off.
  struct Services {
    DefaultStatisticsProvider& Ordinary;
    DcStatisticsProvider* DailyChallenge = nullptr;
    ISudokuOfTheDayStatistics* SudokuOfTheDay = nullptr;
    IBestScoresStatistics* BestScores = nullptr;
    const IUsersBeatenPercentileProvider* Percentiles = nullptr;
  };
  StatisticsPages(Services services, base::GameMode mode,
                  const std::set<base::LevelDifficulty>& difficulties);

  // Returns the pages for all difficulties, and then the page for the daily challenge.
  const std::vector<StatisticsPage>& All() const { return _pages; }
  // Returns 0, the index of the first page, if there is no such page.
  int IndexOf(base::GameType gameType, std::optional<base::LevelDifficulty> difficulty) const;

  StatisticsContentCellData Read(const StatisticsPage& page, base::StatisticsPeriod period) const;
  void Reset(const StatisticsPage& page);

 private:
  StatisticsContentCellData ReadPeriod(const StatisticsPage& page, base::StatisticsPeriod period) const;
  DatabaseStatisticsProvider& GetStatisticsProvider(const StatisticsPage& page) const;
  bool IsPuzzleOfTheDayAvailable() const;
  void AddComparisons(base::LevelDifficulty difficulty, StatisticsContentCellData& data) const;
  void AddPuzzlesOfTheDay(base::LevelDifficulty difficulty, base::StatisticsPeriod period,
                          StatisticsContentCellData& data) const;
  std::optional<int> CountUsersBeaten(const StatisticsData& data) const;

  Services _services;
  base::GameMode _mode;
  std::vector<StatisticsPage> _pages;
};

}  // namespace statistics
