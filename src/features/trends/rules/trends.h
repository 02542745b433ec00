// Manages all trends (the progress lines on the win screen).
#pragma once

#include "features/trends/rules/trend_provider_composite.h"
#include "features/trends/rules/trend_providers.h"

namespace trends {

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
  explicit Trends(const TrendServices& services);
  Trends(const Trends&) = delete;

  void OnEvent(const game::TrendRawData& event) override;
  std::optional<game::CurrentTrend> TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                       base::LevelDifficulty difficulty) override;
  void SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                            const game::CurrentTrend& trend) override;

  TrendProviderComposite& Composite() { return _composite; }

 private:
  const TrendServices _services;
  const TrendProviders _providers;
  TrendProviderComposite _composite;
  TrendEventObserver _observer;
};

}  // namespace trends
