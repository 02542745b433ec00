/*
 * Gives the trend providers shared access to counters, statistics and localized values. All-time
 * statistics go through a cache with a single entry, which its owner must clear when the numbers
 * may have changed.
 */
#include "features/trends/rules/trend_services.h"

#include "ui/texts/localization_extension.h"

namespace trends {

CachedStatistics::Result CachedStatistics::Get(const statistics::StatisticsParameters& parameters) {
  const bool isAllTime = parameters.Range == statistics::DateRange{};
  // Only the default range means all time. Other ranges are read anew at each call and leave the
  // cached entry alone.
  if (!isAllTime) return _read(parameters);
  // Different parameters replace the entry. A result without statistics is cached too, so it isn't
  // read again before Clear().
  if (!_allTimeStatistics || _allTimeStatistics->first != parameters)
    _allTimeStatistics.emplace(parameters, _read(parameters));
  return _allTimeStatistics->second;
}

int TrendServices::IncreaseCount(std::string_view key) const {
  const int count = SavedValues.GetCount(key) + 1;
  SavedValues.SetValue(key, count);
  return count;
}

statistics::StatisticsData TrendServices::GetStatistics(const GameKind& kind,
                                                        const statistics::DateRange& range) const {
  return Statistics.Get({kind.GameType, kind.GameMode, kind.Difficulty, range})
      .value_or(statistics::StatisticsData{});
}

int TrendServices::GetWins(const GameKind& kind) const {
  return kind.GameType == base::GameType::DailyChallenge ? DailyWins(kind.GameMode, kind.Difficulty)
                                                         : GetStatistics(kind).GamesWon;
}

std::string TrendServices::GetDifficultyName(const GameKind& kind) const {
  return ui::GetTrendLocalizedDifficulty(Texts, kind.Difficulty);
}

std::string TrendServices::FormatPercent(float percent) const {
  return ui::GetFloatLocalization(Texts, percent);
}

}  // namespace trends
