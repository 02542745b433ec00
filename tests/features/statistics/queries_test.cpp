// Tests the database queries of the statistics, in a time zone that is five and a half hours ahead of UTC.
#include <gmock/gmock.h>

#include "base/runtime.h"
#include "features/statistics/rules/panel_value.h"
#include "features/statistics/rules/statistics_pages.h"
#include "features/statistics/screens/info_panels.h"
#include "tests/core/temporary_folder.h"
#include "tests/features/statistics/played_games.h"

namespace statistics {
namespace {

using base::DateTime;
using base::GameType;
using base::StatisticsPeriod;
using test::FinishedLevel;
using enum base::LevelDifficulty;
constexpr auto Classic = base::GameMode::Classic;

DateTime March(int day, int hour = 0, int minute = 0, int second = 0) {
  return {2026, 3, day, hour, minute, second};
}

// Gives each test its own clock, folder and database. The order of the members matters: the
// database needs the path of the folder, and both providers hold on to the database. Destruction
// runs backwards, so the folder outlives the database file in it.
class StatisticsQueries : public testing::Test {
 protected:
  void AddLevels(const std::vector<FinishedLevel>& games) { test::AddFinishedLevels(_database, games); }
  void Execute(const std::string& sql) {
    _database.DoCommand([&](core::DbCommand& command) { command.Execute(sql); });
  }
  std::int64_t CountRows(const std::string& table) {
    return _database.DoCommand([&](core::DbCommand& command) {
      return command.Select("SELECT COUNT(*) AS n FROM " + table)[0].Integer("n");
    });
  }
  // The time is five seconds after the start of 1970, far before the other dates here. Tests that
  // count this row therefore use ranges without a start.
  void AddSavedDailyChallenge() {
    Execute("INSERT INTO dc_saved_progress (date, config, time_unix) VALUES ('', '', 5)");
  }
  bool HasStatistics(base::LevelDifficulty difficulty) const {
    return _ordinaryStatistics.IsCommonStatisticsExists(Classic, difficulty, {});
  }
  // The id 7 links the two rows. It is fixed, so a test calls this at most once. The tests find
  // mode 0 and difficulty 0 under Classic and Easy.
  void AddSavedLevel(DateTime saved) {
    Execute("INSERT INTO excluded_levels (id, level_id, mode, difficulty) VALUES (7, 1, 0, 0)");
    Execute(base::Format(
        "INSERT INTO saved_progress (excluded_id, data, level, time_unix) VALUES (7, '', '', {0})",
        base::ToUnixTimestamp(saved)));
  }
  static FinishedLevel MakeHardDailyLevel(DateTime when, bool isWon = true) {
    return {.finishTime = when, .isWon = isWon, .difficulty = Hard, .type = GameType::DailyChallenge};
  }

  // The statistics of daily challenges don't depend on the difficulty.
  static constexpr auto IgnoredDifficulty = Easy;

  // Local time is Tuesday, 10 March, 01:30. In UTC, it is still Monday.
  base::Runtime _runtime{
      std::make_unique<base::SimulatedClock>(March(9, 20), base::TimeSpan::FromHours(5.5))};
  core::TemporaryFolder _folder;
  core::DbProvider _database{_folder.path / "db.sqlite"};
  DefaultStatisticsProvider _ordinaryStatistics{_database};
  DcStatisticsProvider _dailyStatistics{_database};
};

// Surrounds five matching levels with others that each miss the filter in one respect: the day,
// the difficulty, the type or the mode.
TEST_F(StatisticsQueries, FilterByTypeModeDifficultyAndPeriod) {
  // A win without a known duration still counts as a win and for the scores, but must not become
  // the best time or lower the average.
  constexpr float UnknownDuration = 0;
  // This level ends one second before the range, and the one on 10 March exactly at its end, which
  // is exclusive. Their 10 seconds and score of 999 would spoil the best values if either slipped
  // in.
  AddLevels({{.finishTime = March(8, 23, 59, 59), .seconds = 10, .score = 999},
             {.finishTime = March(9), .seconds = 75.5f, .score = 2},
             {.finishTime = March(9, 12), .isWon = false},
             {.finishTime = March(9, 23, 59, 59), .seconds = 80.5f, .score = 3, .mistakes = 2},
             {.finishTime = March(9, 13), .seconds = UnknownDuration, .score = 1, .mistakes = 1},
             {.finishTime = March(10), .seconds = 10, .score = 999},
             {.finishTime = March(9, 5), .difficulty = Hard},
             {.finishTime = March(9, 5), .isWon = false, .type = GameType::LiveOps},
             {.finishTime = March(9, 5), .mode = base::GameMode::Killer}});
  AddSavedLevel(March(9, 7));
  const StatisticsData ninthOfMarch =
      _ordinaryStatistics.GetData(Classic, Easy, {March(9), March(10)}).value();
  // Three wins, one loss and the saved level make five. The win rate is therefore 3 / 5, with the
  // saved level in the divisor.
  EXPECT_EQ(ninthOfMarch.GamesStarted, 5);
  EXPECT_EQ(ninthOfMarch.GamesWon, 3);
  EXPECT_EQ(ninthOfMarch.WinRate, 0.6f);
  EXPECT_EQ(ninthOfMarch.WinsWithNoMistakes, 1);
  EXPECT_EQ(ninthOfMarch.BestScore, 3);
  // The scores 2, 3 and 1 add up to 6, divided by three wins.
  EXPECT_EQ(ninthOfMarch.AverageScore, 2);
  EXPECT_EQ(ninthOfMarch.BestTime, 75.5f);
  // Only two durations are known: (75.5 + 80.5) / 2 = 78. Dividing by all three wins would give
  // 52.
  EXPECT_EQ(ninthOfMarch.AverageTime, 78);
  // The levels of 8 and 10 March join the five. The hard, live-ops and killer levels stay out even
  // without a period.
  EXPECT_EQ(_ordinaryStatistics.GetData(Classic, Easy, {})->GamesStarted, 7);
  // A period without any level gives no data at all, rather than data full of zeros.
  EXPECT_FALSE(_ordinaryStatistics.GetData(Classic, Easy, {March(11), {}}));
  EXPECT_FALSE(HasStatistics(Medium));
}

// A saved level is enough for data to exist. Counts, streaks and the win rate are then 0, while
// best and average values are empty, because there is no win to take them from.
TEST_F(StatisticsQueries, FindNoBestValuesForASavedLevelAlone) {
  AddSavedLevel(March(9));
  const StatisticsData data = _ordinaryStatistics.GetData(Classic, Easy, {}).value();
  EXPECT_EQ(data.GamesStarted, 1);
  EXPECT_EQ(data.WinRate, 0);
  EXPECT_EQ(data.BestWinStreak, 0);
  EXPECT_EQ(data.CurrentWinStreak, 0);
  EXPECT_EQ(data.WinsWithNoMistakes, 0);
  EXPECT_FALSE(data.BestScore);
  EXPECT_FALSE(data.AverageScore);
  EXPECT_FALSE(data.BestTime);
  EXPECT_FALSE(data.AverageTime);
  EXPECT_TRUE(HasStatistics(Easy));
}

// The levels of a case share one finish time, so their insertion order decides. The extra loss of
// 1 March is stored last: if insertion alone counted, it would end the current streak, and "www"
// would give 0 instead of 3.
TEST_F(StatisticsQueries, SortStreaksByTimeAndThenByInsertion) {
  struct Case {
    std::string winsAndLosses;  // "w" or "l" for each level, the oldest first
    int currentStreak, bestStreak;
  };
  for (const auto& [winsAndLosses, currentStreak, bestStreak] :
       {Case{"lwwwlww", 2, 3}, {"www", 3, 3}, {"wwl", 0, 2}, {"l", 0, 0}}) {
    // Removes the levels of the previous case, which would otherwise lengthen the streaks of this
    // one.
    _ordinaryStatistics.ClearStatistics(Classic, Easy);
    for (const char result : winsAndLosses) AddLevels({{.finishTime = March(9), .isWon = result == 'w'}});
    AddLevels({{.finishTime = March(1), .isWon = false}});  // stored last, but played first
    const StatisticsData data = _ordinaryStatistics.GetData(Classic, Easy, {}).value();
    EXPECT_EQ(data.CurrentWinStreak, currentStreak) << winsAndLosses;
    EXPECT_EQ(data.BestWinStreak, bestStreak) << winsAndLosses;
  }
}

// A gap ends the streak, so wins on days 7, 9 and 10 give 2. Wins on 7 and 8 give 0, because the
// last one is two days old. Two wins on the same day count as one day. A streak up to yesterday
// still stands, since today isn't over.
TEST_F(StatisticsQueries, DayStreaksEndTodayOrYesterday) {
  // At 01:00 local time it is 19:30 of the previous day in UTC, so the two calendars disagree
  // about the date of these wins.
  constexpr int Yesterday = 9, Today = 10, Hour = 1;
  struct Case {
    std::vector<int> daysWithWins;
    int expectedStreak;
  };
  const bool isWon = true;
  for (const auto& [daysWithWins, expectedStreak] :
       {Case{{7, Yesterday, Today}, 2}, Case{{7, 8}, 0}, Case{{8, Yesterday, Yesterday}, 2},
        Case{{8, Yesterday, Today, Today}, 3}}) {
    _dailyStatistics.ClearStatistics(Classic, Undefined);
    for (const int day : daysWithWins) AddLevels({MakeHardDailyLevel(March(day, Hour))});
    // The loss guarantees that the queried period has data, even in cases without a win today. It
    // neither extends nor breaks the streak.
    AddLevels({MakeHardDailyLevel(March(Today, Hour), !isWon)});
    // The period starts today, yet the streak reaches back before it: the range doesn't cut off
    // the days that are counted.
    EXPECT_EQ(_dailyStatistics.GetData(Classic, IgnoredDifficulty, {March(Today), {}})->DaysStreak,
              expectedStreak);
  }
}

// One easy and one hard win are stored, so a single remaining row in each table shows that just
// the easy one was deleted.
TEST_F(StatisticsQueries, ResetKeepsOtherDifficultiesAndSavedLevels) {
  AddLevels({{.finishTime = March(9)}, {.finishTime = March(9), .difficulty = Hard}});
  AddSavedLevel(March(9));
  _ordinaryStatistics.ClearStatistics(Classic, Easy);
  EXPECT_EQ(CountRows("completed_levels"), 1) << "the hard level";
  EXPECT_EQ(CountRows("statistics"), 1) << "the hard level";
  EXPECT_EQ(_ordinaryStatistics.GetData(Classic, Easy, {})->GamesStarted, 1) << "the saved level";
}

TEST_F(StatisticsQueries, ResetOfDailyChallengesKeepsCupsAndSavedChallenges) {
  base::Signal<DateTime> monthCompleted;
  // The provider counts a cup when the signal fires, so it has to be initialized before the first
  // Invoke.
  _dailyStatistics.Initialize(monthCompleted);
  monthCompleted.Invoke(March(1));
  AddLevels({{.finishTime = March(9)}, MakeHardDailyLevel(March(9))});
  AddSavedDailyChallenge();
  // The stored challenge is hard and the argument is Easy, but the challenge is deleted all the
  // same, because the difficulty is ignored here.
  _dailyStatistics.ClearStatistics(Classic, IgnoredDifficulty);
  EXPECT_EQ(CountRows("completed_levels"), 1) << "the ordinary level";
  EXPECT_EQ(CountRows("dc_completed_levels"), 0);
  EXPECT_EQ(CountRows("dc_statistics"), 0);
  const StatisticsData data = _dailyStatistics.GetData(Classic, IgnoredDifficulty, {}).value();
  EXPECT_EQ(data.GamesStarted, 1) << "the saved challenge";
  EXPECT_EQ(data.CupsWon, 1);
  // The data reports Undefined instead of the difficulty that was passed in.
  EXPECT_EQ(data.LevelDifficulty, Undefined);
}

// Fires the signal once before and once after Dispose. A count of 2 would mean that the provider
// still listens after it was disposed.
TEST_F(StatisticsQueries, CountCupsInTheirPeriodUntilDisposed) {
  constexpr int Today = 10;
  base::Signal<DateTime> monthCompleted;
  _dailyStatistics.Initialize(monthCompleted);
  monthCompleted.Invoke(March(1));
  _dailyStatistics.Dispose();
  monthCompleted.Invoke(March(1));
  EXPECT_FALSE(_dailyStatistics.GetData(Classic, IgnoredDifficulty, {}))
      << "there are no statistics without a challenge";
  AddSavedDailyChallenge();
  EXPECT_EQ(_dailyStatistics.GetData(base::GameMode::Killer, IgnoredDifficulty, {})->CupsWon, 1)
      << "only the cup before Dispose is counted, but in every mode";
  // The signal named 1 March, which lies inside this range. The count of 0 shows that a cup is
  // dated by the moment it was won, not by the month it stands for.
  const DateRange beforeToday{{}, March(Today)};
  EXPECT_EQ(_dailyStatistics.GetData(Classic, IgnoredDifficulty, beforeToday)->CupsWon, 0)
      << "the cup was won today";
}

TEST_F(StatisticsQueries, CountCompletedLevelsOfAllModes) {
  using Counts = DefaultStatisticsProvider::Counts;
  AddLevels({{.finishTime = March(1)},
             {.finishTime = March(9)},
             {.finishTime = March(9), .isWon = false},
             {.finishTime = March(9), .difficulty = Hard, .mode = base::GameMode::Killer}});
  // The old entry must disappear, because the method replaces the contents of the map instead of
  // adding to them.
  Counts counts{{Evil, 9}};
  constexpr int AllDays = -1, LastThreeDays = 3, InvalidDays = 0;
  _ordinaryStatistics.GetCompletedGames(counts, AllDays);
  EXPECT_EQ(counts, (Counts{{Easy, 2}, {Hard, 1}}));
  // The win of 1 March is too old, and Hard isn't in the list. Evil is in the list but has no
  // wins, so it gets no entry rather than a 0.
  _ordinaryStatistics.GetCompletedGames(counts, LastThreeDays, {Easy, Evil});
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
  EXPECT_THROW(_ordinaryStatistics.GetCompletedGames(counts, InvalidDays), std::out_of_range);
}

// The second win ends exactly at the limit and isn't counted, so the limit itself is exclusive.
TEST_F(StatisticsQueries, CountCompletedLevelsBeforeATime) {
  using Counts = DefaultStatisticsProvider::Counts;
  AddLevels({{.finishTime = March(1)}, {.finishTime = March(9)}});
  Counts counts;
  const std::int64_t ninthOfMarch = base::ToUnixTimestamp(March(9));
  const bool countsWinsSinceLimit = false;
  // This overload takes 0 for all days, whereas the one without a time limit takes -1 and throws
  // on 0.
  constexpr int AllDays = 0;
  _ordinaryStatistics.GetCompletedGames(counts, ninthOfMarch, countsWinsSinceLimit, AllDays);
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
}

TEST_F(StatisticsQueries, PeriodsBeginAtMidnightAndWeeksOnMonday) {
  // On this Sunday the week began in the previous year, and the previous month is also in 2026, so
  // the cases cross the turn of the year.
  const DateTime sunday(2027, 1, 3);
  struct Case {
    StatisticsPeriod period;
    DateTime start, previousStart;
  };
  const Case cases[] = {{StatisticsPeriod::Today, sunday, {2027, 1, 2}},
                        {StatisticsPeriod::ThisWeek, {2026, 12, 28}, {2026, 12, 21}},
                        {StatisticsPeriod::ThisMonth, {2027, 1, 1}, {2026, 12, 1}},
                        {StatisticsPeriod::ThisYear, {2027, 1, 1}, {2026, 1, 1}}};
  for (const auto& [period, start, previousStart] : cases) {
    // The current period has no end. The previous one ends where the current one starts, so no
    // moment falls between them or into both.
    EXPECT_EQ(GetDates(period, sunday).Current, (DateRange{start, {}}));
    EXPECT_EQ(GetDates(period, sunday).Previous, (DateRange{previousStart, start}));
  }
}

TEST_F(StatisticsQueries, CountDailyWinsByDifficulty) {
  FinishedLevel easyWin = MakeHardDailyLevel(March(8));
  easyWin.difficulty = Easy;
  const bool isWon = true;
  AddLevels({MakeHardDailyLevel(March(7)),
             MakeHardDailyLevel(March(8)),
             MakeHardDailyLevel(March(9), !isWon),
             easyWin,
             {.finishTime = March(9), .difficulty = Hard}});
  // The hard wins of 7 and 8 March count. The loss, the easy win and the ordinary level don't.
  EXPECT_EQ(_dailyStatistics.CountWins(Classic, Hard), 2);
  EXPECT_EQ(_dailyStatistics.GetData(Classic, Hard, {})->GamesWon, 3)
      << "the statistics of daily challenges don't depend on the difficulty";
}

// Returns the duration itself as the percentile, so a test chooses the percentile through the
// seconds of a level.
struct SecondsAsPercentile final : IUsersBeatenPercentileProvider {
  int GetPercentile(base::LevelDifficulty, float seconds) const override { return static_cast<int>(seconds); }
};

TEST_F(StatisticsQueries, OmitThePercentageOfBeatenPlayersBelow21) {
  const SecondsAsPercentile percentiles;
  // The first duration rounds to 79, which leaves 100 - 79 = 21 percent. The second rounds to 80
  // and leaves 20, which is omitted. Without rounding, the cast would cut them to 78 and 79, and
  // both would be shown.
  constexpr float Beats21Percent = 78.6f, Beats20Percent = 79.5f;  // after rounding to whole seconds
  AddLevels({{.finishTime = March(9), .seconds = Beats21Percent},
             {.finishTime = March(9), .seconds = Beats20Percent, .difficulty = Hard},
             MakeHardDailyLevel(March(9))});
  const StatisticsPages pages(
      {.Ordinary = _ordinaryStatistics, .DailyChallenge = &_dailyStatistics, .Percentiles = &percentiles},
      Classic, {Easy, Hard});
  std::vector<std::optional<int>> beatenPercentages;
  for (const StatisticsPage& page : pages.All())
    beatenPercentages.push_back(pages.Read(page, StatisticsPeriod::AllTime).UsersBeaten);
  // The pages follow the list of difficulties, with daily challenges last. That page has no
  // percentage although its level was won.
  EXPECT_THAT(beatenPercentages, testing::ElementsAre(21, std::nullopt, std::nullopt));
}

TEST_F(StatisticsQueries, MissingPagesAreReplacedByTheFirstOne) {
  const StatisticsPages pages({.Ordinary = _ordinaryStatistics, .DailyChallenge = &_dailyStatistics}, Classic,
                              {Easy, Hard});
  EXPECT_EQ(pages.IndexOf(GameType::DailyChallenge, Hard), 2);
  // Giant isn't among the difficulties of these pages, so the index falls back to 0.
  EXPECT_EQ(pages.IndexOf(GameType::Default, Giant), 0);
}

TEST(PanelValues, RoundHalvesToEvenAndMarkShorterTimesAsBetter) {
  using enum DynamicsState;
  // A missing previous value leaves out the change. 12.5% becomes 12%, and its change of -37.5
  // becomes -38%, both to the even neighbour. Percentages are compared before rounding, so 50.2%
  // after 50% is better by "0%". Durations are compared after rounding: 75.4 and 74.6 are both 75,
  // which is no change. Minutes run past 59 instead of turning into hours.
  const std::pair<PanelValue, PanelValue> cases[] = {
      {MakeCountValue({}, 3), {"-"}},
      {MakeCountValue(10, 10), {"10"}},
      {MakeCountValue(12, 10), {"12", "2", Better}},
      {MakeCountValue(8, 10), {"8", "-2", Worse}},
      {MakePercentValue(0.666f, {}), {"67%"}},
      {MakePercentValue(0.125f, 0.5f), {"12%", "-38%", Worse}},
      {MakePercentValue(0.502f, 0.5f), {"50%", "0%", Better}},
      {MakeDurationValue(75.4f, 74.6f), {"01:15"}},
      {MakeDurationValue(3725, 3600), {"62:05", "02:05", Worse}},
      {MakeDurationValue(70.5f, 82), {"01:10", "-00:12", Better}},
  };
  for (const auto& [actual, expected] : cases)
    EXPECT_EQ(actual, expected) << actual.Value << " " << actual.Dynamics;
}

// The coloured part covers the placeholder, the no-break space and the percent sign, but not the
// full stop. A text without a placeholder throws.
TEST(PanelValues, ColourIncludesThePercentSign) {
  EXPECT_EQ(AddColourToPlaceholder("als {0}\u00A0%.", {1, 0, 0, 1}),
            "als <color=#FF0000FF>{0}\u00A0%</color>.");
  EXPECT_THROW(AddColourToPlaceholder("no place", {}), std::invalid_argument);
}

}  // namespace
}  // namespace statistics
