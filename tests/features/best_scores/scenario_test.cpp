// End-to-end tests of the best scores.
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/scene/layout.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "tests/features/best_scores/remote_values.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"
#include "ui/texts/short_number.h"

namespace best_scores {
namespace {

using testing::ElementsAre;

struct RemoteValues {
  int type = SharedRecords;
  int preview = 1;  // 1: the win screen lists the best scores
};

struct RecentBestScores {
  int today = 0;
  int lastMonth = 0;
};

class BestScoresScenario : public test::ScenarioTest {
 protected:
  void StartWith(RemoteValues values, const test::Player* player = nullptr) {
    Start({.overlay = base::Format(R"({{"values": {{"best_scores_type": {0}, "best_scores_preview": {1}}}}})",
                                   values.type, values.preview),
           .player = player,
           .features = {{"me", "statistics", "trends", "best_scores"}}});
  }
  static BestScoresController& Scores() { return core::ProjectContext::Get<BestScoresController>(); }
  void SetBestScores(RecentBestScores scores) {
    Scores().OnNewGameStarted();
    Scores().SetScore(Now().Date().AddDays(-31), scores.lastMonth, base::LevelDifficulty::Easy);
    Scores().SetScore(Now().Date(), scores.today, base::LevelDifficulty::Easy);
  }
  void BreakTodaysRecord() {
    SetBestScores({.today = 1});
    NewGame();
    test::EnterCorrectDigit(*this);
  }
  int WinAndReadScore() {
    Win();
    GetTo("st_win");
    Wait(3);
    return std::stoi(base::Replace(Read("pill/points"), ",", ""));
  }
};

TEST_F(BestScoresScenario, TheFirstWinIsTheBestEver) {
  StartWith({});
  ToMenu();
  EXPECT_FALSE(Sees("bestScores"));
  NewGame();
  EXPECT_EQ(Read("score_title"), "0");
  EXPECT_FALSE(Sees("best_scores_fact"));
  EXPECT_FALSE(Sees("score_fact"));
  const int score = WinAndReadScore();
  const std::string formattedScore = ui::FormatWithSeparators(score);
  EXPECT_EQ(Read("record_title"), "Your best ever!");
  EXPECT_EQ(Read("week/figures/rise"), "+" + formattedScore);
  EXPECT_EQ(Read("all_time/figures/best"), formattedScore);
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("bs_total").AsInteger(), score);
}

TEST_F(BestScoresScenario, TheMenuAndTheStatisticsShowTheBestScoreUntilItIsReset) {
  StartWith({});
  NewGame();
  const int score = WinAndReadScore();
  KillAndStart(test::Day);
  ToMenu();
  EXPECT_EQ(Read("best_score/value"), ui::FormatWithSeparators(score));
  SaveScreenshot("best_menu");
  Tap("tab_me");
  Tap("me_statistics");
  Do("reveal best_score_all_time");
  EXPECT_EQ(Read("best_score_day/figures"), "0");
  EXPECT_EQ(Read("best_score_week/figures"), std::to_string(score));
  SaveScreenshot("best_statistics");
  Tap("reset");
  EXPECT_THAT(Texts("reset_popup"),
              testing::Contains(testing::EndsWith("for all difficulties will be lost, too.")));
  SaveScreenshot("best_reset");
  Tap("accept");
  ToMenu();
  EXPECT_EQ(Read("best_score/value"), "0");
}

TEST_F(BestScoresScenario, ABrokenRecordIsCelebratedAndTheNextOneBecomesTheTarget) {
  StartWith({.type = RecordsPerDifficulty, .preview = 0});
  SetBestScores({.today = 1, .lastMonth = 900'000});
  NewGame();
  EXPECT_THAT(Texts("best_scores_fact"), ElementsAre("This month", "1"));
  test::EnterCorrectDigit(*this);
  Wait(0.5);
  EXPECT_EQ(Read("record_popup"), "Best score this month!");
  EXPECT_FALSE(CanTap("digit_1")) << "the level is paused during the celebration";
  Wait(1.3);
  EXPECT_TRUE(CanTap("digit_1"));
  EXPECT_TRUE(Sees("score_line/cup"));
  EXPECT_FALSE(Sees("record_popup"));
  EXPECT_THAT(Texts("best_scores_fact"), ElementsAre("All time", "900,000"));
}

TEST_F(BestScoresScenario, ABrokenRecordIsKeptAfterAKill) {
  StartWith({.type = RecordsPerDifficulty, .preview = 0});
  SetBestScores({.today = 1, .lastMonth = 900'000});
  ToMenu();
  EXPECT_FALSE(Sees("bestScores"));
  NewGame();
  test::EnterCorrectDigit(*this);
  Wait(1.8);
  const std::string score = Read("score_title");
  KillAndStart();
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  EXPECT_TRUE(Sees("score_line/cup"));
  EXPECT_EQ(Read("score_title"), score);
  WinAndReadScore();
  EXPECT_EQ(Read("record_title"), "Best of the month!");
  EXPECT_TRUE(Sees("today/figures/rise"));
  EXPECT_FALSE(Sees("all_time/figures/rise"));
  SaveScreenshot("best_win_without_board");
}

TEST_F(BestScoresScenario, AWinWithoutARecordHasNoCup) {
  StartWith({.type = RecordsPerDifficulty, .preview = 0});
  SetBestScores({.today = 800'000});
  NewGame();
  WinAndReadScore();
  EXPECT_EQ(Read("record_title"), "Well played!");
  EXPECT_FALSE(Sees("record_cup"));
  EXPECT_FALSE(Sees("today/figures/rise"));
}

TEST_F(BestScoresScenario, ARecordOfTheLastMoveIsCelebratedBeforeTheWinScreen) {
  StartWith({});
  NewGame();
  const auto board = test::GetRunningBoard(*this);
  const auto setBestScoreBeforeLastDigit = [&](const auto&) {
    if (board->Cells().CountEmptyCells() != 1) return;
    SetBestScores({.today = board->Data().Statistics.Score});
    Scores().LevelStarted.Invoke();
  };
  base::Scope scope;
  scope.Listen(board->AfterCellChanged, setBestScoreBeforeLastDigit);
  Do("win");
  EXPECT_TRUE(Scores().RecordAnimationInProgress());
  WaitUntil("the end of the celebration", [this] {
    const bool isCelebrating = Scores().RecordAnimationInProgress();
    EXPECT_TRUE(!isCelebrating || Screen() == "st_game");
    return !isCelebrating;
  });
  GetTo("st_win");
}

TEST_F(BestScoresScenario, TheLastDigitsCanBreakTwoRecords) {
  StartWith({});
  NewGame();
  const auto board = test::GetRunningBoard(*this);
  const auto setBestScoresBeforeLastDigits = [&](const auto&) {
    if (board->Cells().CountEmptyCells() != 3) return;
    const int score = board->Data().Statistics.Score;
    SetBestScores({.today = score, .lastMonth = score + 1'000});
    Scores().LevelStarted.Invoke();
  };
  base::Scope scope;
  scope.Listen(board->AfterCellChanged, setBestScoresBeforeLastDigits);
  Win();  // autocomplete enters the last digits
  GetTo("st_win");
}

TEST_F(BestScoresScenario, RotatingATabletEndsTheCelebration) {
  const test::Player& tablet = test::Players[5];
  StartWith({}, &tablet);
  BreakTodaysRecord();
  Do("rotate");
  Wait(0.2);
  EXPECT_TRUE(CanTap("digit_1"));
  EXPECT_FALSE(Sees("record_popup"));
  EXPECT_FALSE(Sees("best_scores_fact"));
}

TEST_F(BestScoresScenario, LeavingTheLevelEndsTheCelebration) {
  StartWith({});
  BreakTodaysRecord();
  Later(test::Day);
  ToMenu();
  EXPECT_FALSE(Scores().RecordAnimationInProgress());
  PlayAndWin();
}

TEST_F(BestScoresScenario, AreEnabledInTheShippedConfigurations) {
  for (const std::string config : {"holiday", "returning"}) {
    Start({.config = config});
    constexpr int PreviousRecord = 2000;
    SetBestScores({.today = 100, .lastMonth = PreviousRecord});
    NewGame();
    Win();
    GetTo("st_win");
    EXPECT_EQ(Read("record_title"), "Your best ever!");
    Wait(3);
    SaveScreenshot("best_win_" + config);
    GetTo("st_win");  // closes the popup about the first avatar
    Tap("all_statistics");
    Do("reveal best_score_all_time");
    EXPECT_GT(std::stoi(Read("best_score_all_time/figures")), PreviousRecord);
    ToMenu();
    EXPECT_EQ(Sees("bestScores"), config == "holiday");
    SaveScreenshot("best_menu_" + config);
    Quit();
  }
}

TEST_F(BestScoresScenario, TheLevelContinuesAfterTheGameWasLeftDuringTheCelebration) {
  StartWith({});
  BreakTodaysRecord();
  ASSERT_TRUE(Scores().RecordAnimationInProgress());
  Do("focus off");
  Wait(3);
  Do("focus on");
  Wait(2);
  if (Screen() == "pause") Tap("resume");
  const std::string time = Read("timer");
  Wait(2);
  EXPECT_NE(Read("timer"), time);
  EXPECT_TRUE(CanTap("digit_1"));
}

TEST_F(BestScoresScenario, TheLevelStaysPausedBelowAWindowThatOpensDuringTheCelebration) {
  StartWith({});
  BreakTodaysRecord();
  ASSERT_TRUE(Scores().RecordAnimationInProgress());
  const auto getSecondsPlayed = [board = test::GetRunningBoard(*this)] {
    return board->Data().Statistics.TimePlayed;
  };
  const float previousSeconds = getSecondsPlayed();
  Do("open trends_debug");
  Wait(6);
  EXPECT_LT(getSecondsPlayed(), previousSeconds + 1);  // the time is updated only once per second
  Back(4);
  EXPECT_GT(getSecondsPlayed(), previousSeconds + 2);
  EXPECT_TRUE(CanTap("digit_1"));
}

TEST_F(BestScoresScenario, AreDisabledByInvalidRemoteValues) {
  for (const RemoteValues& values :
       {RemoteValues{.type = 0}, {.type = 3}, {.type = -1}, {.type = SharedRecords, .preview = 2}}) {
    StartWith(values);
    EXPECT_FALSE(core::ProjectContext::GetInstance<game::IBestScoresController>());
    Quit();
  }
}

TEST_F(BestScoresScenario, AreDisabledWithoutTheirSwitchOrWithThePuzzleOfTheDay) {
  StartWith({});
  const auto& config = core::ProjectContext::Get<core::IConfigController>();
  const auto loadSwitches = [this](const std::vector<std::string>& names) {
    std::string xml = "<FeatureConfig>";
    for (const std::string& name : names) xml += "<feature name='" + name + "' state='Configurable'/>";
    Engine().GetAssets().AddText("config/switches", xml + "</FeatureConfig>");
    return engine::LoadRecord<platform::FeatureConfig>(Engine(), "config/switches");
  };
  const platform::FeatureConfig both = loadSwitches({"BestScores", "SudokuOfTheDay"});
  const platform::FeatureConfig onlyBestScores = loadSwitches({"BestScores"});
  const platform::FeatureConfig neither = loadSwitches({"Me"});
  const bool isPuzzleOfTheDayEnabled = true;
  EXPECT_TRUE(HasBestScores(both, config, !isPuzzleOfTheDayEnabled));
  EXPECT_FALSE(HasBestScores(both, config, isPuzzleOfTheDayEnabled));
  EXPECT_TRUE(HasBestScores(onlyBestScores, config, isPuzzleOfTheDayEnabled));
  EXPECT_FALSE(HasBestScores(neither, config, !isPuzzleOfTheDayEnabled));
}

class BestScoresOnDevices : public BestScoresScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(BestScoresOnDevices, TheTargetDisappearsAfterTheLastRecord) {
  StartWith({}, &GetParam());
  SetBestScores({.today = 1, .lastMonth = 500});
  NewGame();
  test::EnterCorrectDigit(*this);
  Wait(0.7);
  SaveScreenshot("best_record_" + GetParam().name);
  Wait(2.5);
  SaveScreenshot("best_level_" + GetParam().name);
  while (!Scores().RecordAnimationInProgress()) test::EnterCorrectDigit(*this);
  Wait(2);
  EXPECT_FALSE(Sees("best_scores_fact"));
  // Only win in one theme, because winning takes a long time and the layout of the win screen is the same in
  // all themes.
  if (GetParam().theme != ui::ThemeState::White) return;
  Win();
  Wait(5);
  SaveScreenshot("best_win_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, BestScoresOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace best_scores
