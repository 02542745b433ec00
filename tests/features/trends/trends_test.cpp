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
constexpr GameKind DailyChallenge{GameType::DailyChallenge, base::GameMode::Classic,
                                  base::LevelDifficulty::Hard};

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
  void AdvanceDays(int days) { _dates.SetTodayDate(_dates.Today().AddDays(days)); }

  // Returns the text of the trend `type` for the last level, with the highlighted part in brackets.
  std::string GetTrendText(TrendType type) {
    for (const TrendDataModel& model : _trends.Composite().GetAllTrends(_kind))
      if (model.TrendType == type)
        return base::Replace(base::Replace(model.Description, "<#FFD60A>", "["), "</color>", "]");
    return {};
  }
  std::string SelectTrend(const GameKind& kind = Hard) {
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
  statistics::DateRange _requestedWeek;
  int _statisticsRequests = 0;
  int _dailyWins = 0;  // daily challenges won at the level's difficulty
  std::optional<statistics::StatisticsData> ReadStatistics(const statistics::StatisticsParameters& request) {
    const bool isWeek = request.Range.From.has_value();
    if (!isWeek) {
      ++_statisticsRequests;
      return _allTime;
    }
    _requestedWeek = request.Range;
    return _week;
  }

  TrendServices _services{_texts.localization,
                          _store,
                          _dates,
                          _percentiles,
                          _config,
                          [this](const auto& request) { return ReadStatistics(request); },
                          [this](base::GameMode, base::LevelDifficulty) { return _dailyWins; }};
  Trends _trends{_services};
  game::TrendRegistrant _game{&_trends};
  GameKind _kind = Hard;
};

TEST_F(TrendsTest, RecordsHaveWholeSecondsAndBelongToADifficulty) {
  Win(Hard, {3700.4f, 500});
  EXPECT_EQ(GetTrendText(TimeRecord), "New best time on Hard: [61:40]!");
  EXPECT_EQ(GetTrendText(ScoreRecord), "New best score on Hard: [500]!");
  Win(Hard, {3699.5f, 500});
  EXPECT_EQ(GetTrendText(TimeRecord) + GetTrendText(ScoreRecord), "");
  Win(Easy, {5000, 0});
  EXPECT_NE(GetTrendText(TimeRecord), "");
  EXPECT_EQ(GetTrendText(ScoreRecord), "");
  Win(DailyChallenge, {4000, 900});
  EXPECT_EQ(_preferences.GetText("trends_game_time_record_Classic_Hard"), "3700");
  EXPECT_EQ(_preferences.GetText("trends_game_time_record"), "4000");
  EXPECT_EQ(_preferences.GetText("trends_game_score_record_Classic_Hard"), "500");
}

TEST_F(TrendsTest, AResultIsComparedWithAveragesAndOtherPlayers) {
  _allTime = {.AverageScore = 300, .AverageTime = 100.5f};
  Win(Hard, {30.5f, 320});
  EXPECT_EQ(GetTrendText(AverageTime), "[01:10] faster than your average");
  EXPECT_EQ(GetTrendText(AverageScore), "[20] above your average score");
  EXPECT_EQ(GetTrendText(UsersBeaten), "Faster than [21%] of all players");
  Win(Hard, {31});
  EXPECT_EQ(GetTrendText(UsersBeaten), "");
  Win(Hard, {100, 300});
  EXPECT_EQ(GetTrendText(AverageTime) + GetTrendText(AverageScore) + GetTrendText(UsersBeaten), "");
  Win({GameType::Default, base::GameMode::Killer, Hard.Difficulty}, {1});
  EXPECT_EQ(GetTrendText(UsersBeaten), "");
}

TEST_F(TrendsTest, StreaksEndWithALossOrAMistake) {
  Win(Hard, {.mistakes = 0});
  EXPECT_EQ(GetTrendText(WinStreak) + GetTrendText(WinStreakWithoutMistakes), "");
  Win(DailyChallenge, {.mistakes = 0});
  EXPECT_EQ(GetTrendText(WinStreak), "[2] wins in a row!");
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes), "[2] flawless games in a row!");
  Win();
  EXPECT_EQ(GetTrendText(WinStreakRecord), "Your longest winning streak:\u00A0[3]");
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes) + GetTrendText(MistakelessGames), "");
  Win(Hard, {.mistakes = 0});
  Lose();
  Win({GameType::LiveOps}, {.mistakes = 0});
  Win(Hard, {.mistakes = 0});
  EXPECT_EQ(GetTrendText(WinStreak) + GetTrendText(WinStreakRecord) + GetTrendText(WinStreakWithoutMistakes),
            "");
  EXPECT_EQ(GetTrendText(MistakelessGames), "Games won without a mistake:\u00A0[4]");
}

TEST_F(TrendsTest, StoredCountsDoNotOverflow) {
  const std::string_view keys[] = {"trends_win_streak", "trends_today_wins_key", "trends_mistakeless_games"};
  for (const std::string_view key : keys) _store.SetValue(key, std::numeric_limits<int>::max());
  _store.SetValue("trends_yesterday_wins_key", std::numeric_limits<int>::min());
  Win(Hard, {.mistakes = 0});
  GetTrendText(WinGamesToday);
  for (const std::string_view key : keys) EXPECT_GT(_store.GetValue(key, 0), 0) << key;
}

TEST_F(TrendsTest, TodaysWinsAreOnlyComparedWithYesterdays) {
  struct Day {
    int daysSinceLastWin, wins;
    std::string expectedText;
  };
  const Day days[] = {{0, 1, ""},
                      {1, 3, "[3] wins today, [2] more than yesterday"},
                      {1, 3, ""},
                      {2, 2, "[2] wins today, [2] more than yesterday"}};
  for (const auto& [daysSinceLastWin, wins, expectedText] : days) {
    AdvanceDays(daysSinceLastWin);
    for (int win = 0; win < wins; ++win) Win();
    EXPECT_EQ(GetTrendText(WinGamesToday), expectedText);
  }
}

TEST_F(TrendsTest, DaysInARowAreCountedOnceAndShownAtMilestones) {
  constexpr int NotShown = 0;
  for (const auto& [daysSinceLastWin, shownDays] :
       {std::pair{0, NotShown}, {1, 2}, {0, 2}, {1, 3}, {1, NotShown}, {2, NotShown}, {1, 2}}) {
    AdvanceDays(daysSinceLastWin);
    Win(DailyChallenge);
    const std::string expectedText =
        shownDays == NotShown ? "" : base::Format("Daily challenge solved [{0}] days in a row!", shownDays);
    EXPECT_EQ(GetTrendText(DaysStreak), expectedText);
  }
  AdvanceDays(1);
  EXPECT_EQ(GetTrendText(DaysStreak), "");
}

// The stored dates come from a time zone two hours ahead of UTC. Dates that were imported from an earlier app
// contain the time of the win instead of midnight.
TEST_F(TrendsTest, DaysInARowContinueAfterAChangeOfTheTimeZone) {
  for (const auto& [lastWin, expectedDays] : {std::pair{R"("2026-03-10T00:00:00+02:00")", 3},
                                              {R"("2026-03-10T23:30:00+02:00")", 3},
                                              {R"("2026-03-09T23:30:00+02:00")", 1}}) {
    _preferences.SetText("trends_day_streak_last_win_date", lastWin);
    _preferences.SetText("trends_day_streak_streak", "2");
    _dates.SetTodayDate({2026, 3, 11});
    Win(DailyChallenge);
    EXPECT_EQ(_preferences.GetText("trends_day_streak_streak"), std::to_string(expectedDays)) << lastWin;
  }
}

TEST(TrendMilestones, AreListedOrRepeatTheLastInterval) {
  const Milestones milestones{{1, 5}, {10, 0}};
  for (const int count : {1, 5, 10, 20}) EXPECT_TRUE(milestones.IsConfiguratedValue(count)) << count;
  for (const int count : {0, 2, 15}) EXPECT_FALSE(milestones.IsConfiguratedValue(count)) << count;
}

TEST_F(TrendsTest, TheWinRateIsShownWhenItHasRisenSinceItWasLastStored) {
  constexpr int LevelsBeforeTheWinRateCounts = 49;
  for (int level = 0; level < LevelsBeforeTheWinRateCounts; ++level) Lose();
  for (const auto& [winRate, expectedText] :
       {std::pair{0.5f, ""}, {0.54f, ""}, {0.56789f, "Your win rate has risen to [56.78%]"}, {0.6f, ""}}) {
    _allTime = {.WinRate = winRate};
    Win();
    EXPECT_EQ(GetTrendText(WinRateImprove), expectedText);
  }
}

TEST_F(TrendsTest, TheWeeklyWinRateIsShownIfItIsHigherInAtLeastFifteenLevels) {
  _allTime = {.WinRate = 0.5f};
  _week = {.GamesStarted = 14, .WinRate = 0.75f};
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "");
  _week = {.GamesStarted = 15, .WinRate = 0.5f};
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "");
  _week = {.GamesStarted = 15, .WinRate = 0.75f};
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "Your win rate this week is [25.00%] higher than usual");
  const base::DateTime monday(2026, 3, 9), nextMonday(2026, 3, 16);
  EXPECT_EQ(_requestedWeek, (statistics::DateRange{monday, nextMonday}));
}

TEST_F(TrendsTest, TheFirstTrendThatWasNotShownLastTimeIsSelectedUntilTheNextLevel) {
  _allTime = {.GamesWon = 5};
  Win(Hard, {.seconds = 90, .score = 10});
  EXPECT_EQ(SelectTrend({GameType::SudokuOfTheDay}), "");
  EXPECT_EQ(SelectTrend(), "time_record");
  EXPECT_EQ(SelectTrend(Easy), "time_record");
  EXPECT_EQ(_preferences.GetText("last_trend_key_Default_Classic_Hard"), "30");
  Win(Hard, {.seconds = 80, .score = 20});
  EXPECT_EQ(SelectTrend(), "points_record");
  Win();
  EXPECT_EQ(SelectTrend(), "win_games");
}

TEST_F(TrendsTest, OnlyTheNumberOfWinsIsShownTwiceInARow) {
  Win(Hard, {.seconds = 80, .score = 20});
  _allTime = {.GamesWon = 6};
  for (int level = 0; level < 2; ++level) {
    AdvanceDays(2);
    Lose();
    _statisticsRequests = 0;
    Win();
    EXPECT_EQ(SelectTrend(), "win_game");
    EXPECT_EQ(_statisticsRequests, 1);
  }
  EXPECT_EQ(GetTrendText(WinGamesCount), "");
}

TEST_F(TrendsTest, WonDailyChallengesAreCountedByDifficulty) {
  _allTime = {.GamesWon = 10};
  _dailyWins = 4;
  Win(DailyChallenge);
  EXPECT_EQ(GetTrendText(WinGamesCount), "Games won on Hard: [4]");
}

TEST_F(TrendsTest, ClearingDeletesAllStoredValues) {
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
  for (const GameKind& kind : {Hard, DailyChallenge}) Win(kind, {50, 5, 0});
  SelectTrend(DailyChallenge);
  for (const std::string& key : keys) EXPECT_TRUE(_store.HasKey(key)) << key;
  _trends.Composite().ClearData();
  for (const std::string& key : keys) EXPECT_FALSE(_store.HasKey(key)) << key;
  EXPECT_EQ(SelectTrend(DailyChallenge), "time_record");
}

TEST_F(TrendsTest, AProviderNeedsItsConfigurationAndSupportsOnlyItsGameTypes) {
  EXPECT_THROW(TrendProviderMock(Mock1, _services), std::invalid_argument);
  const TrendsConfigContainer config{{{Mock2, {{GameType::Default, false, true}}}}};
  const TrendServices services{_texts.localization, _store, _dates, _percentiles, config, {}};
  TrendProviderMock provider(Mock2, services);
  EXPECT_EQ(provider.TryGetCurrentTrend(Hard)->Description, "You have mock trend!");
  EXPECT_FALSE(provider.TryGetCurrentTrend(DailyChallenge));
  EXPECT_EQ(provider.GetDataKey(Hard, "_x"), "trends_mock2_Hard_x");
  EXPECT_EQ(provider.GetDataKey(DailyChallenge), "trends_mock2_DailyChallenge_Classic_Hard");

  TrendProviderComposite onlyProvider(_store, {{GameType::Default, {&provider}}});
  onlyProvider.SetLastSelectedTrend(Hard, Mock2);
  EXPECT_FALSE(onlyProvider.TryGetCurrentTrend(Hard)) << "its trend was shown last time";
}

TEST_F(TrendsTest, NoTrendIsShownIfTheStatisticsCannotBeRead) {
  _services.Statistics = [](const auto&) -> std::optional<statistics::StatisticsData> {
    throw std::runtime_error("disk");
  };
  Trends trends(_services);
  _log.Expect("disk");
  EXPECT_FALSE(trends.TryGetCurrentTrend(Hard.GameType, Hard.GameMode, Hard.Difficulty));
}

TEST(TrendEvents, AreSentOnceToAListenerThatWasAddedTwice) {
  struct CountingListener final : ITrendEventListener {
    void OnEvent(const game::TrendRawData&) override { ++receivedEvents; }
    int receivedEvents = 0;
  } listener;
  TrendEventObserver observer;
  observer.AddListener(listener);
  observer.AddListener(listener);
  observer.OnEvent({});
  EXPECT_EQ(listener.receivedEvents, 1);
}

TEST(Percentiles, BelongToTheFirstEntryThatReachesTheTime) {
  constexpr int WithoutEntry = 100;
  UsersBeatenTrendConfig config;
  DifficultyPercentiles& easyPercentiles = config.DifficultyPercentilesList.emplace_back();
  EXPECT_EQ(config.GetPercentile(Easy.Difficulty, 1), WithoutEntry);
  easyPercentiles.AddPercentile(50, 5);
  easyPercentiles.AddPercentile(90, 50);
  easyPercentiles.AddPercentile(60, 5);
  for (const auto& [seconds, expectedPercentile] :
       {std::pair{1.0f, 5}, {60.0f, 5}, {61.0f, 50}, {91.0f, WithoutEntry}})
    EXPECT_EQ(config.GetPercentile(Easy.Difficulty, seconds), expectedPercentile);
  EXPECT_EQ(config.GetPercentile(Hard.Difficulty, 1), WithoutEntry);
  EXPECT_EQ(easyPercentiles.GetValueByPercentile(50), 90);
  constexpr float UnknownPercentile = -1;
  EXPECT_EQ(easyPercentiles.GetValueByPercentile(6), UnknownPercentile);
}

}  // namespace
}  // namespace trends
