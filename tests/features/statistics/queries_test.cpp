// Tests the database queries of the statistics, in a time zone that is five and a half hours ahead of UTC.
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
  void AddSavedLevel(DateTime saved) {
    Execute("INSERT INTO excluded_levels (id, level_id, mode, difficulty) VALUES (7, 1, 0, 0)");
    Execute(base::Format(
        "INSERT INTO saved_progress (excluded_id, data, level, time_unix) VALUES (7, '', '', {0})",
        base::ToUnixTimestamp(saved)));
  }
  static FinishedLevel MakeDailyLevel(DateTime when, bool isWon = true) {
    return {.finishTime = when, .isWon = isWon, .difficulty = Hard, .type = GameType::DailyChallenge};
  }

  // Local time is Tuesday, 10 March, 01:30. In UTC, it is still Monday.
  base::Runtime _runtime{
      std::make_unique<base::SimulatedClock>(March(9, 20), base::TimeSpan::FromHours(5.5))};
  core::TemporaryFolder _folder;
  core::DbProvider _database{_folder.path / "db.sqlite"};
  DefaultStatisticsProvider _ordinary{_database};
  DcStatisticsProvider _daily{_database};
  test::FakePuzzleRecord _puzzleRecord;
  SudokuOfTheDayStatisticsProvider _puzzles{_puzzleRecord};
};

TEST_F(StatisticsQueries, FilterByTypeModeDifficultyAndPeriod) {
  constexpr float UnknownDuration = 0;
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
  const StatisticsData ninthOfMarch = _ordinary.GetData(Classic, Easy, {March(9), March(10)}).value();
  EXPECT_EQ(ninthOfMarch.GamesStarted, 5);
  EXPECT_EQ(ninthOfMarch.GamesWon, 3);
  EXPECT_EQ(ninthOfMarch.WinRate, 0.6f);
  EXPECT_EQ(ninthOfMarch.WinsWithNoMistakes, 1);
  EXPECT_EQ(ninthOfMarch.BestScore, 3);
  EXPECT_EQ(ninthOfMarch.AverageScore, 2);
  EXPECT_EQ(ninthOfMarch.BestTime, 75.5f);
  EXPECT_EQ(ninthOfMarch.AverageTime, 78);
  EXPECT_EQ(_ordinary.GetData(Classic, Easy, {})->GamesStarted, 7);
  EXPECT_FALSE(_ordinary.GetData(Classic, Easy, {March(11), {}}));
  EXPECT_FALSE(_ordinary.IsCommonStatisticsExists(Classic, Medium, {}));
}

TEST_F(StatisticsQueries, FindNoBestValuesForASavedLevelAlone) {
  AddSavedLevel(March(9));
  const StatisticsData data = _ordinary.GetData(Classic, Easy, {}).value();
  EXPECT_EQ(data.GamesStarted, 1);
  EXPECT_EQ(data.WinRate, 0);
  EXPECT_EQ(data.BestWinStreak, 0);
  EXPECT_EQ(data.CurrentWinStreak, 0);
  EXPECT_EQ(data.WinsWithNoMistakes, 0);
  EXPECT_FALSE(data.BestScore);
  EXPECT_FALSE(data.AverageScore);
  EXPECT_FALSE(data.BestTime);
  EXPECT_FALSE(data.AverageTime);
  EXPECT_TRUE(_ordinary.IsCommonStatisticsExists(Classic, Easy, {}));
}

TEST_F(StatisticsQueries, SortStreaksByTimeAndThenByInsertion) {
  struct Case {
    std::string winsAndLosses;  // "w" or "l" for each level, the oldest first
    int currentStreak, bestStreak;
  };
  for (const auto& [winsAndLosses, currentStreak, bestStreak] :
       {Case{"lwwwlww", 2, 3}, {"www", 3, 3}, {"wwl", 0, 2}, {"l", 0, 0}}) {
    _ordinary.ClearStatistics(Classic, Easy);
    for (const char result : winsAndLosses) AddLevels({{.finishTime = March(9), .isWon = result == 'w'}});
    AddLevels({{.finishTime = March(1), .isWon = false}});  // stored last, but played first
    const StatisticsData data = _ordinary.GetData(Classic, Easy, {}).value();
    EXPECT_EQ(data.CurrentWinStreak, currentStreak) << winsAndLosses;
    EXPECT_EQ(data.BestWinStreak, bestStreak) << winsAndLosses;
  }
}

TEST_F(StatisticsQueries, DayStreaksEndTodayOrYesterday) {
  const std::pair<std::vector<int>, int> cases[] = {
      {{7, 9, 10}, 2}, {{7, 8}, 0}, {{8, 9, 9}, 2}, {{8, 9, 10, 10}, 3}};
  const bool isWon = true;
  for (const auto& [daysWithWins, expectedStreak] : cases) {
    _daily.ClearStatistics(Classic, Undefined);
    for (const int day : daysWithWins) AddLevels({MakeDailyLevel(March(day, 1))});
    AddLevels({MakeDailyLevel(March(10, 1), !isWon)});
    EXPECT_EQ(_daily.GetData(Classic, Easy, {March(10), {}})->DaysStreak, expectedStreak);
  }
}

TEST_F(StatisticsQueries, ResetKeepsCupsAndSavedLevels) {
  base::Signal<DateTime> monthCompleted;
  _daily.Initialize(monthCompleted);
  monthCompleted.Invoke(March(1));
  AddLevels({{March(9)}, {.finishTime = March(9), .difficulty = Hard}, MakeDailyLevel(March(9))});
  AddSavedLevel(March(9));
  Execute("INSERT INTO dc_saved_progress (date, config, time_unix) VALUES ('', '', 5)");
  _ordinary.ClearStatistics(Classic, Easy);
  _daily.ClearStatistics(Classic, Easy);
  EXPECT_EQ(CountRows("completed_levels"), 1);
  EXPECT_EQ(CountRows("statistics"), 1);
  EXPECT_EQ(CountRows("dc_completed_levels"), 0);
  EXPECT_EQ(CountRows("dc_statistics"), 0);
  EXPECT_EQ(_ordinary.GetData(Classic, Easy, {})->GamesStarted, 1);

  _daily.Dispose();
  monthCompleted.Invoke(March(1));
  const StatisticsData daily = _daily.GetData(base::GameMode::Killer, Easy, {}).value();
  EXPECT_EQ(daily.GamesStarted, 1);
  EXPECT_EQ(daily.CupsWon, 1);
  EXPECT_EQ(daily.LevelDifficulty, Undefined);
  EXPECT_EQ(_daily.GetData(Classic, Easy, {{}, March(10)})->CupsWon, 0);
}

TEST_F(StatisticsQueries, CountCompletedLevelsOfAllModes) {
  using Counts = DefaultStatisticsProvider::Counts;
  AddLevels({{March(1)},
             {March(9)},
             {March(9), false},
             {.finishTime = March(9), .difficulty = Hard, .mode = base::GameMode::Killer}});
  Counts counts{{Evil, 9}};
  constexpr int AllDays = -1, LastThreeDays = 3, AllTime = 0;
  _ordinary.GetCompletedGames(counts, AllDays);
  EXPECT_EQ(counts, (Counts{{Easy, 2}, {Hard, 1}}));
  _ordinary.GetCompletedGames(counts, LastThreeDays, {Easy, Evil});
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
  const bool isSince = false;  // counts the wins before this time
  _ordinary.GetCompletedGames(counts, base::ToUnixTimestamp(March(9)), isSince, AllTime);
  EXPECT_EQ(counts, (Counts{{Easy, 1}}));
  constexpr int InvalidDays = 0;
  EXPECT_THROW(_ordinary.GetCompletedGames(counts, InvalidDays), std::out_of_range);
}

TEST_F(StatisticsQueries, PeriodsBeginAtMidnightAndWeeksOnMonday) {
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
    EXPECT_EQ(GetDates(period, sunday).Current, (DateRange{start, {}}));
    EXPECT_EQ(GetDates(period, sunday).Previous, (DateRange{previousStart, start}));
  }
}

TEST_F(StatisticsQueries, PuzzlesOfTheDayAloneCanBeShownAndReset) {
  const auto getKey = [](int day) {
    return static_cast<std::uint64_t>(base::ConvertToTimestamp(March(day)));
  };
  _puzzleRecord.wins = {{getKey(8), 2}, {getKey(9), 2}, {getKey(10), 2}, {getKey(7), 0}};
  _puzzleRecord.previous = Hard;
  const StatisticsPages pages({.Ordinary = _ordinary, .SudokuOfTheDay = &_puzzles}, Classic, {Easy, Hard});
  const StatisticsPage& hardPage = pages.All()[1];
  const StatisticsContentCellData week = pages.Read(hardPage, StatisticsPeriod::ThisWeek);
  EXPECT_EQ(week.Current->SudokuOfTheDayWon, 2);
  EXPECT_EQ(week.Previous->SudokuOfTheDayWon, 1);
  EXPECT_TRUE(week.CanReset);
  _puzzleRecord.wins.erase(getKey(10));
  EXPECT_EQ(pages.Read(hardPage, StatisticsPeriod::Today).Current->SudokuOfTheDayWon, 1)
      << "it is still the 9th in UTC";
  pages.Reset(hardPage);
  EXPECT_EQ(_puzzleRecord.wins.size(), 1u) << "only the win of the other difficulty is left";
  EXPECT_FALSE(_puzzleRecord.hasPlaces);
  EXPECT_EQ(_puzzleRecord.saves, 1);
  EXPECT_FALSE(pages.Read(hardPage, StatisticsPeriod::AllTime).CanReset);
}

TEST_F(StatisticsQueries, CountDailyWinsByDifficulty) {
  FinishedLevel easyWin = MakeDailyLevel(March(8));
  easyWin.difficulty = Easy;
  const bool isWon = true;
  AddLevels({MakeDailyLevel(March(7)),
             MakeDailyLevel(March(8)),
             MakeDailyLevel(March(9), !isWon),
             easyWin,
             {.finishTime = March(9), .difficulty = Hard}});
  EXPECT_EQ(_daily.CountWins(Classic, Hard), 2);
  EXPECT_EQ(_daily.GetData(Classic, Hard, {})->GamesWon, 3) << "of all difficulties";
}

struct SecondsAsPercentile final : IUsersBeatenPercentileProvider {
  int GetPercentile(base::LevelDifficulty, float seconds) const override { return static_cast<int>(seconds); }
};

TEST_F(StatisticsQueries, ReturnTheBeatenPlayersFrom21PercentOn) {
  const SecondsAsPercentile percentiles;
  AddLevels({{.finishTime = March(9), .seconds = 78.6f},
             {.finishTime = March(9), .seconds = 79.5f, .score = 0, .difficulty = Hard},
             MakeDailyLevel(March(9))});
  const StatisticsPages pages({.Ordinary = _ordinary, .DailyChallenge = &_daily, .Percentiles = &percentiles},
                              Classic, {Easy, Hard});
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
