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

Trends::Trends(TrendServices services) : _services(std::move(services)) {
  CacheStatistics();
  for (const auto add : {AddWinTrends, AddResultTrends, AddStreakTrends}) add(_providers, _services);
  _composite.emplace(
      _services.Store,
      TrendProviderComposite::Lists{{base::GameType::Default, ProvidersOf(DefaultOrder)},
                                    {base::GameType::DailyChallenge, ProvidersOf(DailyChallengeOrder)}});
  for (const auto& provider : _providers) _observer.AddListener(*provider);
  _observer.AddListener(*_composite);
}

void Trends::CacheStatistics() {
  _services.Statistics = [this, read = _services.Statistics](const statistics::StatisticsParameters& asked) {
    if (asked.Range != statistics::DateRange{}) return read(asked);
    if (!_allTime || _allTime->first != asked) _allTime.emplace(asked, read(asked));
    return _allTime->second;
  };
}

std::vector<ITrendsProvider*> Trends::ProvidersOf(std::span<const TrendType> types) const {
  std::vector<ITrendsProvider*> list;
  for (const TrendType type : types)
    list.push_back(std::ranges::find(_providers, type, &TrendProviderBase::TrendType)->get());
  return list;
}

void Trends::OnEvent(const game::TrendRawData& event) {
  if (event.DataType == game::TrendDataType::Win || event.DataType == game::TrendDataType::StartGame)
    _allTime.reset();
  engine::RunSafely("Trends.OnEvent", [&] { _observer.OnEvent(event); });
}

std::optional<game::CurrentTrend> Trends::TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                             base::LevelDifficulty difficulty) {
  std::optional<game::CurrentTrend> trend;
  engine::RunSafely("Trends.TryGetCurrentTrend", [&] {
    trend = _composite->TryGetCurrentTrend({type, mode, difficulty});
  });
  _allTime.reset();
  return trend;
}

void Trends::SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                                  const game::CurrentTrend& trend) {
  _composite->SetLastSelectedTrend({type, mode, difficulty}, FindTrendType(trend.AnalyticsId));
}

}  // namespace trends
