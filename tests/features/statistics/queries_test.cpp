// Tests the database queries of the statistics on plain data, in a time zone five and a half hours ahead of
// UTC.
#include <gmock/gmock.h>

#include "base/runtime.h"
#include "features/statistics/rules/panel_value.h"
#include "features/statistics/rules/statistics_pages.h"
#include "tests/core/temporary_folder.h"
#include "tests/features/statistics/fakes.h"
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

class Queries : public testing::Test {
 protected:
  void Add(const std::vector<FinishedLevel>& games) { test::AddFinishedLevels(_database, games); }
  void Execute(const std::string& sql) {
    _database.DoCommand([&](core::DbCommand& command) { command.Execute(sql); });
  }
  std::int64_t CountRows(const std::string& table) {
    return _database.DoCommand([&](core::DbCommand& command) {
      return command.Select("SELECT COUNT(*) AS n FROM " + table)[0].Integer("n");
    });
  }
  void AddGameInProgress(DateTime saved) {
    Execute("INSERT INTO excluded_levels (id, level_id, mode, difficulty) VALUES (7, 1, 0, 0)");
    Execute(base::Format(
        "INSERT INTO saved_progress (excluded_id, data, level, time_unix) VALUES (7, '', '', {0})",
        base::ToUnixTimestamp(saved)));
  }
  static FinishedLevel Daily(DateTime when, bool isWon = true) {
    return {.finishTime = when, .isWon = isWon, .difficulty = Hard, .type = GameType::DailyChallenge};
  }

  // Local time is Tuesday, 10 March, 01:30. In UTC, it is still Monday.
  base::Runtime _runtime{
      std::make_unique<base::SimulatedClock>(March(9, 20), base::TimeSpan::FromHours(5.5))};
  core::TemporaryFolder _folder;
  core::DbProvider _database{_folder.path / "db.sqlite"};
  DefaultStatisticsProvider _ordinary{_database};
  DcStatisticsProvider _daily{_database};
  test::FakePuzzleRecord _record;
  SudokuOfTheDayStatisticsProvider _puzzles{_record};
};

TEST_F(Queries, FilterByTypeModeDifficultyAndPeriod) {
  Add({{March(8, 23, 59, 59), true, 10, 999},
       {March(9), true, 75.5f, 2, 0},
       {March(9, 12), false},
       {March(9, 23, 59, 59), true, 80.5f, 3, 2},
       {March(9, 13), true, 0, 1, 1},  // an imported level whose duration isn't known
       {March(10), true, 10, 999},
       {.finishTime = March(9, 5), .difficulty = Hard},
       {.finishTime = March(9, 5), .isWon = false, .type = GameType::LiveOps},
       {.finishTime = March(9, 5), .mode = base::GameMode::Killer}});
  AddGameInProgress(March(9, 7));
  const StatisticsData day = _ordinary.GetData(Classic, Easy, {March(9), March(10)}).value();
  EXPECT_EQ(std::tuple(day.GamesStarted, day.GamesWon, day.WinRate, day.WinsWithNoMistakes),
            std::tuple(5, 3, 0.6f, 1));
  EXPECT_EQ(std::tuple(day.BestScore, day.AverageScore, day.BestTime, day.AverageTime),
            std::tuple(3, 2, 75.5f, 78.0f));
  EXPECT_EQ(_ordinary.GetData(Classic, Easy, {})->GamesStarted, 7);
  EXPECT_FALSE(_ordinary.GetData(Classic, Easy, {March(11), {}}));
  EXPECT_FALSE(_ordinary.IsCommonStatisticsExists(Classic, Medium, {}));
}

TEST_F(Queries, FindNoBestValuesForASavedLevelAlone) {
  AddGameInProgress(March(9));
  const StatisticsData data = _ordinary.GetData(Classic, Easy, {}).value();
  EXPECT_EQ(std::tuple(data.GamesStarted, data.WinRate, data.BestWinStreak, data.CurrentWinStreak,
                       data.WinsWithNoMistakes),
            std::tuple(1, 0.0f, 0, 0, 0));
  EXPECT_FALSE(data.BestScore || data.AverageScore || data.BestTime || data.AverageTime);
  EXPECT_TRUE(_ordinary.IsCommonStatisticsExists(Classic, Easy, {}));
}

TEST_F(Queries, SortStreaksByTimeAndThenByInsertion) {
  for (const auto& [oldestFirst, current, best] :
       {std::tuple{"lwwwlww", 2, 3}, {"www", 3, 3}, {"wwl", 0, 2}, {"l", 0, 0}}) {
    _ordinary.ClearStatistics(Classic, Easy);
    for (const char outcome : std::string_view(oldestFirst)) Add({{March(9), outcome == 'w'}});
    Add({{March(1), false}});  // stored last, but played first
    const StatisticsData data = _ordinary.GetData(Classic, Easy, {}).value();
    EXPECT_EQ(std::tuple(data.CurrentWinStreak, data.BestWinStreak), std::tuple(current, best))
        << oldestFirst;
  }
}

TEST_F(Queries, DayStreaksEndTodayOrYesterday) {
  const std::pair<std::vector<int>, int> cases[] = {
      {{7, 9, 10}, 2}, {{7, 8}, 0}, {{8, 9, 9}, 2}, {{8, 9, 10, 10}, 3}};
  for (const auto& [days, streak] : cases) {
    _daily.ClearStatistics(Classic, Undefined);
    for (const int day : days) Add({Daily(March(day, 1))});
    Add({Daily(March(10, 1), false)});
    EXPECT_EQ(_daily.GetData(Classic, Easy, {March(10), {}})->DaysStreak, streak);
  }
}

TEST_F(Queries, ResetKeepsCupsAndSavedLevels) {
  base::Signal<DateTime> monthCompleted;
  _daily.Initialize(monthCompleted);
  monthCompleted.Invoke(March(1));
  Add({{March(9)}, {.finishTime = March(9), .difficulty = Hard}, Daily(March(9))});
  AddGameInProgress(March(9));
  Execute("INSERT INTO dc_saved_progress (date, config, time_unix) VALUES ('', '', 5)");
  _ordinary.ClearStatistics(Classic, Easy);
  _daily.ClearStatistics(Classic, Easy);
  EXPECT_EQ(std::tuple(CountRows("completed_levels"), CountRows("statistics"),
                       CountRows("dc_completed_levels"), CountRows("dc_statistics")),
            std::tuple(1, 1, 0, 0));
  EXPECT_EQ(_ordinary.GetData(Classic, Easy, {})->GamesStarted, 1);

  _daily.Dispose();
  monthCompleted.Invoke(March(1));
  const StatisticsData daily = _daily.GetData(base::GameMode::Killer, Easy, {}).value();
  EXPECT_EQ(std::tuple(daily.GamesStarted, daily.CupsWon, daily.LevelDifficulty),
            std::tuple(1, 1, Undefined));
  EXPECT_EQ(_daily.GetData(Classic, Easy, {{}, March(10)})->CupsWon, 0);
}

TEST_F(Queries, CountCompletedLevelsOfAllModes) {
  using Counts = DefaultStatisticsProvider::Counts;
  Add({{March(1)},
       {March(9)},
       {March(9), false},
       {.finishTime = March(9), .difficulty = Hard, .mode = base::GameMode::Killer}});
  Counts counts{{Evil, 9}};
  _ordinary.GetCompletedGames(counts, -1);
  EXPECT_EQ(counts, (Counts{{Easy, 2}, {Hard, 1}}));
  _ordinary.GetCompletedGames(counts, 3, {Easy, Evil});
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
  _ordinary.GetCompletedGames(counts, base::ToUnixTimestamp(March(9)), false, 0);
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
  EXPECT_THROW(_ordinary.GetCompletedGames(counts, 0), std::out_of_range);
}

TEST_F(Queries, PeriodsBeginAtMidnightAndWeeksOnMonday) {
  const DateTime sunday(2027, 1, 3);
  const std::tuple<StatisticsPeriod, DateTime, DateTime> cases[] = {
      {StatisticsPeriod::Today, sunday, {2027, 1, 2}},
      {StatisticsPeriod::ThisWeek, {2026, 12, 28}, {2026, 12, 21}},
      {StatisticsPeriod::ThisMonth, {2027, 1, 1}, {2026, 12, 1}},
      {StatisticsPeriod::ThisYear, {2027, 1, 1}, {2026, 1, 1}}};
  for (const auto& [period, start, before] : cases) {
    EXPECT_EQ(GetDates(period, sunday).Current, (DateRange{start, {}}));
    EXPECT_EQ(GetDates(period, sunday).Previous, (DateRange{before, start}));
  }
}

TEST_F(Queries, PuzzlesOfTheDayAloneCanBeShownAndReset) {
  const auto key = [](int day) { return static_cast<std::uint64_t>(base::ConvertToTimestamp(March(day))); };
  _record.wins = {{key(8), 2}, {key(9), 2}, {key(10), 2}, {key(7), 0}};
  _record.previous = Hard;
  const StatisticsPages pages({.Ordinary = _ordinary, .SudokuOfTheDay = &_puzzles}, Classic, {Easy, Hard});
  const StatisticsContentCellData week = pages.Read(pages.All()[1], StatisticsPeriod::ThisWeek);
  EXPECT_EQ(std::tuple(week.Current->SudokuOfTheDayWon, week.Previous->SudokuOfTheDayWon, week.CanReset),
            std::tuple(2, 1, true));
  _record.wins.erase(key(10));
  EXPECT_EQ(pages.Read(pages.All()[1], StatisticsPeriod::Today).Current->SudokuOfTheDayWon, 1)
      << "the date of UTC";
  pages.Reset(pages.All()[1]);
  EXPECT_EQ(std::tuple(_record.wins.size(), _record.hasPlaces, _record.saves), std::tuple(1u, false, 1));
  EXPECT_FALSE(pages.Read(pages.All()[1], StatisticsPeriod::AllTime).CanReset);
}

TEST_F(Queries, CountDailyWinsByDifficulty) {
  FinishedLevel easy = Daily(March(8));
  easy.difficulty = Easy;
  Add({Daily(March(7)),
       Daily(March(8)),
       Daily(March(9), false),
       easy,
       {.finishTime = March(9), .difficulty = Hard}});
  EXPECT_EQ(_daily.CountWins(Classic, Hard), 2);
  EXPECT_EQ(_daily.GetData(Classic, Hard, {})->GamesWon, 3) << "of all difficulties";
}

TEST_F(Queries, ReturnTheBeatenPlayersFrom21PercentOn) {
  struct SecondsAsPercentile final : IUsersBeatenPercentileProvider {
    int GetPercentile(base::LevelDifficulty, float seconds) const override {
      return static_cast<int>(seconds);
    }
  } percentiles;
  Add({{March(9), true, 78.6f}, {March(9), true, 79.5f, 0, 0, Hard}, Daily(March(9))});
  const StatisticsPages pages({_ordinary, &_daily, nullptr, nullptr, &percentiles}, Classic, {Easy, Hard});
  std::vector<std::optional<int>> beatenPercentages;
  for (const StatisticsPage& page : pages.All())
    beatenPercentages.push_back(pages.Read(page, StatisticsPeriod::AllTime).UsersBeaten);
  EXPECT_THAT(beatenPercentages, testing::ElementsAre(21, std::nullopt, std::nullopt));
  EXPECT_EQ(pages.IndexOf(GameType::DailyChallenge, Hard), 2);
  EXPECT_EQ(pages.IndexOf(GameType::Default, Giant), 0);
}

TEST(PanelValues, RoundHalvesToEvenAndMarkShorterTimesAsBetter) {
  using enum DynamicsState;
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

TEST(PanelValues, ColourIncludesThePercentSign) {
  EXPECT_EQ(AddColourToPlaceholder("als {0}\u00A0%.", {1, 0, 0, 1}),
            "als <color=#FF0000FF>{0}\u00A0%</color>.");
  EXPECT_THROW(AddColourToPlaceholder("no place", {}), std::invalid_argument);
}

}  // namespace
}  // namespace statistics
