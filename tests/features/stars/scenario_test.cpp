// End-to-end tests of the stars that players earn by winning levels.
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "features/stars/rules/diff_progress_controller.h"
#include "features/stars/screens/diff_progress_win_screen_animation.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/rewarded_manager.h"
#include "tests/features/math/solve_by_taps.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"

namespace stars {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;

class StarsScenario : public test::ScenarioTest {
 protected:
  static constexpr const char* GoalPopup = "diff_progress_popup";

  // Starts the game for a player who has already won a level, because a player's first win earns no stars.
  void StartAfterFirstWin(test::ScenarioSetup given = {}) {
    // Features that a test lists replace these and aren't added to them.
    if (!given.features) given.features = {{"math", "win_rate", "stars"}};
    Start(std::move(given));
    core::ProjectContext::Get<core::GameProfileManager>().SetTotalFinishedLevels(1);
  }
  void TapEasyLevel() {
    // Makes the method usable from other screens, such as the win screen.
    ToMenu();
    Tap("start");
    Tap("difficulty_easy");
  }
  void OpenGoalPopup() {
    TapEasyLevel();
    GetTo(GoalPopup);
  }
  int CountVisibleStars() const {
    int count = 0;
    for (const char* star : {"star_1/star", "star_2/star", "star_3/star"})
      if (Sees(star)) ++count;
    return count;
  }
  int WinAndCountStars() {
    Win();
    GetTo("st_win");
    // Gives the animation time to show the stars. Stars that appear later than this wouldn't be
    // counted.
    Wait(2);
    return CountVisibleStars();
  }
  std::vector<std::string> OpenSheetAndReadCard(const std::string& difficulty) {
    ToMenu();
    Tap("start");
    return ReadCard(difficulty);
  }
  // Returns the texts of a difficulty in the open sheet, without the experience points for a win.
  std::vector<std::string> ReadCard(const std::string& difficulty) {
    std::vector<std::string> texts = Texts("difficulty_" + difficulty);
    const auto points = std::find(texts.begin(), texts.end(), "+");
    // The plus sign and the number after it are separate texts, so two entries are removed:
    // "Easy", "+", "20" becomes "Easy".
    if (points != texts.end()) texts.erase(points, points + 2);
    return texts;
  }
  static int GetStreak() { return core::ProjectContext::Get<DiffProgressController>().Streak(); }
  // Creates the animation outside of a win screen, so that a test decides itself when `Show` and
  // `Animate` are called.
  DiffProgressWinScreenAnimation& CreateStarAnimation() const {
    return engine::Template("layouts/stars/win_stars")
        .Make<DiffProgressWinScreenAnimation>(Engine().GetScenes().PersistentRoot());
  }
};

TEST_F(StarsScenario, TheFirstWinEarnsNoStars) {
  // Doesn't use `StartAfterFirstWin`, which would mark the first win as done.
  Start();
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy"));
  NewGame();
  EXPECT_EQ(WinAndCountStars(), 0);
}

TEST_F(StarsScenario, TheGoalPopupListsTheGoals) {
  StartAfterFirstWin();
  OpenGoalPopup();
  // The time limit and the win rate depend on the level, so just their form is checked. The texts
  // contain non-breaking spaces, which a normal space wouldn't match.
  EXPECT_THAT(Texts("card"),
              ElementsAre("Earn three stars",
                          "A win earns the first star. Stars raise your level in this difficulty.",
                          MatchesRegex("Finish within [0-9]+\u00A0min"), "Make no\u00A0mistakes",
                          MatchesRegex("[0-9.]+% of players win"), "Start"));
}

TEST_F(StarsScenario, TheGoalPopupPausesTheLevelUntilItIsClosed) {
  StartAfterFirstWin();
  OpenGoalPopup();
  Back(3);
  EXPECT_EQ(Read("timer"), "00:00") << "the back key doesn't close the popup";
  // Discards the events up to now, so that the first one below comes from the tap.
  TakeEvents();
  Tap("ok", 0.4);
  EXPECT_THAT(TakeEvents("g_screen_action").at(0).ToText(), testing::HasSubstr("start_target"));
  WaitFor("00:02", 3);
}

TEST_F(StarsScenario, AWinReportsItsStarsAndTheStreak) {
  StartAfterFirstWin();
  NewGame();
  EXPECT_EQ(WinAndCountStars(), 3);
  const core::Json finishEvent = TakeEvents("g_finish_anyGame").at(0);
  for (const auto& [parameter, value] :
       {std::pair{"stars", 3}, {"stars_sum", 3}, {"level_progress", 1}, {"streak_series", 1}})
    EXPECT_EQ(finishEvent.Get(parameter).AsInteger(), value) << parameter;
}

TEST_F(StarsScenario, AMistakeBeforeAKillStillCostsAStar) {
  StartAfterFirstWin();
  PlayAndWin();
  NewGame();
  test::EnterWrongDigit(*this);
  KillAndStart();
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  // The mistake was made before the restart, so it must have been saved with the game. The card
  // then shows 3 stars of the first win and 2 of this one.
  EXPECT_EQ(WinAndCountStars(), 2);
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy", "Level 1", "5/10"));
}

TEST_F(StarsScenario, StarsAndTheStreakSurviveAKillAfterTheLastMove) {
  StartAfterFirstWin();
  PlayAndWin();
  NewGame();
  Do("win");
  // The game is killed right after the winning move, before the test has reached the win screen.
  // The 3 stars of this win must be saved by then to get 3 + 3 = 6.
  KillAndStart();
  const std::string starsOfTwoWins = "6/10";
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy", "Level 1", starsOfTwoWins));
  EXPECT_THAT(ReadCard("hard"), ElementsAre("Hard", "Level 1")) << "there are no stars yet";
  SaveScreenshot("stars_sheet");
  OpenGoalPopup();
  EXPECT_EQ(Read("ok"), "Start\nStreak: 2");
  Tap("ok");
  SaveScreenshot("stars_streak");
}

TEST_F(StarsScenario, FourWinsWithThreeStarsLeadToTheNextProgressLevel) {
  StartAfterFirstWin();
  for (int win = 0; win < 4; ++win) PlayAndWin();
  // 4 * 3 = 12 stars reach the goal of 10, and the other 2 count towards the next goal of 15.
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy", "Level 2", "2/15"));
}

TEST_F(StarsScenario, ExceedingTheTimeLimitCostsAStar) {
  StartAfterFirstWin({.config = "holiday"});
  OpenGoalPopup();
  SaveScreenshot("stars_goal_v2");
  const std::string goal = Read("time/words");
  ASSERT_THAT(goal, MatchesRegex("Finish within [0-9]+ min"));
  // `stoi` stops at the first character after the number, so "Finish within 11 min" gives 11.
  const int limitMinutes = std::stoi(goal.substr(goal.find_first_of("0123456789")));
  Tap("ok");
  // A time equal to the limit still earns the star. The play around this wait has to take the
  // timer beyond it.
  Wait(limitMinutes * test::Minute);
  EXPECT_EQ(WinAndCountStars(), 2);
}

TEST_F(StarsScenario, ASecondChanceKeepsTheStreak) {
  StartAfterFirstWin();
  PlayAndWin();
  NewGame();
  // The third mistake loses the level, which sets the streak to 0 until the video has been
  // watched.
  for (int mistake = 0; mistake < 3; ++mistake) test::EnterWrongDigit(*this);
  EXPECT_EQ(GetStreak(), 0);
  Wait(2);
  Tap("Second chance", 4);  // waits until the video is over
  GetTo("st_game");
  // Three mistakes cost one star, the same as a single one. The streak is restored to 1, and this
  // win makes it 2.
  EXPECT_EQ(WinAndCountStars(), 2);
  EXPECT_EQ(GetStreak(), 2);
}

TEST_F(StarsScenario, ASecondChanceKeepsTheStreakEvenIfTheLevelWasLeft) {
  StartAfterFirstWin();
  PlayAndWin();
  NewGame();
  for (int mistake = 0; mistake < 3; ++mistake) test::EnterWrongDigit(*this);
  Wait(2);
  // The long loading time keeps the video from ending by itself before the test has left the
  // level.
  Do("ads 30");  // videos need 30 seconds to load
  Tap("Second chance");
  core::ProjectContext::Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
  Wait(1);
  EXPECT_EQ(GetStreak(), 0) << "the player hasn't watched the video yet";
  // Reports the end of the video while the menu is open. The streak returns to its value before
  // the loss, without another win.
  core::ProjectContext::Get<platform::RewardedManager>().InvokeCompleted();
  EXPECT_EQ(GetStreak(), 1);
}

TEST_F(StarsScenario, StartingAnotherLevelEndsTheStreakAfterAWarning) {
  StartAfterFirstWin();
  for (int win = 0; win < 2; ++win) PlayAndWin();
  EXPECT_EQ(GetStreak(), 2);
  NewGame();
  // One move is enough to have a saved game, about which the sheet then warns.
  test::EnterCorrectDigit(*this);
  ToMenu();
  Tap("start");
  EXPECT_EQ(Read("choicesTitle"), "A new Sudoku or a restart ends your saved game and winning streak");
  // Reading the warning and going back changes nothing yet. The streak ends with the new game.
  Back();
  NewGame("medium");
  EXPECT_EQ(GetStreak(), 0);
}

TEST_F(StarsScenario, SomePlayersCollectWonLevelsInsteadOfStars) {
  StartAfterFirstWin({.config = "ads"});
  NewGame();
  EXPECT_EQ(WinAndCountStars(), 0);
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("ab_diffprogress_new_games").AsInteger(), 1);
  // These players see no stars after a win. It counts as one point, and their first goal is 3
  // instead of 10.
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy", "Level 1", "1/3"));
  EXPECT_FALSE(Sees("progress/star"));
}

TEST_F(StarsScenario, AMathWinDoesNotShowTheLastStarsAgain) {
  StartAfterFirstWin();
  PlayAndWin();
  Tap("new_game");
  test::WinMathPuzzle(*this);
  SaveScreenshot("stars_then_math");
  EXPECT_FALSE(Sees("won_stars"));
}

TEST_F(StarsScenario, AKillerWinNeitherEarnsStarsNorShowsTheLastOnesAgain) {
  StartAfterFirstWin();
  PlayAndWin();
  Do("start killer easy");
  Wait(3);
  EXPECT_EQ(Screen(), "st_game");
  // Discards the events of the first game. The finish event read below would otherwise be the one
  // with three stars.
  TakeEvents();
  WinAndCountStars();
  EXPECT_FALSE(Sees("won_stars"));
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("stars").AsInteger(), 0);
  // These are still the 3 stars of the first win.
  EXPECT_THAT(OpenSheetAndReadCard("easy"), ElementsAre("Easy", "Level 1", "3/10"));
}

TEST_F(StarsScenario, TheAdBeforeTheStarsCanBeClosed) {
  StartAfterFirstWin(
      {.config = "ads", .overlay = R"({"groups": {"ab_diffprogress_new": "ab_diffprogress_new_stars1"}})"});
  PlayAndWin();
  EXPECT_EQ(CountVisibleStars(), 3);
}

TEST_F(StarsScenario, InputIsOnlyDisabledDuringTheAnimationOfStars) {
  StartAfterFirstWin();
  // Returns the node of the animation, so that the last case can destroy it while it is running.
  const auto animateStars = [&](int earnedStars) {
    DiffProgressWinScreenAnimation& animation = CreateStarAnimation();
    animation.Show(earnedStars);
    animation.Animate();
    return &animation.node();
  };
  const engine::Input& input = Engine().GetInput();
  // Without stars there is nothing to wait for, so the input must stay on.
  animateStars(0);
  EXPECT_TRUE(input.IsOn());
  animateStars(2);
  // The animation of two stars ends between 1.1 and 1.25 seconds. Checking both sides shows that
  // the input is neither released too early nor blocked for longer.
  Wait(1.1);
  EXPECT_FALSE(input.IsOn());
  Wait(0.15);
  EXPECT_TRUE(input.IsOn());
  // The animation can't reach its end any more, so its destruction has to turn the input on again,
  // or the player couldn't tap anything.
  animateStars(3)->Destroy();
  EXPECT_TRUE(input.IsOn());
}

TEST_F(StarsScenario, OnlyTheFirstCallOfShowSetsTheNumberOfAnimatedStars) {
  constexpr int NoStars = 0;
  StartAfterFirstWin();
  DiffProgressWinScreenAnimation& animation = CreateStarAnimation();
  animation.Show(NoStars);
  animation.Show(3);
  animation.Animate();
  // The input is off while stars are animated, which makes it a sign of whether there are any.
  const bool areStarsAnimated = !Engine().GetInput().IsOn();
  EXPECT_FALSE(areStarsAnimated) << "the second call has no effect";
}

TEST_F(StarsScenario, TheMenuUnloadsTheirPictures) {
  StartAfterFirstWin();
  PlayAndWin();
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const auto getPivot = [&]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>("stars/place")->pivot;
  };
  constexpr float ChangedPivot = 0, LoadedPivot = 0.5f;
  getPivot().x = ChangedPivot;
  ToMenu();
  EXPECT_EQ(getPivot().x, LoadedPivot);
}

TEST_F(StarsScenario, TheGoalPopupOmitsAnUnknownWinRate) {
  StartAfterFirstWin({.features = {{"stars"}}});
  OpenGoalPopup();
  EXPECT_THAT(Texts("card"),
              ElementsAre("Earn three stars",
                          "A win earns the first star. Stars raise your level in this difficulty.",
                          MatchesRegex("Finish within [0-9]+\u00A0min"), "Make no\u00A0mistakes", "Start"));
}

// Runs with the screen of each test player. The expected values depend on whether that screen is a
// tablet.
class StarsOnDevices : public StarsScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(StarsOnDevices, OnlyPhonesHaveThem) {
  const bool isPhone = !GetParam().screen.profile.isTablet;
  StartAfterFirstWin({.player = &GetParam(), .features = {{"win_rate", "stars", "ranks"}}});
  TapEasyLevel();
  // On a tablet no popup opens, and the tap on the difficulty leads directly to the level.
  if (isPhone) {
    GetTo(GoalPopup);
    SaveScreenshot("stars_goal_" + GetParam().name);
  }
  GetTo("st_game");
  test::EnterWrongDigit(*this);
  // A phone shows 2 stars, because the wrong digit has cost one.
  EXPECT_EQ(WinAndCountStars(), isPhone ? 2 : 0);
  SaveScreenshot("stars_win_" + GetParam().name);
  // A card without stars consists of the name alone. With stars, the progress level and a text
  // such as "2/10" follow.
  constexpr std::size_t NameLevelAndStars = 3, OnlyName = 1;
  EXPECT_EQ(OpenSheetAndReadCard("easy").size(), isPhone ? NameLevelAndStars : OnlyName);
  SaveScreenshot("stars_sheet_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, StarsOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace stars
