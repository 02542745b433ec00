// Tests the statistics by playing the complete game.
#include "tests/support/scenario.h"

#include <cmath>

#include "core/services/project_context.h"
#include "features/statistics/rules/dc_statistics_provider.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/features/statistics/fakes.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"

namespace statistics {
namespace {

using core::ProjectContext;
using testing::ElementsAre;
using Strings = std::vector<std::string>;

// Adds up the statistics that are expected after some levels.
struct Tally {
  int started = 0, won = 0, wonWithoutMistakes = 0, streak = 0, bestStreak = 0, bestScore = 0;
  double scores = 0, seconds = 0, bestTime = 1e9;

  void Add(const test::FinishedLevel& game) {
    ++started;
    streak = game.isWon ? streak + 1 : 0;
    bestStreak = std::max(bestStreak, streak);
    if (!game.isWon) return;
    ++won;
    wonWithoutMistakes += game.mistakes == 0;
    scores += game.score;
    seconds += game.seconds;
    bestScore = std::max(bestScore, game.score);
    bestTime = std::min<double>(bestTime, game.seconds);
  }
};

class StatisticsScenario : public test::ScenarioTest {
 protected:
  static inline const Strings StatisticsFeatures{"me", "statistics", "trends"};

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

  // Plays a level with `mistakes` mistakes, after a pause of `pauseSeconds` seconds. Three mistakes lose the
  // level.
  test::FinishedLevel Play(double pauseSeconds, int mistakes) {
    NewGame();
    Wait(pauseSeconds);
    auto board = Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
    for (int i = 0; i < mistakes; ++i) test::EnterWrongDigit(*this);
    if (mistakes < 3) Win();
    Wait(2);
    const game::LevelStatistics result = board->Data().Statistics;
    board.reset();
    if (mistakes == 3) KillAndStart();
    return {{}, mistakes < 3, result.TimePlayed, result.Score, mistakes};
  }

  void ExpectPage(const Tally& current, const Tally& previous) {
    const auto roundToInt = [](double value) { return static_cast<int>(std::nearbyint(value)); };
    const auto formatCount = [](int value) { return std::to_string(value); };
    const auto formatTime = [](int value) {
      return base::Format("{0}{1:00}:{2:00}", value < 0 ? "-" : "", std::abs(value) / 60,
                          std::abs(value) % 60);
    };
    const auto expectPanel = [&](const std::string& panel, auto getValue, auto format) {
      Strings expectedTexts{format(getValue(current))};
      if (getValue(current) != getValue(previous))
        expectedTexts.push_back(format(getValue(current) - getValue(previous)));
      EXPECT_THAT(ReadPanel(panel), testing::UnorderedElementsAreArray(expectedTexts)) << panel;
    };
    expectPanel(
        "games_started", [](const Tally& tally) { return tally.started; }, formatCount);
    expectPanel(
        "games_won", [](const Tally& tally) { return tally.won; }, formatCount);
    expectPanel(
        "win_rate", [](const Tally& tally) { return 100.0 * tally.won / tally.started; },
        [&](double share) { return formatCount(roundToInt(share)) + "%"; });
    expectPanel(
        "wins_without_mistakes", [](const Tally& tally) { return tally.wonWithoutMistakes; }, formatCount);
    expectPanel(
        "best_time", [&](const Tally& tally) { return roundToInt(tally.bestTime); }, formatTime);
    expectPanel(
        "average_time", [&](const Tally& tally) { return roundToInt(tally.seconds / tally.won); },
        formatTime);
    expectPanel(
        "best_score", [](const Tally& tally) { return tally.bestScore; }, formatCount);
    expectPanel(
        "average_score", [&](const Tally& tally) { return roundToInt(tally.scores / tally.won); },
        formatCount);
    expectPanel(
        "win_streak", [&](const Tally&) { return current.streak; }, formatCount);
    expectPanel(
        "best_win_streak", [](const Tally& tally) { return tally.bestStreak; }, formatCount);
  }
};

TEST_F(StatisticsScenario, ShowsCorrectFiguresAfterSeveralDays) {
  SetNow({2026, 3, 7, 16, 0, 0, base::DateKind::Utc});  // 01:00 on Sunday in local time
  Start({.options = "--zone +09:00", .features = StatisticsFeatures});
  Tally all, lastWeek, thisWeek, monday, tuesday;
  const auto play = [&](std::initializer_list<Tally*> tallies, double pauseSeconds, int mistakes) {
    const test::FinishedLevel game = Play(pauseSeconds, mistakes);
    for (Tally* tally : tallies) tally->Add(game);
    all.Add(game);
  };
  play({&lastWeek}, 9, 0);
  play({&lastWeek}, 1, 3);
  KillAndStart(test::Day);
  play({&thisWeek, &monday}, 14, 2);
  play({&thisWeek, &monday}, 2, 0);
  ToMenu();
  Later(test::Day);
  play({&thisWeek, &tuesday}, 5, 1);
  play({&thisWeek, &tuesday}, 1, 3);
  play({&thisWeek, &tuesday}, 20, 0);
  NewGame();  // this level stays in progress
  test::EnterCorrectDigit(*this);
  for (Tally* tally : {&all, &thisWeek, &tuesday}) ++tally->started;

  OpenStatistics();
  ExpectPage(all, all);
  SelectPeriod("period_today");
  ExpectPage(tuesday, monday);
  SelectPeriod("period_week");
  ExpectPage(thisWeek, lastWeek);
  Tap("statistics_medium");
  EXPECT_THAT(ReadPanel("games_started"), ElementsAre("-"));
}

TEST_F(StatisticsScenario, OpensThePageOfTheWonLevelAndResetsOnlyThat) {
  Start();
  PlayAndWin("easy");
  PlayAndWin("hard");
  Wait(5);  // the win screen scrolls to its animated widgets
  Tap("all_statistics");
  EXPECT_EQ(Screen(), "statistics");
  SaveScreenshot("statistics_window");
  TakeEvents();
  Tap("reset");
  EXPECT_TRUE(Sees("Your statistics for Hard will be lost."));
  Back();
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("1"));
  Tap("reset");
  Tap("accept");
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("-"));
  Tap("reset");
  EXPECT_EQ(Screen(), "statistics");

  for (int swipe = 0; swipe < 3; ++swipe) {  // the last swipe has no effect
    Do("drag pager 80 0 0.1");
    Wait(0.6);
  }
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("1"));
  SelectPeriod("period_month");
  EXPECT_TRUE(Sees("filter/dot"));
  Tap("filter");
  Back();
  SelectPeriod("period_all");
  EXPECT_FALSE(Sees("filter/dot"));
  Strings reports;
  for (const test::Event& event : TakeEvents())
    if (event.name.starts_with("stats_"))
      reports.push_back(event.name + " " + event.parameters.Get("difficulty").AsText().value());
  EXPECT_THAT(reports, ElementsAre("stats_screen_reset hard", "stats_screen_reset_cancel hard",
                                   "stats_screen_reset hard", "stats_screen_reset_confirm hard",
                                   "stats_dif_change medium", "stats_dif_change easy",
                                   "stats_time_change easy", "stats_time_change easy"));
  Back();
  EXPECT_EQ(Screen(), "st_win");
}

TEST_F(StatisticsScenario, CountsDailyChallengesAndThePuzzleOfTheDaySeparately) {
  Start();
  const auto winTodaysLevel = [this](const std::string& entry, double pauseSeconds,
                                     const std::string& result) {
    ToMenu();
    Tap(entry, 2);
    GetTo("st_game");
    Wait(pauseSeconds);
    Win();
    GetTo(result);
    Wait(3);
  };
  winTodaysLevel("banner_daily", 0, "dc_win_screen");
  winTodaysLevel("puzzle_of_the_day", 0, "sd_win");
  const base::LevelDifficulty puzzle = ProjectContext::Get<game::CrossSceneData>().Config.Difficulty;
  EXPECT_FALSE(Sees("user_progress"));
  KillAndStart(test::Day);
  winTodaysLevel("banner_daily", 20, "dc_win_screen");  // too slow for a record
  Do("reveal trend");
  EXPECT_EQ(Read("trend"), "Daily challenge solved 2 days in a row!");
  Do("reveal user_progress");  // scrolls past the team race widget
  EXPECT_TRUE(Sees("user_progress"));

  Tap("all_statistics", 1);
  for (const char* panel : {"games_started", "games_won", "days_streak", "win_streak"})
    EXPECT_THAT(ReadPanel(panel), ElementsAre("2")) << panel;
  Tap("statistics_" + base::ToLower(base::NameOf(puzzle)));
  EXPECT_THAT(ReadPanel("games_started"), ElementsAre("0"));
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), ElementsAre("1"));
  SelectPeriod("period_today");
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), testing::UnorderedElementsAre("0", "-1"));
  Tap("reset");
  Tap("accept");
  EXPECT_THAT(ReadPanel("sudoku_of_the_day_won"), ElementsAre("-"));
}

TEST_F(StatisticsScenario, IsATabOfItsOwnWithoutTheMeTab) {
  Start({.features = Strings{"statistics"}});
  for (int round = 0; round < 2; ++round) {
    ToMenu();
    EXPECT_THAT(Stack(), ElementsAre("start"));
    Tap("tab_statistics");
    EXPECT_THAT(Stack(), ElementsAre("statistics"));
    EXPECT_FALSE(Sees("close") || Sees("statistics_daily"));
    SaveScreenshot("statistics_tab");
  }
}

TEST_F(StatisticsScenario, DatabaseErrorsShowDashesAndReportNoReset) {
  Start({.features = StatisticsFeatures});
  auto& database = ProjectContext::Get<core::DbProvider>();
  test::AddFinishedLevels(database, {{Now()}});
  OpenStatistics();
  database.DoCommand([](core::DbCommand& command) { command.Execute("DROP TABLE statistics"); });
  for (int entry = 0; entry < 4; ++entry) ExpectError("no such table");
  Tap("reset");
  Tap("accept");
  EXPECT_THAT(TakeEvents("stats_screen_reset_confirm"), testing::IsEmpty());
  SelectPeriod("period_year");
  EXPECT_THAT(ReadPanel("games_won"), ElementsAre("-"));
}

class StatisticsOnDevices : public StatisticsScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(StatisticsOnDevices, ShowPanelsAndAPageForEachActiveFeature) {
  Start({.player = &GetParam(), .features = StatisticsFeatures});
  auto& database = ProjectContext::Get<core::DbProvider>();
  test::FakePuzzleRecord record;
  record.wins = {{base::ConvertToTimestamp(Now().Date()), 0}};
  ProjectContext::Current()->Services().Bind(std::make_unique<DcStatisticsProvider>(database));
  ProjectContext::Current()->Services().Bind(std::make_unique<SudokuOfTheDayStatisticsProvider>(record));
  test::AddFinishedLevels(database, test::MakeFinishedLevels(300, 1, Now()));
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
  Tap("close");
  SelectPeriod("period_all");
  Tap("statistics_daily");
  saveScreenshot("daily");
  EXPECT_THAT(ReadPanel("days_streak"), ElementsAre("1"));
  Do("drag pager 0 -400 0.3");
  Wait(1);
  EXPECT_TRUE(Sees("best_win_streak") && !Sees("reset"));
  Quit();
}
INSTANTIATE_TEST_SUITE_P(Players, StatisticsOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace statistics
