// End-to-end tests of the player's statistics.
#include "tests/support/scenario.h"

#include <cmath>

#include "core/services/project_context.h"
#include "features/statistics/rules/dc_statistics_provider.h"
#include "features/statistics/rules/page_features.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"

namespace statistics {
namespace {

using core::ProjectContext;
using testing::ElementsAre;
using Strings = std::vector<std::string>;

// The statistics that the game should show after the levels that were passed to `AddLevel`.
struct ExpectedStatistics {
  int started = 0, won = 0, wonWithoutMistakes = 0, streak = 0, bestStreak = 0, bestScore = 0;
  // The best time starts so high that the first win replaces it. It is meaningful only after a
  // win.
  double totalScore = 0, totalSeconds = 0, bestTime = 1e9;

  // Levels must be added in the order they were played, because a loss sets the streak back to 0.
  // A loss counts as started and changes no other total.
  void AddLevel(const test::FinishedLevel& level) {
    ++started;
    streak = level.isWon ? streak + 1 : 0;
    bestStreak = std::max(bestStreak, streak);
    if (!level.isWon) return;
    ++won;
    if (level.mistakes == 0) ++wonWithoutMistakes;
    totalScore += level.score;
    totalSeconds += level.seconds;
    bestScore = std::max(bestScore, level.score);
    bestTime = std::min<double>(bestTime, level.seconds);
  }
};

class StatisticsScenario : public test::ScenarioTest {
 protected:
  static inline const Strings StatisticsFeatures{"me", "statistics", "trends"};

  // Goes through the "me" tab, so the game must have been started with that feature.
  void OpenStatistics() {
    ToMenu();
    Tap("tab_me");
    Tap("me_statistics");
  }
  void SelectPeriod(const std::string& period) {
    Tap("filter");
    Tap(period);
  }
  // Scrolls to a panel and returns its value and, if there is one, the change since the previous period.
  Strings ReadPanel(const std::string& name) {
    Do("reveal " + name);
    return Texts(name + "/figures");
  }
  void SwipeToFirstPage() {
    // From the page for Hard, the first two swipes lead to Medium and Easy.
    for (int swipe = 0; swipe < 3; ++swipe) {  // the last swipe has no effect
      Do("drag pager 80 0 0.1");
      Wait(0.6);
    }
  }
  // Returns the name and difficulty of each analytics event about the statistics screen.
  Strings TakeStatisticsEvents() {
    Strings events;
    for (const test::Event& event : TakeEvents())
      if (event.name.starts_with("stats_"))
        events.push_back(event.name + " " + event.parameters.Get("difficulty").AsText().value());
    return events;
  }
  // Starts a level, waits `pauseSeconds` seconds and makes `mistakes` mistakes. Then wins the level, unless
  // three mistakes have lost it.
  test::FinishedLevel PlayLevel(double pauseSeconds, int mistakes) {
    NewGame();
    Wait(pauseSeconds);
    // Taken while the level is running, because the board scene may be gone once the level is
    // over. The pointer keeps the result readable.
    auto board = test::GetRunningBoard(*this);
    for (int i = 0; i < mistakes; ++i) test::EnterWrongDigit(*this);
    const bool isWon = mistakes < 3;
    if (isWon) Win();
    Wait(2);
    const game::LevelStatistics result = board->Data().Statistics;
    // Lets go of the model before the possible restart, so that nothing here holds on to the board
    // of the old game.
    board.reset();
    if (!isWon) KillAndStart();
    // The finish time stays unset, because `ExpectedStatistics` doesn't read it. Time and score
    // come from the game itself, so the test checks how they are summed up, not how they are
    // measured.
    return {.isWon = isWon, .seconds = result.TimePlayed, .score = result.Score, .mistakes = mistakes};
  }

  // Checks all panels of the open page. Each shows a value of `current`. All except the current win streak
  // also show the change since `previous`, if there is one.
  void ExpectPanels(const ExpectedStatistics& current, const ExpectedStatistics& previous) {
    // By default, nearbyint rounds halves to the even neighbour, as the panels do: 2.5 gives 2 and
    // 3.5 gives 4.
    const auto roundToInt = [](double value) { return static_cast<int>(std::nearbyint(value)); };
    const auto formatCount = [](int value) { return std::to_string(value); };
    // Changes can be negative, so the sign is written separately and the digits use absolute
    // values: -75 gives "-01:15".
    const auto formatTime = [](int seconds) {
      const std::string sign = seconds < 0 ? "-" : "";
      return base::Format("{0}{1:00}:{2:00}", sign, std::abs(seconds) / 60, std::abs(seconds) % 60);
    };
    // Expects a second text only if the two values differ. Win rates are compared unrounded, so a
    // tiny difference still shows a change of "0%". Times and averages are rounded by their
    // getters first, so differences that vanish in rounding show none. The texts may come in
    // either order.
    const auto expectPanel = [&](const std::string& panel, auto getValue, auto format) {
      Strings expectedTexts{format(getValue(current))};
      if (getValue(current) != getValue(previous))
        expectedTexts.push_back(format(getValue(current) - getValue(previous)));
      EXPECT_THAT(ReadPanel(panel), testing::UnorderedElementsAreArray(expectedTexts)) << panel;
    };
    using Expected = ExpectedStatistics;
    const auto getWinRate = [](const Expected& totals) { return 100.0 * totals.won / totals.started; };
    const auto formatPercent = [&](double percent) { return formatCount(roundToInt(percent)) + "%"; };
    const auto getBestTime = [&](const Expected& totals) { return roundToInt(totals.bestTime); };
    const auto getAverageTime = [&](const Expected& totals) {
      return roundToInt(totals.totalSeconds / totals.won);
    };
    const auto getAverageScore = [&](const Expected& totals) {
      return roundToInt(totals.totalScore / totals.won);
    };
    // Ignores its argument and returns the same streak for both periods, so no change is expected
    // for this panel.
    const auto getCurrentStreak = [&](const Expected&) { return current.streak; };
    expectPanel("games_started", std::mem_fn(&Expected::started), formatCount);
    expectPanel("games_won", std::mem_fn(&Expected::won), formatCount);
    expectPanel("win_rate", getWinRate, formatPercent);
    expectPanel("wins_without_mistakes", std::mem_fn(&Expected::wonWithoutMistakes), formatCount);
    expectPanel("best_time", getBestTime, formatTime);
    expectPanel("average_time", getAverageTime, formatTime);
    expectPanel("best_score", std::mem_fn(&Expected::bestScore), formatCount);
    expectPanel("average_score", getAverageScore, formatCount);
    expectPanel("win_streak", getCurrentStreak, formatCount);
    expectPanel("best_win_streak", std::mem_fn(&Expected::bestStreak), formatCount);
  }
};

// Plays on Sunday, Monday and Tuesday, so that both the days and the weeks have a predecessor to
// compare with. The totals of each period are collected along the way.
TEST_F(StatisticsScenario, ShowsCorrectFiguresAfterSeveralDays) {
  // Each session starts around 01:00 local time, when UTC is still on the day before. By UTC,
  // Monday's first levels would fall on Sunday and thus into last week.
  SetNow({2026, 3, 7, 16, 0, 0, base::DateKind::Utc});  // 01:00 on Sunday in local time
  Start({.options = "--zone +09:00", .features = StatisticsFeatures});
  ExpectedStatistics all, lastWeek, thisWeek, monday, tuesday;
  using Periods = std::initializer_list<ExpectedStatistics*>;
  // Adds the result to the named periods and to the overall totals. Each period counts its own
  // streaks from zero.
  const auto playLevel = [&](Periods periods, double pauseSeconds, int mistakes) {
    const test::FinishedLevel level = PlayLevel(pauseSeconds, mistakes);
    for (ExpectedStatistics* period : periods) period->AddLevel(level);
    all.AddLevel(level);
  };
  playLevel({&lastWeek}, 9, 0);
  // Three mistakes lose the level, so last week has two started levels and one win.
  playLevel({&lastWeek}, 1, 3);
  // The first change of day happens with a restart, the second one below without.
  KillAndStart(test::Day);
  playLevel({&thisWeek, &monday}, 14, 2);
  playLevel({&thisWeek, &monday}, 2, 0);
  ToMenu();
  StayAwayFor(test::Day);
  playLevel({&thisWeek, &tuesday}, 5, 1);
  playLevel({&thisWeek, &tuesday}, 1, 3);
  playLevel({&thisWeek, &tuesday}, 20, 0);
  NewGame();  // this level stays in progress
  test::EnterCorrectDigit(*this);
  // The unfinished level counts as started but leaves wins and streaks alone. Tuesday now has 4
  // started levels and 2 wins, which is 50%, against 100% on Monday.
  for (ExpectedStatistics* period : {&all, &thisWeek, &tuesday}) ++period->started;

  OpenStatistics();
  // All time has no previous period, so no panel may show a change.
  ExpectPanels(all, all);
  SelectPeriod("period_today");
  ExpectPanels(tuesday, monday);
  SelectPeriod("period_week");
  ExpectPanels(thisWeek, lastWeek);
  // No medium level was played, so this page has no figures.
  Tap("statistics_medium");
  EXPECT_TRUE(Sees("nothing_yet"));
  EXPECT_FALSE(Sees("games")) << "there is nothing to show";
}

// Three pages cover three situations: a win outside the period with a loss in it, a win outside
// the period with nothing in it, and a loss without any win.
TEST_F(StatisticsScenario, ShowAllRowsInEachPeriodAfterTheFirstWin) {
  using enum base::LevelDifficulty;
  Start({.features = StatisticsFeatures});
  // Seven days ago is neither today nor yesterday, so the old wins appear neither in the selected
  // period nor in the one it is compared with.
  const base::DateTime lastWeek = Now().AddDays(-7);
  test::AddFinishedLevels(ProjectContext::Get<core::DbProvider>(),
                          {{.finishTime = lastWeek},
                           {.finishTime = Now(), .isWon = false},
                           {.finishTime = lastWeek, .difficulty = Medium},
                           {.finishTime = Now(), .isWon = false, .difficulty = Hard}});
  OpenStatistics();
  SelectPeriod("period_today");
  const auto expectPage = [this](const std::string& gamesWon, const std::string& winRate) {
    EXPECT_THAT(ReadPanel("games_won"), ElementsAre(gamesWon));
    EXPECT_THAT(ReadPanel("win_rate"), ElementsAre(winRate));
  };
  const Strings emptyTimeCard{"Time", "-"};
  // Today has one started level and no win, so the rate is a real 0%. The time still shows a dash,
  // because no win supplies one.
  expectPage("0", "0%");
  EXPECT_EQ(Texts("time"), emptyTimeCard);
  EXPECT_FALSE(Sees("nothing_yet"));
  Tap("statistics_medium");
  // Nothing was started today, so there is no data and the rows show dashes. They stay visible,
  // because a medium level was won earlier.
  expectPage("-", "-");
  EXPECT_EQ(Texts("time"), emptyTimeCard);
  EXPECT_FALSE(Sees("nothing_yet"));
  Tap("statistics_hard");
  // A page without any win shows the message and the counts, but no rate or time.
  EXPECT_TRUE(Sees("nothing_yet")) << "no level of this difficulty has been won";
  EXPECT_THAT(ReadPanel("games_started"), ElementsAre("1"));
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("0"));
  EXPECT_FALSE(Sees("win_rate"));
  EXPECT_FALSE(Sees("time"));
}

class StatisticsAfterHardWin : public StatisticsScenario {
 protected:
  // The hard level is won last, so its page is the one that opens. The final TakeEvents drops what
  // was reported so far, so later checks see just the events of the test itself.
  void WinEasyAndHardLevelAndOpenStatistics() {
    Start();
    PlayAndWin("easy");
    PlayAndWin("hard");
    Wait(5);  // the win screen scrolls to its animated widgets
    Tap("all_statistics");
    EXPECT_EQ(Screen(), "statistics");
    TakeEvents();
  }
};

TEST_F(StatisticsAfterHardWin, OpenAtThePageOfTheWonLevel) {
  WinEasyAndHardLevelAndOpenStatistics();
  SaveScreenshot("statistics_window");
  Tap("reset");
  EXPECT_TRUE(Sees("Your statistics for Hard will be lost."));
  // Closes the question without a reset. The next Back leaves the statistics and returns to the
  // win screen.
  Back();
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("1")) << "the reset was cancelled";
  Back();
  EXPECT_EQ(Screen(), "st_win");
}

TEST_F(StatisticsAfterHardWin, AreOnlyResetOnTheOpenPage) {
  WinEasyAndHardLevelAndOpenStatistics();
  Tap("reset");
  Tap("accept");
  EXPECT_TRUE(Sees("nothing_yet"));
  // No question opens this time, since the page is already empty.
  Tap("reset");
  EXPECT_EQ(Screen(), "statistics") << "there is nothing left to reset";
  SwipeToFirstPage();
  // The easy win is still there, so the reset touched the hard page alone.
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("1"));
}

TEST_F(StatisticsAfterHardWin, ReportResetsAndPageChanges) {
  WinEasyAndHardLevelAndOpenStatistics();
  Tap("reset");
  Back();
  Tap("reset");
  Tap("accept");
  Tap("reset");
  SwipeToFirstPage();
  // Page changes carry the difficulty of the page that was reached. The third swipe changes no
  // page and therefore adds no event.
  EXPECT_THAT(
      TakeStatisticsEvents(),
      ElementsAre("stats_screen_reset hard", "stats_screen_reset_cancel hard", "stats_screen_reset hard",
                  "stats_screen_reset_confirm hard", "stats_dif_change medium", "stats_dif_change easy"))
      << "the third tap isn't reported, because there is nothing left to reset";
}

TEST_F(StatisticsScenario, AMarkShowsThatAPeriodIsSelected) {
  Start();
  PlayAndWin("easy");
  Wait(5);  // the win screen scrolls to its animated widgets
  Tap("all_statistics");
  // Drops the events of the level and of opening the screen.
  TakeEvents();
  SelectPeriod("period_month");
  EXPECT_TRUE(Sees("filter/dot"));
  Tap("filter");
  Back();
  // The mark is for a restricted period, so choosing all time removes it.
  SelectPeriod("period_all");
  EXPECT_FALSE(Sees("filter/dot"));
  EXPECT_THAT(TakeStatisticsEvents(), ElementsAre("stats_time_change easy", "stats_time_change easy"))
      << "closing the filter without a choice isn't reported";
}

// Wins one puzzle of the day and two daily challenges on consecutive days, and then checks that
// each kind appears only in its own figures.
TEST_F(StatisticsScenario, CountDailyChallengesAndThePuzzleOfTheDaySeparately) {
  Start();
  const auto winTodaysLevel = [this](const std::string& button, double pauseSeconds,
                                     const std::string& winScreen) {
    ToMenu();
    Tap(button, 2);
    GetTo("st_game");
    Wait(pauseSeconds);
    Win();
    GetTo(winScreen);
    Wait(3);
  };
  winTodaysLevel("banner_daily", 0, "dc_win_screen");
  winTodaysLevel("puzzle_of_the_day", 0, "sd_win");
  // The test can't know this difficulty in advance. It is taken from the level that was just
  // played and later selects the page to check.
  const base::LevelDifficulty puzzleDifficulty =
      ProjectContext::Get<game::CrossSceneData>().Config.Difficulty;
  EXPECT_FALSE(Sees("user_progress"));
  KillAndStart(test::Day);
  winTodaysLevel("banner_daily", 20, "dc_win_screen");  // too slow for a record
  Do("reveal trend");
  EXPECT_EQ(Read("trend"), "Daily challenge solved 2 days in a row!");
  Do("reveal user_progress");  // scrolls past the team race widget
  EXPECT_TRUE(Sees("user_progress"));

  Tap("all_statistics", 1);
  // Two challenges were won on two days in a row, so these panels agree on 2. Counting the puzzle
  // too would make 3 games.
  for (const char* panel : {"games_started", "games_won", "days_streak", "win_streak"})
    EXPECT_THAT(ReadPanel(panel), ElementsAre("2")) << panel;
  Tap("statistics_" + base::ToLower(base::NameOf(puzzleDifficulty)));
  // The puzzle has its own row and doesn't count as a started game of its difficulty.
  EXPECT_THAT(ReadPanel("games_started"), ElementsAre("0"));
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), ElementsAre("1"));
  EXPECT_THAT(Texts("time"), ElementsAre("Time", "-"));
  SelectPeriod("period_today");
  // The puzzle was won yesterday, so today shows 0 and a change of -1.
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), testing::UnorderedElementsAre("0", "-1"));
  Tap("reset");
  Tap("accept");
  // The reset also covers the puzzle of the day, which was the one win on this page.
  EXPECT_TRUE(Sees("nothing_yet"));
}

TEST_F(StatisticsScenario, HaveTheirOwnTabWithoutTheMeTab) {
  Start({.features = Strings{"statistics"}});
  // The second visit checks that the tab behaves the same after a return to the menu. The stack
  // holds a single screen each time, so the tab replaces the menu instead of opening on top of it.
  for (int visit = 0; visit < 2; ++visit) {
    ToMenu();
    EXPECT_THAT(Stack(), ElementsAre("start"));
    Tap("tab_statistics");
    EXPECT_THAT(Stack(), ElementsAre("statistics"));
    EXPECT_FALSE(Sees("close"));
    EXPECT_FALSE(Sees("statistics_daily"));
    SaveScreenshot("statistics_tab");
  }
}

TEST_F(StatisticsScenario, ShowDashesAfterDatabaseErrorsAndReportNoReset) {
  Start({.features = StatisticsFeatures});
  auto& database = ProjectContext::Get<core::DbProvider>();
  test::AddFinishedLevels(database, {{Now()}});
  OpenStatistics();
  // The table is dropped after the screen has opened, so the page has loaded its win and the reset
  // can still be chosen.
  database.DoCommand([](core::DbCommand& command) { command.Execute("DROP TABLE statistics"); });
  // This number covers the failing queries of the steps below. It has to be adjusted if those
  // steps run more or fewer queries on the dropped table.
  constexpr int FailedQueries = 4;
  for (int query = 0; query < FailedQueries; ++query) ExpectError("no such table");
  Tap("reset");
  Tap("accept");
  // The confirmation is reported after a successful reset, and this one failed.
  EXPECT_THAT(TakeEvents("stats_screen_reset_confirm"), testing::IsEmpty());
  SelectPeriod("period_year");
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("-"));
}

// The player has won one puzzle of the day, which was today's.
struct OnePuzzleWonToday final : ISudokuOfTheDayStatistics {
  bool IsAvailable() const override { return true; }
  // A previous period has an end and a current one doesn't. The current period therefore gets 1
  // and the previous one 0, which the panel shows as "1" with a change of "1".
  int GetValue(base::LevelDifficulty, const DateRange& range) const override { return range.To ? 0 : 1; }
  void ClearStatistics(base::GameMode, base::LevelDifficulty) override {}
};

// The parameter is the player whose device the test runs with, and its name goes into the names of
// the screenshots.
class StatisticsOnDevices : public StatisticsScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(StatisticsOnDevices, ShowPanelsAndAPageForEachActiveFeature) {
  Start({.player = &GetParam(), .features = StatisticsFeatures});
  auto& database = ProjectContext::Get<core::DbProvider>();
  // The enabled features include neither daily challenges nor the puzzle of the day, so their
  // providers are bound by hand. This has to happen before the statistics are opened.
  ProjectContext::Current()->Services().Bind(std::make_unique<DcStatisticsProvider>(database));
  ProjectContext::Current()->Services().Bind<ISudokuOfTheDayStatistics>(
      std::make_unique<OnePuzzleWonToday>());
  // 300 levels at ten-minute intervals span almost 50 hours, so both today and yesterday have
  // levels. A difficulty count of 1 makes them all easy.
  test::AddFinishedLevels(database, test::MakeFinishedLevels(300, 1, Now()));
  // The single challenge was won yesterday, which still counts as a streak of one day.
  test::AddFinishedLevels(database,
                          {{.finishTime = Now().AddDays(-1), .type = base::GameType::DailyChallenge}});
  const auto saveScreenshot = [this](const std::string& name) {
    SaveScreenshot("statistics_" + name + "_" + GetParam().name);
  };

  OpenStatistics();
  Tap("filter");
  saveScreenshot("filter");
  Tap("period_today");
  saveScreenshot("page");
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), ElementsAre("1", "1"));
  Tap("reset");
  saveScreenshot("reset");
  // Leaves the question without a reset.
  Tap("close");
  SelectPeriod("period_all");
  Tap("statistics_daily");
  saveScreenshot("daily");
  EXPECT_THAT(ReadPanel("days_streak"), ElementsAre("1"));
  // Drags the page upwards to its lower end, where the last panel is visible and the reset button
  // is not.
  Do("drag pager 0 -400 0.3");
  Wait(1);
  EXPECT_TRUE(Sees("best_win_streak"));
  EXPECT_FALSE(Sees("reset"));
  Quit();
}
// Runs the test once for each entry of `test::Players`.
INSTANTIATE_TEST_SUITE_P(Players, StatisticsOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace statistics
