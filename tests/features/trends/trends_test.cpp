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
constexpr GameKind HardLevel{GameType::Default, base::GameMode::Classic, base::LevelDifficulty::Hard};
// This relies on the default values of GameKind. The percentile tests below also need a default
// DifficultyPercentiles to have the same difficulty.
constexpr GameKind EasyLevel{};
constexpr GameKind HardDailyChallenge{GameType::DailyChallenge, base::GameMode::Classic,
                                      base::LevelDifficulty::Hard};

// A test reports levels with Win and Lose, which pass them through _game to _trends. It then
// checks the text from GetTrendText, the id from SelectTrend or the values in _preferences.
// Statistics come from _allTime, _week and _dailyWins, which a test can change at any time.
class TrendsTest : public test::GameTest {
 protected:
  TrendsTest() {
    _dates.SetTodayDate({2026, 3, 15});  // a Sunday
    // A percentile is turned into the share of beaten players by subtracting it from 100. A time
    // of 30 seconds has percentile 79 and beats 21%, 40 seconds has 80 and beats 20%.
    _percentiles.DifficultyPercentilesList = {
        DifficultyPercentiles{.Difficulty = HardLevel.Difficulty,
                              .Percentiles = {{.Percentile = 10, .Value = 20},
                                              {.Percentile = 100 - 21, .Value = TimeThatBeats21Percent},
                                              {.Percentile = 100 - 20, .Value = TimeThatBeats20Percent}}}};
  }

  static constexpr float TimeThatBeats21Percent = 30, TimeThatBeats20Percent = 40;
  // The defaults keep a plain win from causing other trends: 100 seconds is above every percentile
  // limit, 0 points aren't a record, and one mistake ends a row of flawless wins. The time can
  // still be a record if no better one is stored.
  struct Result {
    float seconds = 100;
    int score = 0;
    int mistakes = 1;
  };
  // Reports a whole level as a series of separate calls. Only daily challenges get the additional
  // DcWin. The kind is remembered so that GetTrendText asks about the level that was won last.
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
  void Win(const GameKind& kind = HardLevel) { Win(kind, Result{}); }
  // Reports just the lost result of a hard level, without a start, time or score. _kind stays as
  // it is, so GetTrendText still asks about the last win.
  void Lose() { _game.Win(HardLevel.GameType, HardLevel.GameMode, HardLevel.Difficulty, false); }
  void AdvanceDays(int days) { _dates.SetTodayDate(_dates.Today().AddDays(days)); }

  // Returns the text of the trend `type` for the last level, with the highlighted part in brackets.
  std::string GetTrendText(TrendType type) {
    // An empty text means that the trend isn't offered for the last level, which is how the tests
    // check that it isn't shown. Asking this way doesn't mark a trend as selected.
    for (const TrendDataModel& model : _trends.Composite().GetAllTrends(_kind))
      if (model.TrendType == type)
        return base::Replace(base::Replace(model.Description, "<#FFD60A>", "["), "</color>", "]");
    return {};
  }
  // Selecting also stores the trend as the last one shown, so a call affects which trend the next
  // level can get. The result is the analytics id, or an empty string if there is no trend.
  std::string SelectTrend(const GameKind& kind = HardLevel) {
    const auto trend = _trends.TryGetCurrentTrend(kind.GameType, kind.GameMode, kind.Difficulty);
    if (trend) _trends.SetLastSelectedTrend(kind.GameType, kind.GameMode, kind.Difficulty, *trend);
    return trend ? trend->AnalyticsId : "";
  }

  // Members are initialised in the order of their declaration, and many are built from earlier
  // ones: _store from _preferences, _services from the seven members or texts before it, _trends
  // from _services and _game from _trends. Keep this order when adding or moving members.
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
  // A request with a start date is for the week, one without it is for all time. Only requests for
  // all time are counted, while the range of the last weekly request is kept for checking.
  std::optional<statistics::StatisticsData> ReadStatistics(const statistics::StatisticsParameters& request) {
    const bool isWeek = request.Range.From.has_value();
    if (!isWeek) {
      ++_statisticsRequests;
      return _allTime;
    }
    _requestedWeek = request.Range;
    return _week;
  }

  // The function reads the fixture's members when it is called, so a test can set the statistics
  // after the trends have been built.
  CachedStatistics _statistics{[this](const auto& request) { return ReadStatistics(request); }};
  TrendServices _services{_texts.localization,
                          _store,
                          _dates,
                          _percentiles,
                          _config,
                          _statistics,
                          [this](base::GameMode, base::LevelDifficulty) { return _dailyWins; }};
  Trends _trends{_services};
  game::TrendRegistrant _game{&_trends};
  GameKind _kind = HardLevel;
};

TEST_F(TrendsTest, RecordTimesAreComparedInWholeSeconds) {
  // Both times round to 3700 seconds, which is 61 minutes and 40 seconds. Without rounding, the
  // second time would be a new record by 0.9 seconds.
  constexpr float RoundedDownTo3700 = 3700.4f, RoundedUpTo3700 = 3699.5f;
  Win(HardLevel, {.seconds = RoundedDownTo3700, .score = 500});
  EXPECT_EQ(GetTrendText(TimeRecord), "New best time on Hard: [61:40]!");
  EXPECT_EQ(GetTrendText(ScoreRecord), "New best score on Hard: [500]!");
  Win(HardLevel, {.seconds = RoundedUpTo3700, .score = 500});
  EXPECT_EQ(GetTrendText(TimeRecord) + GetTrendText(ScoreRecord), "") << "the results are the same as before";
}

TEST_F(TrendsTest, EachDifficultyAndTheDailyChallengeHaveTheirOwnRecords) {
  Win(HardLevel, {.seconds = 3700, .score = 500});
  // 5000 seconds is slower than the hard level's 3700, so it is only a record because easy levels
  // are compared separately.
  Win(EasyLevel, {.seconds = 5000, .score = 0});
  EXPECT_NE(GetTrendText(TimeRecord), "") << "this is the first easy level";
  EXPECT_EQ(GetTrendText(ScoreRecord), "") << "0 points aren't a record";
  // The 900 points would beat the 500 of the hard level if both shared a record. The last check
  // below shows that 500 is still stored there.
  Win(HardDailyChallenge, {.seconds = 4000, .score = 900});
  EXPECT_EQ(_preferences.GetText("trends_game_time_record"), "4000") << "of daily challenges";
  EXPECT_EQ(_preferences.GetText("trends_game_time_record_Classic_Hard"), "3700");
  EXPECT_EQ(_preferences.GetText("trends_game_score_record_Classic_Hard"), "500");
}

TEST_F(TrendsTest, AResultIsComparedWithThePlayersAverages) {
  _allTime = {.AverageScore = 300, .AverageTime = 100.5f};
  // The time is 100.5 - 30.5 = 70 seconds faster, shown as 01:10, and the score is 320 - 300 = 20
  // higher.
  Win(HardLevel, {.seconds = 30.5f, .score = 320});
  EXPECT_EQ(GetTrendText(AverageTime), "[01:10] faster than your average");
  EXPECT_EQ(GetTrendText(AverageScore), "[20] above your average score");
  // Half a second faster than the average isn't enough for a trend, and neither is a score equal
  // to the average.
  Win(HardLevel, {.seconds = 100, .score = 300});
  EXPECT_EQ(GetTrendText(AverageTime), "");
  EXPECT_EQ(GetTrendText(AverageScore), "");
}

TEST_F(TrendsTest, BeatenPlayersAreOnlyShownIfTheyAreMoreThanAFifth) {
  Win(HardLevel, {.seconds = TimeThatBeats21Percent});
  EXPECT_EQ(GetTrendText(UsersBeaten), "Faster than [21%] of all players");
  // The limit itself is excluded: 40 seconds beats exactly 20%, and nothing is shown.
  Win(HardLevel, {.seconds = TimeThatBeats20Percent});
  EXPECT_EQ(GetTrendText(UsersBeaten), "");
  constexpr float SlowerThanEverybody = 100;
  Win(HardLevel, {.seconds = SlowerThanEverybody});
  EXPECT_EQ(GetTrendText(UsersBeaten), "");
}

TEST_F(TrendsTest, OnlyClassicLevelsAreComparedWithOtherPlayers) {
  // One second is below the lowest limit of 20 seconds, so a classic level would beat 90% of the
  // players. Only the game mode prevents the trend.
  Win({GameType::Default, base::GameMode::Killer, HardLevel.Difficulty}, {.seconds = 1});
  EXPECT_EQ(GetTrendText(UsersBeaten), "");
}

TEST_F(TrendsTest, AWinStreakIsShownFromTheSecondWinUntilALoss) {
  constexpr GameKind EventLevel{GameType::LiveOps};
  Win();
  EXPECT_EQ(GetTrendText(WinStreak), "");
  Win(HardDailyChallenge);
  EXPECT_EQ(GetTrendText(WinStreak), "[2] wins in a row!");
  Win();
  // Ordinary levels and daily challenges share one streak, so this is the third win.
  EXPECT_EQ(GetTrendText(WinStreakRecord), "Your longest winning streak:\u00A0[3]");
  Lose();
  // The loss sets the streak to 0 and the event level leaves it there. The last win makes it 1,
  // which is too short to show; if the event level counted, it would be 2.
  Win(EventLevel);
  Win();
  EXPECT_EQ(GetTrendText(WinStreak), "") << "event levels aren't counted";
  EXPECT_EQ(GetTrendText(WinStreakRecord), "");
}

TEST_F(TrendsTest, WinsWithoutMistakesAreCountedInARowAndInTotal) {
  constexpr GameKind EventLevel{GameType::LiveOps};
  constexpr Result WithoutMistakes{.mistakes = 0}, WithMistake{.mistakes = 1};
  Win(HardLevel, WithoutMistakes);
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes), "");
  Win(HardDailyChallenge, WithoutMistakes);
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes), "[2] flawless games in a row!");
  Win(HardLevel, WithMistake);
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes), "");
  EXPECT_EQ(GetTrendText(MistakelessGames), "");
  // This win starts a new row, the loss ends it, and the last win starts another at 1. The total
  // isn't reset by a mistake or a loss: two flawless wins before the mistake and two after it make
  // 4.
  Win(HardLevel, WithoutMistakes);
  Lose();
  Win(EventLevel, WithoutMistakes);
  Win(HardLevel, WithoutMistakes);
  EXPECT_EQ(GetTrendText(WinStreakWithoutMistakes), "") << "event levels aren't counted";
  EXPECT_EQ(GetTrendText(MistakelessGames), "Games won without a mistake:\u00A0[4]");
}

TEST_F(TrendsTest, StoredCountsDoNotOverflow) {
  const std::string_view keys[] = {"trends_win_streak", "trends_today_wins_key", "trends_mistakeless_games"};
  // Adding one to the largest int would overflow, so after the win each count must still be
  // positive.
  for (const std::string_view key : keys) _store.SetValue(key, std::numeric_limits<int>::max());
  _store.SetValue("trends_yesterday_wins_key", std::numeric_limits<int>::min());
  Win(HardLevel, {.mistakes = 0});
  // Called for the comparison with yesterday's wins, where subtracting the smallest int could
  // overflow as well. The text itself doesn't matter.
  GetTrendText(WinGamesToday);
  for (const std::string_view key : keys) EXPECT_GT(_store.GetValue(key, 0), 0) << key;
}

TEST_F(TrendsTest, TodaysWinsAreOnlyComparedWithYesterdays) {
  struct Day {
    int daysSinceLastWin, wins;
    std::string expectedText;
  };
  // The second day has 3 wins after 1, so 2 more. The third day has 3 after 3 and shows nothing.
  // The last one follows a day without wins, so its 2 wins are compared with 0 and not with the 3
  // of the last day played.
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
  // The streak goes 1, 2, 2, 3, 4, 1, 2. A second win on the same day doesn't raise it but still
  // shows it, 4 isn't a milestone, and skipping a day starts again at 1.
  for (const auto& [daysSinceLastWin, shownDays] :
       {std::pair{0, NotShown}, {1, 2}, {0, 2}, {1, 3}, {1, NotShown}, {2, NotShown}, {1, 2}}) {
    AdvanceDays(daysSinceLastWin);
    Win(HardDailyChallenge);
    const std::string expectedText =
        shownDays == NotShown ? "" : base::Format("Daily challenge solved [{0}] days in a row!", shownDays);
    EXPECT_EQ(GetTrendText(DaysStreak), expectedText);
  }
  // On a new day the streak of 2 isn't shown until that day's challenge has been won.
  AdvanceDays(1);
  EXPECT_EQ(GetTrendText(DaysStreak), "");
}

// The stored dates come from a time zone two hours ahead of UTC. Dates that were imported from an earlier app
// contain the time of the win instead of midnight.
TEST_F(TrendsTest, DaysInARowContinueAfterAChangeOfTheTimeZone) {
  // The calendar day as written must count. Midnight on 10 March at +02:00 is still 9 March in
  // UTC, and converting it would wrongly end the streak. 23:30 on 9 March is only 24.5 hours
  // before 11 March begins, but it is two calendar days back, so the streak restarts at 1.
  for (const auto& [lastWin, expectedDays] : {std::pair{R"("2026-03-10T00:00:00+02:00")", 3},
                                              {R"("2026-03-10T23:30:00+02:00")", 3},
                                              {R"("2026-03-09T23:30:00+02:00")", 1}}) {
    // The stored text is JSON, so the quotation marks are part of the value. Both values are
    // written again in each round, which removes the effect of the previous win.
    _preferences.SetText("trends_day_streak_last_win_date", lastWin);
    _preferences.SetText("trends_day_streak_streak", "2");
    _dates.SetTodayDate({2026, 3, 11});
    Win(HardDailyChallenge);
    EXPECT_EQ(_preferences.GetText("trends_day_streak_streak"), std::to_string(expectedDays)) << lastWin;
  }
}

TEST(TrendMilestones, AreListedOrRepeatTheLastInterval) {
  const Milestones milestones{{1, 5}, {10, 0}};
  // 20 is accepted although it isn't listed, while 15 is refused, so after 10 the steps are 10
  // wide. 0 isn't a milestone either.
  for (const int count : {1, 5, 10, 20}) EXPECT_TRUE(milestones.IsConfiguratedValue(count)) << count;
  for (const int count : {0, 2, 15}) EXPECT_FALSE(milestones.IsConfiguratedValue(count)) << count;
}

TEST_F(TrendsTest, TheWinRateIsShownEachTimeItHasRisenByFivePercentagePoints) {
  // The first win after these losses is level 50, the first one whose win rate is kept for
  // comparison.
  constexpr int LevelsBeforeTheWinRateCounts = 49;
  for (int level = 0; level < LevelsBeforeTheWinRateCounts; ++level) Lose();
  struct Case {
    const char* name;
    float winRate;
    const char* expectedText;
  };
  // The rate is compared with the one shown last, or with the first one if none was shown. 54%
  // isn't shown and so doesn't replace 50%, which lets 56.789% count as 6.789 points more. Then
  // 60% is only about 3.2 points above that. The shown rate is cut off after two decimals, not
  // rounded to 56.79%.
  const Case cases[] = {
      {"there is nothing to compare it with", 0.5f, ""},
      {"4 points more than the first time", 0.54f, ""},
      {"7 points more than the first time", 0.56789f, "Your win rate has risen to [56.78%]"},
      {"3 points more than shown before", 0.6f, ""}};
  for (const auto& [name, winRate, expectedText] : cases) {
    _allTime = {.WinRate = winRate};
    Win();
    EXPECT_EQ(GetTrendText(WinRateImprove), expectedText) << name;
  }
}

TEST_F(TrendsTest, TheWeeklyWinRateIsShownIfItIsHigherInAtLeastFifteenLevels) {
  _allTime = {.WinRate = 0.5f};
  _week = {.GamesStarted = 14, .WinRate = 0.75f};
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "");
  _week = {.GamesStarted = 15, .WinRate = 0.5f};
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "");
  _week = {.GamesStarted = 15, .WinRate = 0.75f};
  // The difference is in percentage points, 75 - 50 = 25, and not relative to the usual rate,
  // which would give 50%.
  EXPECT_EQ(GetTrendText(WeeklyWinRate), "Your win rate this week is [25.00%] higher than usual");
  // Today is Sunday 15 March, the last day of a week that starts on Monday. A week starting on
  // Sunday would give a different range.
  const base::DateTime monday(2026, 3, 9), nextMonday(2026, 3, 16);
  EXPECT_EQ(_requestedWeek, (statistics::DateRange{monday, nextMonday}));
}

TEST_F(TrendsTest, ATrendIsNotSelectedForTwoLevelsInARow) {
  constexpr const char* StoredIdOfTimeRecord = "30";
  _allTime = {.GamesWon = 5};
  Win(HardLevel, {.seconds = 90, .score = 10});
  EXPECT_EQ(SelectTrend({GameType::SudokuOfTheDay}), "") << "the puzzle of the day has no trends";
  EXPECT_EQ(SelectTrend(), "time_record");
  EXPECT_EQ(SelectTrend(EasyLevel), "time_record") << "the same trend is selected until the next level";
  EXPECT_EQ(_preferences.GetText("last_trend_key_Default_Classic_Hard"), StoredIdOfTimeRecord);
  // Both the time and the score are new records, but the time record was selected for the previous
  // level and is passed over.
  Win(HardLevel, {.seconds = 80, .score = 20});
  EXPECT_EQ(SelectTrend(), "points_record") << "the record time isn't shown again";
  // 100 seconds and 0 points beat neither record, so the number of wins is selected.
  Win();
  EXPECT_EQ(SelectTrend(), "win_games");
}

TEST_F(TrendsTest, OnlyTheNumberOfWinsIsShownTwiceInARow) {
  // Moving on by two days leaves a day without a win, which ends the streak of days, and the loss
  // ends the streak of wins.
  const auto endAllStreaks = [this] {
    AdvanceDays(2);
    Lose();
  };
  constexpr Result BetterThanLaterResults{.seconds = 80, .score = 20};
  // Later wins take 100 seconds and score 0 points, so after this one they can't set records that
  // would be selected first.
  Win(HardLevel, BetterThanLaterResults);
  constexpr int WinsWithoutMilestone = 6;
  _allTime = {.GamesWon = WinsWithoutMilestone};
  for (int level = 0; level < 2; ++level) {
    endAllStreaks();
    // Reset after the loss, so that only requests made by the win and the selection are counted.
    _statisticsRequests = 0;
    Win();
    EXPECT_EQ(SelectTrend(), "win_game");
    EXPECT_EQ(_statisticsRequests, 1) << "all trends share one request";
  }
  EXPECT_EQ(GetTrendText(WinGamesCount), "") << "the list of all trends never repeats the last one";
}

TEST_F(TrendsTest, WonDailyChallengesAreCountedByDifficulty) {
  _allTime = {.GamesWon = 10};
  // The trend must use this count for a daily challenge and not the 10 wins from the statistics.
  _dailyWins = 4;
  Win(HardDailyChallenge);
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
  // Both kinds are needed because they store values under different keys, with and without the
  // mode and difficulty. Winning without mistakes also creates the keys of the flawless wins.
  for (const GameKind& kind : {HardLevel, HardDailyChallenge})
    Win(kind, {.seconds = 50, .score = 5, .mistakes = 0});
  SelectTrend(HardDailyChallenge);
  // Checking first that each key exists keeps the check after clearing from passing just because a
  // key was renamed.
  for (const std::string& key : keys) EXPECT_TRUE(_store.HasKey(key)) << key;
  _trends.Composite().ClearData();
  for (const std::string& key : keys) EXPECT_FALSE(_store.HasKey(key)) << key;
  EXPECT_EQ(SelectTrend(HardDailyChallenge), "time_record")
      << "the trend of the current level stays the same";
}

TEST_F(TrendsTest, AProviderNeedsItsConfiguration) {
  // The configuration has no entry for Mock1, so the constructor throws instead of creating a
  // provider without settings.
  EXPECT_THROW(TrendProviderMock(Mock1, _services), std::invalid_argument);
}

// Tests a provider that is only configured for ordinary levels.
class TrendProviderTest : public TrendsTest {
 protected:
  const TrendProviderConfig _providerConfig{
      .TrendType = Mock2,
      .GameTypesConfigs = {GameTypeConfig{
          .GameType = GameType::Default, .UseGameModeSeparately = false, .UseDifficultySeparately = true}}};
  const TrendsConfigContainer _mockConfig{.TrendProviderConfigs = {_providerConfig}};
  const TrendServices _mockServices{_texts.localization, _store,      _dates, _percentiles,
                                    _mockConfig,         _statistics, {}};
  TrendProviderMock _provider{Mock2, _mockServices};
};

TEST_F(TrendProviderTest, SupportsOnlyItsGameTypes) {
  EXPECT_EQ(_provider.TryGetCurrentTrend(HardLevel)->Description, "You have mock trend!");
  EXPECT_FALSE(_provider.TryGetCurrentTrend(HardDailyChallenge));
}

TEST_F(TrendProviderTest, StoresValuesSeparatelyAsConfigured) {
  // The mode is left out of the key because only the difficulty is configured as separate. Game
  // types without a configuration get a key with type, mode and difficulty.
  EXPECT_EQ(_provider.GetDataKey(HardLevel, "_x"), "trends_mock2_Hard_x");
  EXPECT_EQ(_provider.GetDataKey(HardDailyChallenge), "trends_mock2_DailyChallenge_Classic_Hard");
}

TEST_F(TrendProviderTest, IsSkippedIfItsTrendWasShownLastTime) {
  // The composite gets a pointer to the fixture's provider, which outlives it. As this is the only
  // provider, skipping it leaves no trend.
  TrendProviderComposite providers(_store, {{GameType::Default, {&_provider}}});
  providers.SetLastSelectedTrend(HardLevel, Mock2);
  EXPECT_FALSE(providers.TryGetCurrentTrend(HardLevel));
}

TEST_F(TrendsTest, NoTrendIsShownIfTheStatisticsCannotBeRead) {
  _statistics = CachedStatistics(
      [](const auto&) -> std::optional<statistics::StatisticsData> { throw std::runtime_error("disk"); });
  // The exception must end up in the log and not reach the caller, who just gets no trend.
  _log.Expect("disk");
  EXPECT_FALSE(_trends.TryGetCurrentTrend(HardLevel.GameType, HardLevel.GameMode, HardLevel.Difficulty));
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

TEST(Percentiles, DependOnTheFirstTimeLimitThatIsNotExceeded) {
  constexpr int DefaultPercentile = 100;
  UsersBeatenTrendConfig config;
  // This reference points into the list, so adding another entry could make it invalid.
  DifficultyPercentiles& easyPercentiles = config.DifficultyPercentilesList.emplace_back();
  EXPECT_EQ(config.GetPercentile(EasyLevel.Difficulty, 1), DefaultPercentile);
  // The limits are added out of order on purpose: 60 seconds must find the limit 60 with
  // percentile 5, and not 90 with percentile 50, which was added earlier. A time equal to a limit
  // is still within it, and 91 seconds exceeds them all and gets the default of 100.
  for (const auto& [maxSeconds, percentile] : {std::pair{50.0f, 5}, {90.0f, 50}, {60.0f, 5}})
    easyPercentiles.AddPercentile(maxSeconds, percentile);
  for (const auto& [seconds, expectedPercentile] :
       {std::pair{1.0f, 5}, {60.0f, 5}, {61.0f, 50}, {91.0f, DefaultPercentile}})
    EXPECT_EQ(config.GetPercentile(EasyLevel.Difficulty, seconds), expectedPercentile) << seconds;
  EXPECT_EQ(config.GetPercentile(HardLevel.Difficulty, 1), DefaultPercentile);
}

TEST(Percentiles, HaveATimeLimitIfTheyAreListed) {
  constexpr float NoTimeLimit = -1;
  const DifficultyPercentiles percentiles{
      .Percentiles = {{.Percentile = 5, .Value = 60}, {.Percentile = 50, .Value = 90}}};
  EXPECT_EQ(percentiles.GetValueByPercentile(50), 90);
  // The percentile must match exactly: 6 lies between the listed 5 and 50, but no limit is
  // estimated for it.
  EXPECT_EQ(percentiles.GetValueByPercentile(6), NoTimeLimit);
}

}  // namespace
}  // namespace trends
