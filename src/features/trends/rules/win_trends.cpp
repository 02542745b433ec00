/*
 * Provides the win screen lines that are about wins and win rates. Each provider answers a query
 * with a model, or with nothing if it has no good news for this kind of game. Three of them work
 * out the answer from the statistics at that moment. The other two keep values of their own in the
 * saved data and update them in OnWin, which therefore has to run before the query. AddWinTrends
 * is the way in for all five.
 */
#include <algorithm>

#include "features/trends/rules/trend_providers.h"

namespace trends {

namespace {
// Compares the current win rate with a saved one. The saved rate moves only when an improvement is
// reported, so small gains add up until they're large enough: after 0.60 was saved, 0.63 shows
// nothing, while 0.66 is shown and becomes the next rate to beat.
class WinRateImproveTrendProvider final : public TrendProviderOf<TrendType::WinRateImprove> {
  using TrendProviderOf::TrendProviderOf;

  // The counters have to go together with the rates. If a counter stayed above 50, the missing
  // rate would be read as 0, and the next win could pass for an improvement.
  void ClearData() override {
    DeleteAllDataKeys();
    DeleteAllDataKeys(TrendsDataKeys::GamesCountPostfix);
  }
  static constexpr int MinGamesCount = 50;
  static constexpr float MinWinRateDelta = 0.05f;

  float GetWinRate(const GameKind& kind) const { return Services().GetStatistics(kind).WinRate.value_or(0); }

  void OnStartGame() override { _hasImproved = false; }
  // Stores the win rate after 50 levels. Later, replaces it when the new rate is at least five percentage
  // points higher.
  void OnWin(const GameKind& kind, bool isWin) override {
    const std::string baseKey = GetDataKey(kind);
    // Lost levels are counted as well, because this comes before any check of isWin.
    const int games = Services().IncreaseCount(GetDataKey(kind, TrendsDataKeys::GamesCountPostfix));
    // Uses the rate saved by an earlier level, so it must be worked out before the line below
    // overwrites that rate. The comparison starts with game 51, as game 50 only saves the first
    // rate.
    _hasImproved = games > MinGamesCount && isWin &&
                   GetWinRate(kind) - SavedValues().GetValue(baseKey, 0.0f) >= MinWinRateDelta;
    if (games == MinGamesCount || _hasImproved) SavedValues().SetValue(baseKey, GetWinRate(kind));
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    if (!_hasImproved) return {};
    const std::string percent = Services().FormatPercent(std::clamp(GetWinRate(kind) * 100, 0.0f, 100.0f));
    return MakeModel(percent, percent);
  }

  bool _hasImproved = false;
};

// Shows by how many percentage points this week's win rate exceeds the overall one. With 0.75 this
// week and 0.50 overall, the difference is 25 points.
class WeeklyWinRateTrendProvider final : public TrendProviderOf<TrendType::WeeklyWinRate> {
  using TrendProviderOf::TrendProviderOf;

  static constexpr int MinGamesCount = 15;

  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const base::DateTime monday = base::GetThisWeekMondayDate(Services().Dates.Now()).Date();
    const statistics::StatisticsData week = Services().GetStatistics(kind, {monday, monday.AddDays(7)});
    // Few games would make the weekly rate jump, so at least 15 started levels are required.
    if (week.GamesStarted < MinGamesCount) return {};
    const float difference = week.WinRate.value_or(0) - Services().GetStatistics(kind).WinRate.value_or(0);
    // If all games were played this week, both rates are equal and nothing is shown.
    if (difference <= 0) return {};
    const std::string points = Services().FormatPercent(difference * 100);
    return MakeModel(points, points);
  }
};

class WinGamesStageTrendProvider final : public TrendProviderOf<TrendType::WinGamesStage> {
  using TrendProviderOf::TrendProviderOf;

  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const int wins = Services().GetWins(kind);
    if (!Services().Config.WinGamesTrendConfig.IsConfiguratedValue(wins)) return {};
    return MakeModel(wins, wins, Services().GetDifficultyName(kind));
  }
};

// Shows the number of wins if no other trend has anything to show.
class WinGamesCountTrendProvider final : public TrendProviderOf<TrendType::WinGamesCount> {
  using TrendProviderOf::TrendProviderOf;

  bool RepeatableTrend() const override { return true; }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const int wins = Services().GetWins(kind);
    if (wins == 0) return {};
    return MakeModel(wins, wins, Services().GetDifficultyName(kind));
  }
};

// Compares today's wins with yesterday's. The stored dates are days with at least one win, since
// only a win calls StartNewDay. The "yesterday" keys can thus hold an earlier day than the
// calendar's yesterday.
class WinGamesTodayTrendProvider final : public TrendProviderOf<TrendType::WinGamesToday> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override {
    for (const auto key :
         {Keys::TodayDateKey, Keys::TodayWinsKey, Keys::YesterdayDateKey, Keys::YesterdayWinsKey})
      SavedValues().Delete(key);
  }
  using Keys = TrendsDataKeys;
  static constexpr int MinWins = 2;

  base::DateTime GetStoredDate(std::string_view key) const {
    return SavedValues().GetValue<StoredDay>(key).Date;
  }

  void StartNewDay() const {
    const base::DateTime today = Services().Dates.Today().Date();
    const base::DateTime lastPlayed = GetStoredDate(Keys::TodayDateKey);
    if (today == lastPlayed) return;
    const base::DateTime yesterday = Services().Dates.Yesterday().Date();
    // Has to be read before the new dates are written, because its key is overwritten two lines
    // below.
    const base::DateTime previousLastPlayed = GetStoredDate(Keys::YesterdayDateKey);
    SavedValues().SetValue(Keys::TodayDateKey, today);
    SavedValues().SetValue(Keys::YesterdayDateKey, lastPlayed);
    if (previousLastPlayed == yesterday || lastPlayed > yesterday) return;  // the device's clock was set back
    // Today's counter is copied before it's set to zero. If the last win was yesterday and the
    // counter is 4, yesterday gets 4 and today starts at 0. After a gap of several days, yesterday
    // gets 0.
    SavedValues().SetValue(Keys::YesterdayWinsKey,
                           lastPlayed == yesterday ? SavedValues().GetValue(Keys::TodayWinsKey, 0) : 0);
    SavedValues().SetValue(Keys::TodayWinsKey, 0);
  }

  void OnWin(const GameKind&, bool isWin) override {
    if (!isWin) return;
    // The day must change before the count goes up; otherwise the first win of a day would be
    // added to the previous day.
    StartNewDay();
    Services().IncreaseCount(Keys::TodayWinsKey);
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    const bool playedYesterday = GetStoredDate(Keys::YesterdayDateKey) == Services().Dates.Yesterday().Date();
    const int wins = SavedValues().GetCount(Keys::TodayWinsKey);
    // With 3 wins yesterday and 5 today, the difference is 2. Without a win yesterday, all of
    // today's wins count as the difference.
    const int difference = wins - (playedYesterday ? SavedValues().GetCount(Keys::YesterdayWinsKey) : 0);
    if (wins < MinWins || difference <= 0) return {};
    return MakeModel(difference, wins, difference);
  }
};
}  // namespace

// The classes above are local to this file, so a new provider has no effect until it's added to
// this list.
void AddWinTrends(TrendProviders& providers, const TrendServices& services) {
  AddProviders<WinRateImproveTrendProvider, WeeklyWinRateTrendProvider, WinGamesStageTrendProvider,
               WinGamesCountTrendProvider, WinGamesTodayTrendProvider>(providers, services);
}

}  // namespace trends
