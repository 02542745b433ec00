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
  AddCacheToStatistics();
  for (const auto addTrends : {AddWinTrends, AddResultTrends, AddStreakTrends})
    addTrends(_providers, _services);
  const TrendProviderComposite::ProvidersByGameType providersByGameType{
      {base::GameType::Default, FindProviders(DefaultOrder)},
      {base::GameType::DailyChallenge, FindProviders(DailyChallengeOrder)}};
  _composite.emplace(_services.SavedValues, providersByGameType);
  for (const auto& provider : _providers) _observer.AddListener(*provider);
  _observer.AddListener(*_composite);
}

void Trends::AddCacheToStatistics() {
  _services.Statistics =
      [this, readStatistics = _services.Statistics](const statistics::StatisticsParameters& parameters) {
        if (parameters.Range != statistics::DateRange{}) return readStatistics(parameters);
        if (!_allTimeStatistics || _allTimeStatistics->first != parameters)
          _allTimeStatistics.emplace(parameters, readStatistics(parameters));
        return _allTimeStatistics->second;
      };
}

std::vector<ITrendsProvider*> Trends::FindProviders(std::span<const TrendType> types) const {
  std::vector<ITrendsProvider*> providers;
  for (const TrendType type : types)
    providers.push_back(std::ranges::find(_providers, type, &TrendProviderBase::TrendType)->get());
  return providers;
}

void Trends::OnEvent(const game::TrendRawData& event) {
  if (event.DataType == game::TrendDataType::Win || event.DataType == game::TrendDataType::StartGame)
    _allTimeStatistics.reset();
  engine::RunSafely("Trends.OnEvent", [&] { _observer.OnEvent(event); });
}

std::optional<game::CurrentTrend> Trends::TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                             base::LevelDifficulty difficulty) {
  std::optional<game::CurrentTrend> trend;
  engine::RunSafely("Trends.TryGetCurrentTrend", [&] {
    trend = _composite->TryGetCurrentTrend({type, mode, difficulty});
  });
  _allTimeStatistics.reset();
  return trend;
}

void Trends::SetLastSelectedTrend(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                                  const game::CurrentTrend& trend) {
  _composite->SetLastSelectedTrend({type, mode, difficulty}, FindTrendType(trend.AnalyticsId));
}

}  // namespace trends
