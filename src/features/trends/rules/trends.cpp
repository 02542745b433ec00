/*
 * Creates all trend providers, sends them the game's events and returns the trend for a finished
 * level. An event first reaches the providers, which update their saved values, and then the
 * composite, which forgets its choice when a level starts. When a trend is requested, the
 * composite goes through the order for the game type; the caller then reports what was shown with
 * SetLastSelectedTrend(). The cached statistics are cleared around these steps so that old numbers
 * aren't used.
 */
#include "features/trends/rules/trends.h"

#include <algorithm>

#include "engine/engine.h"

namespace trends {

namespace {
// The first trend with something to show is chosen, so the rare ones come first.
constexpr auto DefaultOrder = [] {
  using enum TrendType;
  // DaysStreak is missing because it only counts daily challenges.
  return std::array{TimeRecord,
                    ScoreRecord,
                    WinGamesStage,
                    WinRateImprove,
                    UsersBeaten,
                    WinStreakRecord,
                    WeeklyWinRate,
                    WinGamesToday,
                    AverageTime,
                    AverageScore,
                    WinStreakWithoutMistakes,
                    MistakelessGames,
                    WinStreak,
                    WinGamesCount};
}();
constexpr auto DailyChallengeOrder = [] {
  using enum TrendType;
  // Has DaysStreak, but no score trends and no UsersBeaten.
  return std::array{TimeRecord,    WinGamesStage, DaysStreak,  WinRateImprove,           WinStreakRecord,
                    WinGamesToday, WeeklyWinRate, AverageTime, WinStreakWithoutMistakes, MistakelessGames,
                    WinStreak,     WinGamesCount};
}();

// The order of creation is the order in which providers receive events. It doesn't affect which
// trend is preferred.
TrendProviders CreateProviders(const TrendServices& services) {
  TrendProviders providers;
  AddWinTrends(providers, services);
  AddResultTrends(providers, services);
  AddStreakTrends(providers, services);
  return providers;
}

std::vector<ITrendsProvider*> FindProviders(const TrendProviders& providers,
                                            std::span<const TrendType> types) {
  std::vector<ITrendsProvider*> found;
  // Each type in the orders must have been created by CreateProviders(), since the search result
  // is used directly. The pointers don't own the providers; `providers` must keep them alive.
  for (const TrendType type : types)
    found.push_back(std::ranges::find(providers, type, &TrendProviderBase::TrendType)->get());
  return found;
}
}  // namespace

void TrendEventObserver::AddListener(ITrendEventListener& listener) {
  // A listener that was added twice would get each event twice and, for example, count one win as
  // two.
  if (std::ranges::count(_listeners, &listener) == 0) _listeners.push_back(&listener);
}

void TrendEventObserver::OnEvent(const game::TrendRawData& event) {
  for (ITrendEventListener* listener : _listeners) listener->OnEvent(event);
}

// Members are initialized in the order of their declaration, so `_providers` must be declared
// before `_composite`, which takes pointers from it.
Trends::Trends(const TrendServices& services)
    : _services(services),
      _providers(CreateProviders(_services)),
      _composite(_services.SavedValues,
                 {{base::GameType::Default, FindProviders(_providers, DefaultOrder)},
                  {base::GameType::DailyChallenge, FindProviders(_providers, DailyChallengeOrder)}}) {
  for (const auto& provider : _providers) _observer.AddListener(*provider);
  _observer.AddListener(_composite);
}

void Trends::OnEvent(const game::TrendRawData& event) {
  // Clearing comes before the event is passed on, so that providers handling a win read statistics
  // anew instead of getting those from before it.
  if (event.DataType == game::TrendDataType::Win || event.DataType == game::TrendDataType::StartGame)
    _services.Statistics.Clear();
  engine::RunSafely("Trends.OnEvent", [&] { _observer.OnEvent(event); });
}

std::optional<game::CurrentTrend> Trends::TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                             base::LevelDifficulty difficulty) {
  // Declared outside the lambda, so it is still empty if the search ends early.
  std::optional<game::CurrentTrend> trend;
  engine::RunSafely("Trends.TryGetCurrentTrend", [&] {
    trend = _composite.TryGetCurrentTrend({type, mode, difficulty});
  });
  _services.Statistics.Clear();
  return trend;
}

void Trends::SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                                  const game::CurrentTrend& trend) {
  // An unknown id is saved as None, so that no type is skipped next time.
  _composite.SetLastSelectedTrend({type, mode, difficulty}, FindTrendType(trend.AnalyticsId));
}

}  // namespace trends
