/*
 * Turns a page and a period into the data that a statistics page shows, and deletes a page's
 * results. Read is the entry point: it converts the period into two date ranges, queries the
 * provider that belongs to the page for both, and stops there for a daily challenge. For other
 * pages it then adds wins of the puzzle of the day, best scores and the percentage of beaten
 * players. The optional services are null-checked before these additions, so a feature that is
 * turned off just leaves its fields at their defaults.
 */
#include "features/statistics/rules/statistics_pages.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"

namespace statistics {

using base::DateTime;
using base::GameType;
using base::LevelDifficulty;
using base::StatisticsPeriod;

// Both ranges follow from the first day of the current period. If today is 15 May, ThisMonth goes
// back 14 days to 1 May, so `Current` starts on 1 May without an end and `Previous` runs from 1
// April to 1 May.
PeriodRanges GetDates(StatisticsPeriod period, DateTime today) {
  const auto makeRanges = [](DateTime start, DateTime previousStart) {
    // The two ranges share `start` as their boundary. SudokuOfTheDayStatisticsProvider::GetValue
    // excludes the end of a range, so a win on that day counts for `Current` and not for both.
    return PeriodRanges{.Current = {start, {}}, .Previous = {previousStart, start}};
  };
  const DateTime monday = base::GetThisWeekMondayDate(today).Date();
  const DateTime firstOfMonth = today.AddDays(1 - today.Day());
  const DateTime newYear = today.AddDays(1 - today.DayOfYear());
  switch (period) {
    case StatisticsPeriod::Today:
      return makeRanges(today, today.AddDays(-1));
    case StatisticsPeriod::ThisWeek:
      return makeRanges(monday, monday.AddDays(-7));
    case StatisticsPeriod::ThisMonth:
      return makeRanges(firstOfMonth, firstOfMonth.AddMonths(-1));
    case StatisticsPeriod::ThisYear:
      return makeRanges(newYear, newYear.AddMonths(-12));
    case StatisticsPeriod::AllTime:
      return {};
  }
  throw std::out_of_range("period");
}

StatisticsPages::StatisticsPages(Services services, base::GameMode mode,
                                 const std::set<LevelDifficulty>& difficulties)
    : _services(services), _mode(mode) {
  using enum LevelDifficulty;
  // This list determines the order of the pages, whatever the order of the set. A difficulty that
  // isn't listed here gets no page.
  for (const LevelDifficulty difficulty : {Fast, Easy, Medium, Hard, Expert, Evil, Extreme, Legend, Giant})
    if (difficulties.contains(difficulty)) _pages.push_back({GameType::Default, difficulty});
  if (services.DailyChallenge) _pages.push_back({GameType::DailyChallenge, Undefined});
}

// Ignores `difficulty` for a daily challenge. For other game types, an empty `difficulty` equals
// no page's difficulty, so the result is 0. An empty list also gives 0, so the result doesn't
// prove that there is a page.
int StatisticsPages::IndexOf(GameType gameType, std::optional<LevelDifficulty> difficulty) const {
  const auto found = std::ranges::find_if(_pages, [&](const StatisticsPage& page) {
    return gameType == GameType::DailyChallenge ? page.IsDailyChallenge()
                                                : !page.IsDailyChallenge() && page.Difficulty == difficulty;
  });
  return found == _pages.end() ? 0 : static_cast<int>(found - _pages.begin());
}

DatabaseStatisticsProvider& StatisticsPages::GetStatisticsProvider(const StatisticsPage& page) const {
  // The constructor adds this page only if the pointer isn't null, so pages taken from All() can
  // be dereferenced here.
  if (page.IsDailyChallenge()) return *_services.DailyChallenge;
  return _services.Ordinary;
}

bool StatisticsPages::IsPuzzleOfTheDayAvailable() const {
  return _services.SudokuOfTheDay && _services.SudokuOfTheDay->IsAvailable();
}

static bool HasWin(const StatisticsContentCellData& data) {
  return std::ranges::any_of(std::array{data.Current, data.Previous}, [](const auto& results) {
    return results && (results->GamesWon > 0 || results->SudokuOfTheDayWon > 0);
  });
}

StatisticsContentCellData StatisticsPages::Read(const StatisticsPage& page, StatisticsPeriod period) const {
  StatisticsContentCellData data = ReadPeriod(page, period);
  // The second query covers all time and runs only if neither the chosen period nor the one before
  // it contains a win.
  data.HasNeverWon = !HasWin(data) && !HasWin(ReadPeriod(page, StatisticsPeriod::AllTime));
  return data;
}

StatisticsContentCellData StatisticsPages::ReadPeriod(const StatisticsPage& page,
                                                      StatisticsPeriod period) const {
  const PeriodRanges ranges = GetDates(period, base::Runtime::Current().clock->Now().Date());
  const DatabaseStatisticsProvider& provider = GetStatisticsProvider(page);
  StatisticsContentCellData data{.IsDc = page.IsDailyChallenge()};
  data.Current = provider.GetData(_mode, page.Difficulty, ranges.Current);
  // For "All time" both ranges are unlimited and therefore equal, so one query is enough.
  data.Previous = ranges.Previous == ranges.Current
                      ? data.Current
                      : provider.GetData(_mode, page.Difficulty, ranges.Previous);
  if (page.IsDailyChallenge()) return data;
  // The empty range looks at all results, because a reset isn't limited to the chosen period. The
  // button can thus be enabled on a page that has no results for today.
  data.CanReset = provider.IsCommonStatisticsExists(_mode, page.Difficulty, {});
  data.IsSOTDAvailable = IsPuzzleOfTheDayAvailable();
  // This must come before AddComparisons, which skips the best scores if `Current` is empty. Wins
  // of the puzzle of the day can create `Current`.
  if (data.IsSOTDAvailable) AddPuzzlesOfTheDay(page.Difficulty, period, data);
  AddComparisons(page.Difficulty, data);
  return data;
}

// Adds the player's best scores and the percentage of players with worse results.
void StatisticsPages::AddComparisons(LevelDifficulty difficulty, StatisticsContentCellData& data) const {
  data.AreBestScoresAvailable = _services.BestScores && _services.BestScores->Available();
  if (!data.Current) return;
  if (_services.BestScores) _services.BestScores->AddBestScores(difficulty, *data.Current);
  data.UsersBeaten = CountUsersBeaten(*data.Current);
}

void StatisticsPages::AddPuzzlesOfTheDay(LevelDifficulty difficulty, StatisticsPeriod period,
                                         StatisticsContentCellData& data) const {
  // Uses the UTC date, unlike ReadPeriod, because these wins are stored by UTC day. Near midnight
  // the two dates can differ.
  const PeriodRanges utcRanges = GetDates(period, base::Runtime::Current().clock->UtcNow().Date());
  const int current = _services.SudokuOfTheDay->GetValue(difficulty, utcRanges.Current);
  const int previous = _services.SudokuOfTheDay->GetValue(difficulty, utcRanges.Previous);
  // Without any win, missing results stay missing instead of turning into zeros. With a win in
  // just one period, both are created, so that 0 can be compared with 3, for example.
  if (current <= 0 && previous <= 0) return;
  if (!data.Current) data.Current.emplace();
  if (!data.Previous) data.Previous.emplace();
  data.Current->SudokuOfTheDayWon = current;
  data.Previous->SudokuOfTheDayWon = previous;
  data.CanReset = true;
}

std::optional<int> StatisticsPages::CountUsersBeaten(const StatisticsData& data) const {
  if (!_services.Percentiles || !data.AverageTime) return std::nullopt;
  const auto seconds = static_cast<float>(base::RoundToSeconds(*data.AverageTime));
  // A percentile of 30 gives 70, which is shown. 79 gives 21, the lowest value that is shown, and
  // 80 gives 20, which is dropped.
  const int beatenPercent = 100 - _services.Percentiles->GetPercentile(data.LevelDifficulty, seconds);
  return beatenPercent >= MinValueToShow ? std::optional(beatenPercent) : std::nullopt;
}

void StatisticsPages::Reset(const StatisticsPage& page) {
  GetStatisticsProvider(page).ClearStatistics(_mode, page.Difficulty);
  if (IsPuzzleOfTheDayAvailable()) _services.SudokuOfTheDay->ClearStatistics(_mode, page.Difficulty);
  if (_services.BestScores) _services.BestScores->ResetScore(page.Difficulty);
}

}  // namespace statistics
