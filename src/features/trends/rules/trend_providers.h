// The providers of all kinds of trends. Each family stands in a source file of its own.
#pragma once

#include <memory>
#include <vector>

#include "features/trends/rules/trend_provider.h"

namespace trends {

using TrendProviders = std::vector<std::unique_ptr<TrendProviderBase>>;

// The time and the score of the game just won, against records, averages and other players.
void AddResultTrends(TrendProviders& providers, const TrendServices& services);
// How many games were won, and which share of them.
void AddWinTrends(TrendProviders& providers, const TrendServices& services);
// Wins, days and games without a mistake in a row.
void AddStreakTrends(TrendProviders& providers, const TrendServices& services);

template <class... Provider>
void AddProviders(TrendProviders& providers, const TrendServices& services) {
  (providers.push_back(std::make_unique<Provider>(services)), ...);
}

// For tests: they always offer the same line.
class TrendProviderMock final : public TrendProviderBase {
 public:
  // Mock1 or Mock2.
  TrendProviderMock(trends::TrendType type, const TrendServices& services)
      : TrendProviderBase(type, services) {}

 private:
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    return MakeFixedModel(
        0, TrendType() == trends::TrendType::Mock1 ? "Mock 1 trend description!" : "You have mock trend!");
  }
};

}  // namespace trends
