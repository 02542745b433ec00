// Tests the best scores by playing the complete game.
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/scene/layout.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"
#include "ui/texts/short_number.h"

namespace best_scores {
namespace {

using testing::ElementsAre;

class BestScoresScenario : public test::ScenarioTest {
 protected:
  void StartWith(int type, int preview = 1, const test::Player* player = nullptr) {
    Start({.overlay = base::Format(R"({{"values": {{"best_scores_type": {0}, "best_scores_preview": {1}}}}})",
                                   type, preview),
           .player = player,
           .features = {{"me", "statistics", "trends", "best_scores"}}});
  }
  static BestScoresController& Scores() { return core::ProjectContext::Get<BestScoresController>(); }
  void HaveBests(int today, int lastMonth) {
    Scores().OnNewGameStarted();
    Scores().SetScore(Now().Date().AddDays(-31), lastMonth, base::LevelDifficulty::Easy);
    Scores().SetScore(Now().Date(), today, base::LevelDifficulty::Easy);
  }
  int WinAndCount() {
    Win();
    GetTo("st_win");
    Wait(3);
    return std::stoi(base::Replace(Read("pill/points"), ",", ""));
  }
};

TEST_F(BestScoresScenario, TheFirstWinIsTheBestEverOnEveryScreenUntilItIsReset) {
  StartWith(1);
  ToMenu();
  EXPECT_FALSE(Sees("bestScores"));
  NewGame();
  EXPECT_EQ(Read("score_title"), "0");
  EXPECT_FALSE(Sees("best_scores_fact") || Sees("score_fact"));
  const int score = WinAndCount();
  const std::string text = ui::FormatWithSeparators(score);
  EXPECT_EQ(Read("record_title"), "Your best ever!");
  EXPECT_EQ(Read("week/figures/rise") + " " + Read("all_time/figures/best"), "+" + text + " " + text);
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("bs_total").AsInteger(), score);

  KillAndStart(test::Day);
  ToMenu();
  EXPECT_EQ(Read("best_score/value"), text);
  SaveScreenshot("best_menu");
  Tap("tab_me");
  Tap("me_statistics");
  Do("reveal best_score_all_time");
  EXPECT_EQ(Read("best_score_day/figures") + " " + Read("best_score_week/figures"),
            "0 " + std::to_string(score));
  SaveScreenshot("best_statistics");
  Tap("reset");
  EXPECT_THAT(Texts("reset_popup"),
              testing::Contains(testing::EndsWith("for all difficulties will be lost, too.")));
  SaveScreenshot("best_reset");
  Tap("accept");
  ToMenu();
  EXPECT_EQ(Read("best_score/value"), "0");
}

TEST_F(BestScoresScenario, ARecordHoldsTheGameAndTheNextTargetFollowsThroughAKill) {
  StartWith(2, 0);
  HaveBests(1, 900'000);
  ToMenu();
  EXPECT_FALSE(Sees("bestScores"));
  NewGame();
  EXPECT_THAT(Texts("best_scores_fact"), ElementsAre("This month", "1"));
  test::EnterDigit(*this, true);
  Wait(0.5);
  EXPECT_EQ(Read("record_popup"), "Best score this month!");
  EXPECT_FALSE(CanTap("digit_1"));
  Wait(1.3);
  EXPECT_TRUE(CanTap("digit_1") && Sees("score_line/cup") && !Sees("record_popup"));
  EXPECT_THAT(Texts("best_scores_fact"), ElementsAre("All time", "900,000"));

  const std::string score = Read("score_title");
  KillAndStart();
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  EXPECT_TRUE(Sees("score_line/cup"));
  EXPECT_EQ(Read("score_title"), score);
  WinAndCount();
  EXPECT_EQ(Read("record_title"), "Best of the month!");
  EXPECT_TRUE(Sees("today/figures/rise") && !Sees("all_time/figures/rise"));
  SaveScreenshot("best_win_without_board");

  HaveBests(800'000, 0);
  NewGame();
  WinAndCount();
  EXPECT_EQ(Read("record_title"), "Well played!");
  EXPECT_FALSE(Sees("record_cup") || Sees("today/figures/rise"));
}

TEST_F(BestScoresScenario, ARecordOfTheLastMoveIsCelebratedBeforeTheWinScreen) {
  StartWith(1);
  NewGame();
  const auto board = Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  // Just before the last digit is entered, set the best score to the current score, so that the last digit
  // beats it.
  base::Scope scope;
  scope.Listen(board->AfterCellChanged, [&](const auto&) {
    if (board->Cells().CountEmptyCells() != 1) return;
    HaveBests(board->Data().Statistics.Score, 0);
    Scores().LevelStarted.Invoke();
  });
  Do("win");
  EXPECT_TRUE(Scores().RecordAnimationInProgress());
  WaitUntil("the end of the celebration", [this] {
    EXPECT_TRUE(Screen() == "st_game" || !Scores().RecordAnimationInProgress());
    return !Scores().RecordAnimationInProgress();
  });
  GetTo("st_win");
}

TEST_F(BestScoresScenario, TheLastDigitsMayPassTheNextTargetInACelebration) {
  StartWith(1);
  NewGame();
  const auto board = Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  base::Scope scope;
  scope.Listen(board->AfterCellChanged, [&](const auto&) {
    if (board->Cells().CountEmptyCells() != 3) return;
    const int score = board->Data().Statistics.Score;
    HaveBests(score, score + 1'000);
    Scores().LevelStarted.Invoke();
  });
  Win();  // autocomplete enters the last digits
  GetTo("st_win");
}

TEST_F(BestScoresScenario, TurningATabletOrLeavingEndsTheCelebration) {
  StartWith(1, 1, &test::Players[5]);
  HaveBests(1, 0);
  NewGame();
  test::EnterDigit(*this, true);
  Do("rotate");
  Wait(0.2);
  EXPECT_TRUE(CanTap("digit_1") && !Sees("record_popup") && !Sees("best_scores_fact"));

  NewGame();
  test::EnterDigit(*this, true);
  Later(test::Day);
  ToMenu();
  EXPECT_FALSE(Scores().RecordAnimationInProgress());
  PlayAndWin();
}

TEST_F(BestScoresScenario, TheShippedConfigurationsHaveThemAmongAllOtherFeatures) {
  for (const char* config : {"holiday", "returning"}) {
    Start({.config = config});
    HaveBests(100, 2000);
    NewGame();
    Win();
    GetTo("st_win");
    EXPECT_EQ(Read("record_title"), "Your best ever!");
    Wait(3);
    SaveScreenshot(std::string("best_win_") + config);
    GetTo("st_win");  // closes the popup about the first avatar
    Tap("all_statistics");
    Do("reveal best_score_all_time");
    EXPECT_GT(std::stoi(Read("best_score_all_time/figures")), 2000);
    ToMenu();
    EXPECT_EQ(Sees("bestScores"), config == std::string("holiday"));
    SaveScreenshot(std::string("best_menu_") + config);
    Quit();
  }
}

TEST_F(BestScoresScenario, TheGameGoesOnAfterAnAbsenceInTheCelebration) {
  StartWith(1);
  HaveBests(1, 0);
  NewGame();
  test::EnterDigit(*this, true);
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

TEST_F(BestScoresScenario, TheGameStaysHeldBelowAWindowThatCameInTheCelebration) {
  StartWith(1);
  HaveBests(1, 0);
  NewGame();
  const auto board = Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  test::EnterDigit(*this, true);
  ASSERT_TRUE(Scores().RecordAnimationInProgress());
  const float time = board->Data().Statistics.TimePlayed;
  Do("open trends_debug");
  Wait(6);
  EXPECT_LT(board->Data().Statistics.TimePlayed, time + 1);  // `TimePlayed` is updated only once per second
  Back(4);
  EXPECT_GT(board->Data().Statistics.TimePlayed, time + 2);
  EXPECT_TRUE(CanTap("digit_1"));
}

TEST_F(BestScoresScenario, AreOffWithValuesThatMeanNothing) {
  for (const auto& [type, preview] : {std::pair{0, 1}, {3, 1}, {-1, 1}, {1, 2}}) {
    StartWith(type, preview);
    EXPECT_FALSE(core::ProjectContext::GetInstance<game::IBestScoresController>());
    Quit();
  }
}

TEST_F(BestScoresScenario, NeverComeWithThePuzzleOfTheDayOrWithoutTheirSwitch) {
  StartWith(1);
  const auto& config = core::ProjectContext::Get<core::IConfigController>();
  const std::tuple<const char*, bool, bool> cases[] = {{"BestScores SudokuOfTheDay", false, true},
                                                       {"BestScores SudokuOfTheDay", true, false},
                                                       {"BestScores", true, true},
                                                       {"Me", false, false}};
  for (const auto& [switches, hasPuzzle, hasScores] : cases) {
    std::string xml = "<FeatureConfig>";
    for (const std::string& name : base::Split(switches, ' '))
      xml += "<feature name='" + name + "' state='Configurable'/>";
    Engine().GetAssets().AddText("config/switches", xml + "</FeatureConfig>");
    const auto features = engine::LoadRecord<platform::FeatureConfig>(Engine(), "config/switches");
    EXPECT_EQ(HasBestScores(features, config, hasPuzzle), hasScores) << switches;
  }
}

class BestScoresOnDevices : public BestScoresScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(BestScoresOnDevices, TheLastTargetLeavesTheBar) {
  StartWith(1, 1, &GetParam());
  HaveBests(1, 500);
  NewGame();
  test::EnterDigit(*this, true);
  Wait(0.7);
  SaveScreenshot("best_record_" + GetParam().name);
  Wait(2.5);
  SaveScreenshot("best_level_" + GetParam().name);
  while (!Scores().RecordAnimationInProgress()) test::EnterDigit(*this, true);
  Wait(2);
  EXPECT_FALSE(Sees("best_scores_fact"));
  // Winning takes long, and the layout of the win screen is the same in all themes. Therefore, only win in
  // one theme.
  if (GetParam().theme != ui::ThemeState::White) return;
  Win();
  Wait(5);
  SaveScreenshot("best_win_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, BestScoresOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace best_scores
