/*
 * Turns a level time into a percentile by searching a table per difficulty, and falls back to 100
 * when neither a table nor an entry fits.
 */
#include "features/trends/rules/users_beaten_trend_config.h"

#include <algorithm>

namespace trends {

int DifficultyPercentiles::GetPercentileByValue(float seconds) const {
  // The first entry that isn't faster wins, so the list must ascend by time. With 10 % at 60 s and
  // 20 % at 90 s, a time of 75 s gives 20, and 95 s gives 100.
  for (const PercentileValue& entry : Percentiles)
    if (entry.Value >= seconds) return entry.Percentile;
  return MAXPercentileValue;
}

float DifficultyPercentiles::GetValueByPercentile(int percentile) const {
  const auto entry = std::ranges::find(Percentiles, percentile, &PercentileValue::Percentile);
  return entry == Percentiles.end() ? -1 : entry->Value;
}

void DifficultyPercentiles::AddPercentile(float value, int percentile) {
  const auto entry = std::ranges::find(Percentiles, percentile, &PercentileValue::Percentile);
  // A new entry goes to the end without sorting, so callers have to add percentiles from the
  // fastest time to the slowest.
  if (entry == Percentiles.end())
    Percentiles.push_back({percentile, value});
  else
    entry->Value = value;
}

int UsersBeatenTrendConfig::GetPercentile(base::LevelDifficulty difficulty, float seconds) const {
  for (const DifficultyPercentiles& table : DifficultyPercentilesList)
    if (table.Difficulty == difficulty) return table.GetPercentileByValue(seconds);
  return DifficultyPercentiles::MAXPercentileValue;
}

}  // namespace trends
