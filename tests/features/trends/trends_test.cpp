// Tests the trends with the real configuration and texts, but with invented results and statistics.
#include "features/trends/rules/trends.h"

#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "features/trends/rules/users_beaten_trend_config.h"
#include "tests/support/game_test.h"
#include "tests/support/texts.h"

namespace trends {
namespace {

using base::GameType;
using enum TrendType;
constexpr GameKind Hard{GameType::Default, base::GameMode::Classic, base::LevelDifficulty::Hard};
constexpr GameKind Easy{};
constexpr GameKind Daily{GameType::DailyChallenge, base::GameMode::Classic, base::LevelDifficulty::Hard};

class TrendsTest : public test::GameTest {
 protected:
  TrendsTest() {
    _dates.SetTodayDate({2026, 3, 15});  // a Sunday
    _percentiles.DifficultyPercentilesList = {{Hard.Difficulty, {{10, 20}, {79, 30}, {80, 40}}}};
  }

  struct Result {
    float seconds = 100;
    int score = 0;
    int mistakes = 1;
  };
  void Win(const GameKind& kind, Result result) {
    const auto [type, mode, difficulty] = kind;
    _game.StartNewGame(type, mode, difficulty);
    if (type == GameType::DailyChallenge) _game.DcWin(type, mode, difficulty, {});
    _game.Win(type, mode, difficulty, true);
    _game.Score(type, mode, difficulty, result.score);
    _game.MistakesCount(type, mode, difficulty, result.mistakes);
    _game.Time(type, mode, difficulty, result.seconds);
    _kind = kind;
  }
  void Win(const GameKind& kind = Hard) { Win(kind, Result{}); }
  void Lose() { _game.Win(Hard.GameType, Hard.GameMode, Hard.Difficulty, false); }
  void PassDays(int days) { _dates.SetTodayDate(_dates.Today().AddDays(days)); }

  // Returns the text of the trend `type` for the last level, with the highlighted part in brackets.
  std::string Line(TrendType type) {
    for (const TrendDataModel& model : _trends.Composite().GetAllTrends(_kind))
      if (model.TrendType == type)
        return base::Replace(base::Replace(model.Description, "<#FFD60A>", "["), "</color>", "]");
    return {};
  }
  std::string Show(const GameKind& kind = Hard) {
    const auto trend = _trends.TryGetCurrentTrend(kind.GameType, kind.GameMode, kind.Difficulty);
    if (trend) _trends.SetLastSelectedTrend(kind.GameType, kind.GameMode, kind.Difficulty, *trend);
    return trend ? trend->AnalyticsId : "";
  }

  test::Texts _texts{_engine};
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  TestDateProvider _dates;
  UsersBeatenTrendConfig _percentiles;
  TrendsConfigContainer _config =
      core::FromJson<TrendsConfigContainer>(_engine.GetAssets().ReadText("config/trends").value()).value();
  std::optional<statistics::StatisticsData> _allTime, _week;
  statistics::DateRange _askedWeek;
  int _readings = 0;
  int _dailyWins = 0;  // daily challenges won at the level's difficulty
  TrendServices _services{_texts.localization,
                          _store,
                          _dates,
                          _percentiles,
                          _config,
                          [this](const statistics::StatisticsParameters& asked) {
                            if (asked.Range.From) _askedWeek = asked.Range;
                            _readings += !asked.Range.From;
                            return asked.Range.From ? _week : _allTime;
                          },
                          [this](base::GameMode, base::LevelDifficulty) { return _dailyWins; }};
  Trends _trends{_services};
  game::TrendRegistrant _game{&_trends};
  GameKind _kind = Hard;
};

TEST_F(TrendsTest, RecordsAreOfWholeSecondsAndOfOneDifficulty) {
  Win(Hard, {3700.4f, 500});
  EXPECT_EQ(Line(TimeRecord), "New best time on Hard: [61:40]!");
  EXPECT_EQ(Line(ScoreRecord), "New best score on Hard: [500]!");
  Win(Hard, {3699.5f, 500});
  EXPECT_EQ(Line(TimeRecord) + Line(ScoreRecord), "");
  Win(Easy, {5000, 0});
  EXPECT_NE(Line(TimeRecord), "");
  EXPECT_EQ(Line(ScoreRecord), "");
  Win(Daily, {4000, 900});
  EXPECT_EQ(_preferences.GetText("trends_game_time_record_Classic_Hard"), "3700");
  EXPECT_EQ(_preferences.GetText("trends_game_time_record"), "4000");
  EXPECT_EQ(_preferences.GetText("trends_game_score_record_Classic_Hard"), "500");
}

TEST_F(TrendsTest, AResultIsHeldAgainstAveragesAndOtherPlayers) {
  _allTime = {.AverageScore = 300, .AverageTime = 100.5f};
  Win(Hard, {30.5f, 320});
  EXPECT_EQ(Line(AverageTime), "[01:10] faster than your average");
  EXPECT_EQ(Line(AverageScore), "[20] above your average score");
  EXPECT_EQ(Line(UsersBeaten), "Faster than [21%] of all players");
  Win(Hard, {31});
  EXPECT_EQ(Line(UsersBeaten), "");
  Win(Hard, {100, 300});
  EXPECT_EQ(Line(AverageTime) + Line(AverageScore) + Line(UsersBeaten), "");
  Win({GameType::Default, base::GameMode::Killer, Hard.Difficulty}, {1});
  EXPECT_EQ(Line(UsersBeaten), "");
}

TEST_F(TrendsTest, StreaksEndWithALossOrAMistake) {
  Win(Hard, {.mistakes = 0});
  EXPECT_EQ(Line(WinStreak) + Line(WinStreakWithoutMistakes), "");
  Win(Daily, {.mistakes = 0});
  EXPECT_EQ(Line(WinStreak), "[2] wins in a row!");
  EXPECT_EQ(Line(WinStreakWithoutMistakes), "[2] flawless games in a row!");
  Win();
  EXPECT_EQ(Line(WinStreakRecord), "Your longest winning streak:\u00A0[3]");
  EXPECT_EQ(Line(WinStreakWithoutMistakes) + Line(MistakelessGames), "");
  Win(Hard, {.mistakes = 0});
  Lose();
  Win({GameType::LiveOps}, {.mistakes = 0});
  Win(Hard, {.mistakes = 0});
  EXPECT_EQ(Line(WinStreak) + Line(WinStreakRecord) + Line(WinStreakWithoutMistakes), "");
  EXPECT_EQ(Line(MistakelessGames), "Games won without a mistake:\u00A0[4]");
}

TEST_F(TrendsTest, AStoredCountAtTheEndOfItsRangeGoesOn) {
  const std::string_view keys[] = {"trends_win_streak", "trends_today_wins_key", "trends_mistakeless_games"};
  for (const std::string_view key : keys) _store.SetValue(key, std::numeric_limits<int>::max());
  _store.SetValue("trends_yesterday_wins_key", std::numeric_limits<int>::min());
  Win(Hard, {.mistakes = 0});
  Line(WinGamesToday);
  for (const std::string_view key : keys) EXPECT_GT(_store.GetValue(key, 0), 0) << key;
}

TEST_F(TrendsTest, WinsOfTodayAreHeldAgainstYesterdayOnly) {
  const std::tuple<int, int, const char*> days[] = {{0, 1, ""},
                                                    {1, 3, "[3] wins today, [2] more than yesterday"},
                                                    {1, 3, ""},
                                                    {2, 2, "[2] wins today, [2] more than yesterday"}};
  for (const auto& [passed, wins, line] : days) {
    PassDays(passed);
    for (int win = 0; win < wins; ++win) Win();
    EXPECT_EQ(Line(WinGamesToday), line);
  }
}

TEST_F(TrendsTest, DaysInARowCountEachDayOnceAndAreToldAtMilestones) {
  for (const auto& [passed, told] : {std::pair{0, 0}, {1, 2}, {0, 2}, {1, 3}, {1, 0}, {2, 0}, {1, 2}}) {
    PassDays(passed);
    Win(Daily);
    EXPECT_EQ(Line(DaysStreak),
              told ? base::Format("Daily challenge solved [{0}] days in a row!", told) : "");
  }
  PassDays(1);
  EXPECT_EQ(Line(DaysStreak), "");
  // These dates were stored in a time zone two hours ahead of UTC. Dates that were imported from an earlier
  // app contain the time of the win instead of midnight.
  for (const auto& [lastWin, streak] : {std::pair{R"("2026-03-10T00:00:00+02:00")", 3},
                                        {R"("2026-03-10T23:30:00+02:00")", 3},
                                        {R"("2026-03-09T23:30:00+02:00")", 1}}) {
    _preferences.SetText("trends_day_streak_last_win_date", lastWin);
    _preferences.SetText("trends_day_streak_streak", "2");
    _dates.SetTodayDate({2026, 3, 11});
    Win(Daily);
    EXPECT_EQ(_preferences.GetText("trends_day_streak_streak"), std::to_string(streak)) << lastWin;
  }
  const Milestones milestones{{1, 5}, {10, 0}};
  for (const int count : {1, 5, 10, 20}) EXPECT_TRUE(milestones.IsConfiguratedValue(count));
  for (const int count : {0, 2, 15}) EXPECT_FALSE(milestones.IsConfiguratedValue(count));
}

TEST_F(TrendsTest, TheWinRateIsToldWhenItHasRisenFromItsLastBase) {
  for (int game = 0; game < 49; ++game) Lose();
  for (const auto& [rate, line] :
       {std::pair{0.5f, ""}, {0.54f, ""}, {0.56789f, "Your win rate has risen to [56.78%]"}, {0.6f, ""}}) {
    _allTime = {.WinRate = rate};
    Win();
    EXPECT_EQ(Line(WinRateImprove), line);
  }
}

TEST_F(TrendsTest, AWeekNeedsFifteenGamesAndABetterRate) {
  _allTime = {.WinRate = 0.5f};
  for (const auto& [games, rate, isTold] :
       {std::tuple{14, 0.75f, false}, {15, 0.5f, false}, {15, 0.75f, true}}) {
    _week = {.GamesStarted = games, .WinRate = rate};
    EXPECT_EQ(Line(WeeklyWinRate), isTold ? "Your win rate this week is [25.00%] higher than usual" : "");
  }
  EXPECT_EQ(_askedWeek, (statistics::DateRange{base::DateTime(2026, 3, 9), base::DateTime(2026, 3, 16)}));
}

TEST_F(TrendsTest, TheFirstThatWasNotShownLastIsChosenAndKeptUntilTheNextGame) {
  _allTime = {.GamesWon = 5};
  Win(Hard, {90, 10});
  EXPECT_EQ(Show({GameType::SudokuOfTheDay}), "");
  EXPECT_EQ(Show(), "time_record");
  EXPECT_EQ(Show(Easy), "time_record");
  EXPECT_EQ(_preferences.GetText("last_trend_key_Default_Classic_Hard"), "30");
  Win(Hard, {80, 20});
  EXPECT_EQ(Show(), "points_record");
  Win();
  EXPECT_EQ(Show(), "win_games");

  _allTime = {.GamesWon = 6};
  for (int game = 0; game < 2; ++game) {  // only the number of wins may be shown twice in a row
    PassDays(2);
    Lose();
    _readings = 0;
    Win();
    EXPECT_EQ(Show(), "win_game");
    EXPECT_EQ(_readings, 1);
  }
  EXPECT_EQ(Line(WinGamesCount), "");

  _allTime = {.GamesWon = 10};
  _dailyWins = 4;
  Win(Daily);
  EXPECT_EQ(Line(WinGamesCount), "Games won on Hard: [4]");
}

TEST_F(TrendsTest, ClearingLeavesNothingStored) {
  const std::vector<std::string> keys{"trends_current_win_rate_Classic_Hard_games_count",
                                      "trends_current_win_rate_games_count",
                                      "trends_game_time_record",
                                      "trends_game_score_record_Classic_Hard",
                                      "trends_win_streak",
                                      "trends_win_streak_record",
                                      "trends_win_streak_record_current_value",
                                      "trends_win_streak_without_mistakes",
                                      "trends_mistakeless_games",
                                      "trends_day_streak_last_win_date",
                                      "trends_day_streak_streak",
                                      "trends_last_today_date_key",
                                      "trends_today_wins_key",
                                      "trends_yesterday_date_key",
                                      "trends_yesterday_wins_key",
                                      "last_trend_key_DailyChallenge"};
  for (const GameKind& kind : {Hard, Daily}) Win(kind, {50, 5, 0});
  Show(Daily);
  for (const std::string& key : keys) EXPECT_TRUE(_store.HasKey(key)) << key;
  _trends.Composite().ClearData();
  for (const std::string& key : keys) EXPECT_FALSE(_store.HasKey(key)) << key;
  EXPECT_EQ(Show(Daily), "time_record");
}

TEST_F(TrendsTest, AProviderNeedsItsConfigurationAndKeepsToItsGameTypes) {
  EXPECT_THROW(TrendProviderMock(Mock1, _services), std::invalid_argument);
  const TrendsConfigContainer config{{{Mock2, {{GameType::Default, false, true}}}}};
  const TrendServices services{_texts.localization, _store, _dates, _percentiles, config, {}};
  TrendProviderMock mock(Mock2, services);
  EXPECT_EQ(mock.TryGetCurrentTrend(Hard)->Description, "You have mock trend!");
  EXPECT_FALSE(mock.TryGetCurrentTrend(Daily));
  EXPECT_EQ(mock.GetDataKey(Hard, "_x"), "trends_mock2_Hard_x");
  EXPECT_EQ(mock.GetDataKey(Daily), "trends_mock2_DailyChallenge_Classic_Hard");

  TrendProviderComposite once(_store, {{GameType::Default, {&mock}}});
  once.SetLastSelectedTrend(Hard, Mock2);
  EXPECT_FALSE(once.TryGetCurrentTrend(Hard));
}

TEST_F(TrendsTest, StatisticsThatFailCostOnlyTheLine) {
  _services.Statistics = [](const auto&) -> std::optional<statistics::StatisticsData> {
    throw std::runtime_error("disk");
  };
  Trends failing(_services);
  _log.Expect("disk");
  EXPECT_FALSE(failing.TryGetCurrentTrend(Hard.GameType, Hard.GameMode, Hard.Difficulty));
}

TEST(TrendEvents, ReachAListenerOnceHoweverOftenItWasAdded) {
  struct Counter final : ITrendEventListener {
    void OnEvent(const game::TrendRawData&) override { ++events; }
    int events = 0;
  } counter;
  TrendEventObserver observer;
  observer.AddListener(counter);
  observer.AddListener(counter);
  observer.OnEvent({});
  EXPECT_EQ(counter.events, 1);
}

TEST(Percentiles, AreThoseOfTheFirstEntryThatReachesTheTime) {
  UsersBeatenTrendConfig config;
  DifficultyPercentiles& table = config.DifficultyPercentilesList.emplace_back();
  EXPECT_EQ(config.GetPercentile(Easy.Difficulty, 1), 100);
  for (const auto& [seconds, percentile] : {std::pair{50.0f, 5}, {90.0f, 50}, {60.0f, 5}})
    table.AddPercentile(seconds, percentile);
  for (const auto& [seconds, percentile] : {std::pair{1.0f, 5}, {60.0f, 5}, {61.0f, 50}, {91.0f, 100}})
    EXPECT_EQ(config.GetPercentile(Easy.Difficulty, seconds), percentile);
  EXPECT_EQ(config.GetPercentile(Hard.Difficulty, 1), 100);
  EXPECT_EQ(std::pair(table.GetValueByPercentile(50), table.GetValueByPercentile(6)),
            std::pair(90.0f, -1.0f));
}

}  // namespace
}  // namespace trends
