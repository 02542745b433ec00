// Tests the stars by playing the complete game.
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
  static constexpr const char* Goal = "diff_progress_popup";

  // Starts the game for a player who has already won a level, so that the next win counts.
  void StartExperienced(test::ScenarioSetup given = {}) {
    if (!given.features) given.features = {{"math", "win_rate", "stars"}};
    Start(std::move(given));
    core::ProjectContext::Get<core::GameProfileManager>().SetTotalFinishedLevels(1);
  }
  void ToGoal() {
    ToMenu();
    Tap("start");
    Tap("difficulty_easy");
    GetTo(Goal);
  }
  int StarsShown() const { return Sees("star_1/star") + Sees("star_2/star") + Sees("star_3/star"); }
  int WinAndCountStars() {
    Win();
    GetTo("st_win");
    Wait(2);
    return StarsShown();
  }
  std::vector<std::string> SheetRow(const std::string& difficulty) {
    ToMenu();
    Tap("start");
    return Texts("difficulty_" + difficulty + "/texts");
  }
  static int Streak() { return core::ProjectContext::Get<DiffProgressController>().Streak(); }
};

TEST_F(StarsScenario, TheFirstWinEarnsNothingAndTheNextOnesFillALevel) {
  Start();
  EXPECT_THAT(SheetRow("easy"), ElementsAre("Easy"));
  NewGame();
  EXPECT_EQ(WinAndCountStars(), 0);

  ToGoal();
  EXPECT_THAT(Texts("card"),
              ElementsAre("Earn three stars", MatchesRegex("Finish within [0-9]+ min"), "Make no mistakes",
                          MatchesRegex("[0-9.]+% of players win"), "Start"));
  Back(3);
  EXPECT_EQ(Read("timer"), "00:00");
  TakeEvents();
  Tap("ok", 0.4);
  EXPECT_THAT(TakeEvents("g_screen_action").at(0).ToText(), testing::HasSubstr("start_target"));
  WaitFor("00:02", 3);
  EXPECT_EQ(WinAndCountStars(), 3);
  const core::Json finish = TakeEvents("g_finish_anyGame").at(0);
  for (const auto& [name, value] :
       {std::pair{"stars", 3}, {"stars_sum", 3}, {"level_progress", 1}, {"streak_series", 1}})
    EXPECT_EQ(finish.Get(name).AsInteger(), value) << name;

  NewGame();
  test::EnterWrongDigit(*this);
  KillAndStart();
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  EXPECT_EQ(WinAndCountStars(), 2);
  EXPECT_THAT(SheetRow("easy"), ElementsAre("Easy", "Level 1", "5/10"));
  EXPECT_THAT(Texts("difficulty_hard/texts"), ElementsAre("Hard", "Level 1"));
  SaveScreenshot("stars_sheet");

  ToGoal();
  EXPECT_EQ(Read("ok"), "Start · Streak: 2");
  Tap("ok");
  SaveScreenshot("stars_streak");
  Do("win");
  KillAndStart();
  PlayAndWin();
  EXPECT_THAT(SheetRow("easy"), ElementsAre("Easy", "Level 2", "1/15"));
}

TEST_F(StarsScenario, TheSecondPopupNamesTheLimitThatCostsAStar) {
  StartExperienced({.config = "holiday"});
  ToGoal();
  SaveScreenshot("stars_goal_v2");
  const std::string sentence = Read("body/text");
  ASSERT_THAT(sentence, MatchesRegex("Finish within [0-9]+ min for three stars"));
  Tap("ok");
  Wait(std::stoi(sentence.substr(sentence.find_first_of("0123456789"))) * test::Minute);
  EXPECT_EQ(WinAndCountStars(), 2);
}

TEST_F(StarsScenario, ASecondChanceKeepsTheStreakAndGivingUpEndsIt) {
  StartExperienced();
  PlayAndWin();
  NewGame();
  for (int i = 0; i < 3; ++i) test::EnterWrongDigit(*this);
  EXPECT_EQ(Streak(), 0);
  Wait(2);
  Tap("Second chance", 4);  // waits until the video is over
  GetTo("st_game");
  EXPECT_EQ(WinAndCountStars(), 2);
  EXPECT_EQ(Streak(), 2);

  NewGame();
  for (int i = 0; i < 3; ++i) test::EnterWrongDigit(*this);
  Wait(2);
  Do("ads 30");
  Tap("Second chance");
  core::ProjectContext::Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
  Wait(1);
  EXPECT_EQ(Streak(), 0);
  core::ProjectContext::Get<platform::RewardedManager>().InvokeCompleted(false);
  EXPECT_EQ(Streak(), 2) << "the level was left before the video came";

  NewGame();
  test::EnterCorrectDigit(*this);
  NewGame("medium");
  EXPECT_EQ(Streak(), 0);
}

TEST_F(StarsScenario, GamesFillABarWithoutStars) {
  StartExperienced({.config = "ads"});
  NewGame();
  EXPECT_EQ(WinAndCountStars(), 0);
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("ab_diffprogress_new_games").AsInteger(), 1);
  EXPECT_THAT(SheetRow("easy"), ElementsAre("Easy", "Level 1", "1/3"));
  EXPECT_FALSE(Sees("progress/star"));
}

TEST_F(StarsScenario, AMathWinOrAKillerWinDoesNotShowTheLastStarsAgain) {
  StartExperienced();
  PlayAndWin();
  Tap("new_game");
  test::WinMathPuzzle(*this);
  SaveScreenshot("stars_then_math");
  EXPECT_FALSE(Sees("won_stars"));

  PlayAndWin();
  Do("start killer easy");
  Wait(3);
  EXPECT_EQ(Screen(), "st_game");
  TakeEvents();
  WinAndCountStars();
  EXPECT_FALSE(Sees("won_stars"));
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("stars").AsInteger(), 0);
  EXPECT_THAT(SheetRow("easy"), ElementsAre("Easy", "Level 1", "6/10"));
}

TEST_F(StarsScenario, TheAdvertisementBeforeTheStarsCanBeClosed) {
  StartExperienced(
      {.config = "ads", .overlay = R"({"groups": {"ab_diffprogress_new": "ab_diffprogress_new_stars1"}})"});
  PlayAndWin();
  EXPECT_EQ(StarsShown(), 3);
}

TEST_F(StarsScenario, InputComesBackWithTheLastStarOrWithoutOne) {
  StartExperienced();
  const auto animate = [&](int stars) {
    auto& made = engine::Template("layouts/stars/win_stars")
                     .Make<DiffProgressWinScreenAnimation>(Engine().GetScenes().PersistentRoot());
    made.Show(stars);
    made.Show(3);
    made.Animate();
    return &made.node();
  };
  const engine::Input& input = Engine().GetInput();
  animate(0);
  EXPECT_TRUE(input.IsOn());
  animate(2);
  Wait(1.1);
  EXPECT_FALSE(input.IsOn());
  Wait(0.15);
  EXPECT_TRUE(input.IsOn());
  animate(3)->Destroy();
  EXPECT_TRUE(input.IsOn());
}

TEST_F(StarsScenario, TheirPicturesAreGivenBackInTheMenu) {
  StartExperienced();
  PlayAndWin();
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const auto pivot = [&]() -> base::Vec2& {
    return Engine().GetAssets().Find<engine::Picture>("stars/place")->pivot;
  };
  pivot().x = 0;
  ToMenu();
  EXPECT_EQ(pivot().x, 0.5f);
}

TEST_F(StarsScenario, AnUnknownWinRateIsLeftOut) {
  StartExperienced({.features = {{"stars"}}});
  ToGoal();
  EXPECT_THAT(Texts("panel"), testing::SizeIs(2));
}

class StarsOnDevices : public StarsScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(StarsOnDevices, OnlyPhonesHaveThem) {
  const bool isPhone = !GetParam().screen.profile.isTablet;
  StartExperienced({.player = &GetParam(), .features = {{"win_rate", "stars", "ranks"}}});
  if (isPhone) {
    ToGoal();
    SaveScreenshot("stars_goal_" + GetParam().name);
  } else {
    NewGame();
  }
  GetTo("st_game");
  test::EnterWrongDigit(*this);
  EXPECT_EQ(WinAndCountStars(), isPhone ? 2 : 0);
  SaveScreenshot("stars_win_" + GetParam().name);
  EXPECT_EQ(SheetRow("easy").size(), isPhone ? 3u : 1u);
  SaveScreenshot("stars_sheet_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, StarsOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace stars
