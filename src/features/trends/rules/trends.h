// Manages all trends (the progress lines on the win screen).
#pragma once

#include "features/trends/rules/trend_provider_composite.h"
#include "features/trends/rules/trend_providers.h"

namespace trends {

// Reads statistics, and caches the latest all-time ones, because several trends need them after a win.
class CachedStatistics {
 public:
  using Result = std::optional<statistics::StatisticsData>;
  using Reader = std::function<Result(const statistics::StatisticsParameters&)>;

  explicit CachedStatistics(Reader read) : _read(std::move(read)) {}
  Result Get(const statistics::StatisticsParameters& parameters);
  void Clear() { _allTimeStatistics.reset(); }

 private:
  Reader _read;
  std::optional<std::pair<statistics::StatisticsParameters, Result>> _allTimeStatistics;
};

// Passes each event to all listeners. If one throws an exception, the following ones don't receive the event.
class TrendEventObserver final : public game::ITrendEventObserver {
 public:
  void AddListener(ITrendEventListener& listener);  // adding it twice has no effect
  void OnEvent(const game::TrendRawData& event) override;

 private:
  std::vector<ITrendEventListener*> _listeners;
};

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
  std::vector<ITrendsProvider*> FindProviders(std::span<const TrendType> types) const;

  CachedStatistics _statistics;
  TrendServices _services;  // the trends read their statistics from `_statistics`
  TrendProviders _providers;
  std::optional<TrendProviderComposite> _composite;
  TrendEventObserver _observer;
};

}  // namespace trends
