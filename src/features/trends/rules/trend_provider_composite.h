// Chooses the trend (a progress line) for the win screen: the first one in a list that has something to show.
// The type that was shown last time is skipped, unless it is repeatable.
#pragma once

#include <map>
#include <vector>

#include "features/trends/rules/trend_provider.h"

namespace trends {

class TrendProviderComposite final : public ITrendsProviderBase, public ITrendEventListener {
 public:
  using ProvidersByGameType = std::map<base::GameType, std::vector<ITrendsProvider*>>;
  TrendProviderComposite(core::IDataProvider& savedValues, ProvidersByGameType providersByGameType)
      : _savedValues(savedValues), _providersByGameType(std::move(providersByGameType)) {}

  // Returns the same trend until the next level starts. Call SetLastSelectedTrend() when it is shown.
  std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) override;
  void SetLastSelectedTrend(const GameKind& kind, TrendType type);
  void ClearData() override;
  void OnEvent(const game::TrendRawData& event) override;

  // --- Currently unused
  // Returns all trends that have something to show, except the type that was shown last.
  std::vector<TrendDataModel> GetAllTrends(const GameKind& kind) const;

 private:
  std::span<ITrendsProvider* const> GetProviders(const GameKind& kind) const;
  TrendType GetLastShownType(const GameKind& kind) const;

  core::IDataProvider& _savedValues;
  ProvidersByGameType _providersByGameType;
  std::optional<TrendDataModel> _trendOfCurrentGame;
};

}  // namespace trends
