// The configuration in assets/config/trends.json. It defines which trends (progress lines on the win screen)
// each type of level has, and after how many wins or days some of them appear.
#pragma once

#include <vector>

#include "base/terms/game_modes.h"
#include "core/json/json.h"
#include "features/trends/rules/trend_types.h"

namespace trends {

struct GameTypeConfig {
  base::GameType GameType = base::GameType::Default;
  // Whether values are stored separately for each mode, and for each difficulty.
  bool UseGameModeSeparately = false;
  bool UseDifficultySeparately = false;
  std::vector<base::GameMode> ExcludedGameModes;  // events in these modes are ignored
};

struct TrendProviderConfig {
  trends::TrendType TrendType = trends::TrendType::None;
  std::vector<GameTypeConfig> GameTypesConfigs;
};

// The numbers of wins or days for which a trend appears.
struct Milestones {
  std::vector<int> WinsCount;
  std::vector<int> WinsMultipleBy;  // the multiples of these numbers are milestones, too
  bool IsConfiguratedValue(int count) const;
};

struct TrendsConfigContainer {
  std::vector<TrendProviderConfig> TrendProviderConfigs;
  Milestones WinGamesTrendConfig;
  Milestones DaysStreakConfig;
  const TrendProviderConfig* Find(TrendType type) const;
};

}  // namespace trends

template <>
struct core::JsonRecord<trends::GameTypeConfig> {
  using T = trends::GameTypeConfig;
  static constexpr std::tuple Fields{JsonField{"GameType", &T::GameType},
                                     JsonField{"UseGameModeSeparately", &T::UseGameModeSeparately},
                                     JsonField{"UseDifficultySeparately", &T::UseDifficultySeparately},
                                     JsonField{"ExcludedGameModes", &T::ExcludedGameModes}};
};
template <>
struct core::JsonRecord<trends::TrendProviderConfig> {
  using T = trends::TrendProviderConfig;
  static constexpr std::tuple Fields{JsonField{"TrendType", &T::TrendType},
                                     JsonField{"GameTypesConfigs", &T::GameTypesConfigs}};
};
template <>
struct core::JsonRecord<trends::Milestones> {
  using T = trends::Milestones;
  static constexpr std::tuple Fields{JsonField{"WinsCount", &T::WinsCount},
                                     JsonField{"WinsMultipleBy", &T::WinsMultipleBy}};
};
template <>
struct core::JsonRecord<trends::TrendsConfigContainer> {
  using T = trends::TrendsConfigContainer;
  static constexpr std::tuple Fields{JsonField{"TrendProviderConfigs", &T::TrendProviderConfigs},
                                     JsonField{"WinGamesTrendConfig", &T::WinGamesTrendConfig},
                                     JsonField{"DaysStreakConfig", &T::DaysStreakConfig}};
};
