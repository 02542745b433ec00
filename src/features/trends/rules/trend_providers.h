// Creates all types of trends (the progress lines on the win screen).
#pragma once

#include <memory>
#include <vector>

#include "features/trends/rules/trend_provider.h"

namespace trends {

using TrendProviders = std::vector<std::unique_ptr<TrendProviderBase>>;

// Adds the trends that compare the time and score of the level with records, averages and other players.
void AddResultTrends(TrendProviders& providers, const TrendServices& services);
// Adds the trends for the number of wins and the win rate.
void AddWinTrends(TrendProviders& providers, const TrendServices& services);
// Adds the trends for streaks and for levels without mistakes.
void AddStreakTrends(TrendProviders& providers, const TrendServices& services);

// The base class of providers for one type of trend.
template <TrendType Type>
class TrendProviderOf : public TrendProviderBase {
 public:
  explicit TrendProviderOf(const TrendServices& services) : TrendProviderBase(Type, services) {}
};

template <class... Provider>
void AddProviders(TrendProviders& providers, const TrendServices& services) {
  (providers.push_back(std::make_unique<Provider>(services)), ...);
}

// A provider for tests, which always returns the same line.
class TrendProviderMock final : public TrendProviderBase {
 public:
  // `type` must be Mock1 or Mock2.
  TrendProviderMock(trends::TrendType type, const TrendServices& services)
      : TrendProviderBase(type, services) {}

 private:
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    return MakeModelWithText(
        0, TrendType() == trends::TrendType::Mock1 ? "Mock 1 trend description!" : "You have mock trend!");
  }
};

}  // namespace trends
