// Manages all trends (the progress lines on the win screen).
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
  void AddCacheToStatistics();
  std::vector<ITrendsProvider*> FindProviders(std::span<const TrendType> types) const;

  TrendServices _services;
  TrendProviders _providers;
  std::optional<TrendProviderComposite> _composite;
  TrendEventObserver _observer;
  // Caches the latest all-time statistics, because several trends need them after a win.
  std::optional<std::pair<statistics::StatisticsParameters, std::optional<statistics::StatisticsData>>>
      _allTimeStatistics;
};

}  // namespace trends
