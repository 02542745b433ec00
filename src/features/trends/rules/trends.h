// All fifteen trends put together, as a level and its window see them. A trend that fails is logged and
// costs the line, never the win.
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
  void RememberStatistics();
  std::vector<ITrendsProvider*> ProvidersOf(std::span<const TrendType> types) const;

  TrendServices _services;
  TrendProviders _providers;
  std::optional<TrendProviderComposite> _composite;
  TrendEventObserver _observer;
  // Six providers want the same figures of one win, and each reading goes through all games ever played.
  std::optional<std::pair<statistics::StatisticsParameters, std::optional<statistics::StatisticsData>>>
      _allTime;
};

}  // namespace trends
