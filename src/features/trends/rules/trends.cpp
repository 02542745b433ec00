#include "features/trends/rules/trends.h"

#include <algorithm>

#include "engine/engine.h"

namespace trends {

namespace {
// The first trend with something to show is chosen, so the rare ones come first.
constexpr auto DefaultOrder = [] {
  using enum TrendType;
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
  return std::array{TimeRecord,    WinGamesStage, DaysStreak,  WinRateImprove,           WinStreakRecord,
                    WinGamesToday, WeeklyWinRate, AverageTime, WinStreakWithoutMistakes, MistakelessGames,
                    WinStreak,     WinGamesCount};
}();
}  // namespace

CachedStatistics::Result CachedStatistics::Get(const statistics::StatisticsParameters& parameters) {
  const bool isAllTime = parameters.Range == statistics::DateRange{};
  if (!isAllTime) return _read(parameters);
  if (!_allTimeStatistics || _allTimeStatistics->first != parameters)
    _allTimeStatistics.emplace(parameters, _read(parameters));
  return _allTimeStatistics->second;
}

void TrendEventObserver::AddListener(ITrendEventListener& listener) {
  if (std::ranges::count(_listeners, &listener) == 0) _listeners.push_back(&listener);
}

void TrendEventObserver::OnEvent(const game::TrendRawData& event) {
  for (ITrendEventListener* listener : _listeners) listener->OnEvent(event);
}

Trends::Trends(TrendServices services) : _statistics(services.Statistics), _services(std::move(services)) {
  _services.Statistics = std::bind_front(&CachedStatistics::Get, &_statistics);
  for (const auto addTrends : {AddWinTrends, AddResultTrends, AddStreakTrends})
    addTrends(_providers, _services);
  const TrendProviderComposite::ProvidersByGameType providersByGameType{
      {base::GameType::Default, FindProviders(DefaultOrder)},
      {base::GameType::DailyChallenge, FindProviders(DailyChallengeOrder)}};
  _composite.emplace(_services.SavedValues, providersByGameType);
  for (const auto& provider : _providers) _observer.AddListener(*provider);
  _observer.AddListener(*_composite);
}

std::vector<ITrendsProvider*> Trends::FindProviders(std::span<const TrendType> types) const {
  std::vector<ITrendsProvider*> providers;
  for (const TrendType type : types)
    providers.push_back(std::ranges::find(_providers, type, &TrendProviderBase::TrendType)->get());
  return providers;
}

void Trends::OnEvent(const game::TrendRawData& event) {
  if (event.DataType == game::TrendDataType::Win || event.DataType == game::TrendDataType::StartGame)
    _statistics.Clear();
  engine::RunSafely("Trends.OnEvent", [&] { _observer.OnEvent(event); });
}

std::optional<game::CurrentTrend> Trends::TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                             base::LevelDifficulty difficulty) {
  std::optional<game::CurrentTrend> trend;
  engine::RunSafely("Trends.TryGetCurrentTrend", [&] {
    trend = _composite->TryGetCurrentTrend({type, mode, difficulty});
  });
  _statistics.Clear();
  return trend;
}

void Trends::SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                                  const game::CurrentTrend& trend) {
  _composite->SetLastSelectedTrend({type, mode, difficulty}, FindTrendType(trend.AnalyticsId));
}

}  // namespace trends
