// Compares the player's time with those of other players. The data was created by `make-levels tables`.
#pragma once

#include <vector>

#include "base/terms/game_modes.h"
#include "core/json/json.h"
#include "features/statistics/rules/page_features.h"

namespace trends {

struct PercentileValue {
  int Percentile = 0;
  float Value = 0;  // in seconds; `Percentile` percent of all players are at least this fast
};

struct DifficultyPercentiles {
  static constexpr int MAXPercentileValue = 100;

  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  std::vector<PercentileValue> Percentiles;  // ordered by time

  int GetPercentileByValue(float seconds) const;
  float GetValueByPercentile(int percentile) const;  // −1 if there is none
  void AddPercentile(float value, int percentile);   // replaces the value of this percentile if it exists
};

struct UsersBeatenTrendConfig final : statistics::IUsersBeatenPercentileProvider {
  std::vector<DifficultyPercentiles> DifficultyPercentilesList;
  // Returns the percentile of a time. For example, 10 means that the time is among the fastest 10 %. Returns
  // 100 if there is no data for this difficulty.
  int GetPercentile(base::LevelDifficulty difficulty, float seconds) const override;
};

struct UsersBeatenTrendConfigProvider {
  UsersBeatenTrendConfig Classic;
  UsersBeatenTrendConfig Killer;
  UsersBeatenTrendConfig& CurrentConfig() { return Classic; }
};

}  // namespace trends

template <>
struct core::JsonRecord<trends::PercentileValue> {
  using T = trends::PercentileValue;
  static constexpr std::tuple Fields{JsonField{"Percentile", &T::Percentile}, JsonField{"Value", &T::Value}};
};
template <>
struct core::JsonRecord<trends::DifficultyPercentiles> {
  using T = trends::DifficultyPercentiles;
  static constexpr std::tuple Fields{JsonField{"Difficulty", &T::Difficulty},
                                     JsonField{"Percentiles", &T::Percentiles}};
};
template <>
struct core::JsonRecord<trends::UsersBeatenTrendConfig> {
  static constexpr std::tuple Fields{
      JsonField{"DifficultyPercentilesList", &trends::UsersBeatenTrendConfig::DifficultyPercentilesList}};
};
template <>
struct core::JsonRecord<trends::UsersBeatenTrendConfigProvider> {
  using T = trends::UsersBeatenTrendConfigProvider;
  static constexpr std::tuple Fields{JsonField{"Classic", &T::Classic}, JsonField{"Killer", &T::Killer}};
};
