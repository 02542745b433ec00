// Manages all trends, the lines on the win screen about the player's progress. If a trend throws an
// exception, it is logged and the win screen doesn't show a trend.
#pragma once

#include "features/trends/rules/trend_provider_composite.h"
#include "features/trends/rules/trend_providers.h"

namespace trends {

class Trends final : public game::ITrends {
 public:
  explicit Trends(TrendServices services);
  Trends(const Trends&) = delete;

  void OnEvent(const game::TrendRawData& event) override;
  std::optional<game::CurrentTrend> TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                       base::LevelDifficulty difficulty) override;
  void SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                            const game::CurrentTrend& trend) override;

  TrendProviderComposite& Composite() { return *_composite; }

 private:
  void CacheStatistics();
  std::vector<ITrendsProvider*> FindProviders(std::span<const TrendType> types) const;

  TrendServices _services;
  TrendProviders _providers;
  std::optional<TrendProviderComposite> _composite;
  TrendEventObserver _observer;
  // Caches the statistics of all levels ever played. Several trends need them after a win, and calculating
  // them takes time.
  std::optional<std::pair<statistics::StatisticsParameters, std::optional<statistics::StatisticsData>>>
      _allTimeStatistics;
};

}  // namespace trends
