// Tests the ranks by playing the complete game.
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/ranks/screens/user_progress_widget.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "tests/features/math/solve_by_taps.h"
#include "tests/support/players.h"

namespace ranks {
namespace {

using testing::ElementsAre;

class RankScenario : public test::ScenarioTest {
 protected:
  void StartWith(int type, const test::Player* player = nullptr) {
    Start({.overlay = R"({"values": {"userprogress_type": )" + std::to_string(type) + "}}",
           .player = player,
           .features = {{"me", "statistics", "math", "ranks"}}});
    ToMenu();
  }
  static UserProgressManager& Manager() { return core::ProjectContext::Get<UserProgressManager>(); }
  std::string Shown() const { return Read("rank_number") + " " + Read("plate/points"); }
  void WaitUntilShown(const std::string& shown) {
    WaitUntil(shown, [&] { return Shown() == shown; });
  }
};

TEST_F(RankScenario, IsIntroducedOnceAndGrowsThroughKills) {
  Start();
  GetTo("user_progress_popup");
  SaveScreenshot("rank_popup");
  Tap("button1");
  ToMenu();
  EXPECT_EQ(Shown(), "1 0/50");
  Tap("start");
  EXPECT_EQ(Read("difficulty_hard/xp"), "45");
  Tap("difficulty_hard");
  Win();
  WaitFor("+45");
  EXPECT_EQ(Shown(), "1 0/50");
  GetTo("avatars_reward_screen");
  GetTo("st_win");
  WaitUntilShown("1 45/50");
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("u_exp").AsInteger(), 45);

  NewGame();
  Do("win");
  KillAndStart();
  EXPECT_NE(Screen(), "user_progress_popup");
  EXPECT_EQ(TakeEvents("exp_condition").at(0).Get("rnk").AsInteger(), 2);
  ToMenu();
  EXPECT_EQ(Shown(), "2 15/100");
}

TEST_F(RankScenario, AsMainBlockItClimbsSeveralRanksInOneWin) {
  Start({.config = "ads", .overlay = R"({"values": {"gameinter": null, "avatars_enabled": 0}})"});
  NewGame("legend");
  Win();
  GetTo("st_win");
  for (const char* shown : {"1 50/50", "2 100/100", "3 50/150"}) WaitUntilShown(shown);
  EXPECT_THAT(Texts("rank_block"), ElementsAre("50/150", "3"));
}

TEST_F(RankScenario, PlainExperienceStaysOutOfTheMenuUntilThereIsSome) {
  Start({.config = "returning"});
  EXPECT_EQ(Screen(), "new_levels");
  GetTo("user_progress_popup");
  EXPECT_TRUE(Sees("Your points"));
  ToMenu();
  EXPECT_FALSE(Sees("user_progress"));
  Tap("start", 1);
  EXPECT_TRUE(Sees("difficulty_easy/xp/xpIcon/plain_badge") && !Sees("rank_badge"));
  Tap("cancel", 1);
  PlayAndWin("medium");
  WaitUntilShown(" 30");
  Wait(1);
  SaveScreenshot("rank_returning_win");
  ToMenu();
  EXPECT_EQ(Shown(), " 30");
  SaveScreenshot("rank_returning_menu");
}

TEST_F(RankScenario, TheSecondVariantHasItsOwnTable) {
  Start({.overlay = R"({"values": {"userprogress_type": 0, "userprogress1_type": 1}})",
         .features = {{"ranks"}}});
  PlayAndWin();
  WaitUntilShown("2 0/30");
}

TEST_F(RankScenario, AMathWinShowsThePresentValuesAndAKillerWinItsOwnGain) {
  StartWith(1);
  PlayAndWin();
  Tap("new_game");
  test::WinMathPuzzle(*this);
  for (int glance = 0; glance < 20; ++glance, Wait(0.2))
    EXPECT_THAT(Texts("rank_block"), ElementsAre("20/50", "1"));
  SaveScreenshot("rank_then_math");
  Do("start killer easy");
  Win();
  WaitFor("+20");
  WaitUntilShown("1 40/50");
}

TEST_F(RankScenario, AnImpatientPlayerFindsItFinishedAfterTheStatistics) {
  StartWith(2);
  NewGame("expert");
  Win();
  Tap("All statistics", 8);
  Back(1);
  EXPECT_EQ(Shown(), "2 20/100");
  NewGame("expert");
  Win();
  ToMenu();
  EXPECT_EQ(Shown(), "2 90/100");
}

TEST_F(RankScenario, TheCardFollowsADailyWinOfAnyKindButNoPuzzleOfTheDay) {
  StartWith(2);
  const auto countCards = [](UserProgressType type, std::shared_ptr<game::ILevelMetaInfo> level) {
    core::ProjectContext::Get<game::CrossSceneData>().LevelMetaInfo = std::move(level);
    game::WinScreenWidgets widgets;
    UserProgressWidgetProvider(type).AddWidgets(widgets);
    return widgets.size();
  };
  const auto daily = std::make_shared<game::DcLevelInfo>(Now());
  EXPECT_EQ(countCards(UserProgressType::Experience, daily), 1u);
  EXPECT_EQ(countCards(UserProgressType::None, daily), 0u);
  EXPECT_EQ(countCards(UserProgressType::Rank1, std::make_shared<game::DefaultLevelMetaInfo>()), 0u);
  EXPECT_EQ(countCards(UserProgressType::Rank2, std::make_shared<game::SudokuOfTheDayLevelInfo>()), 0u);
}

TEST_F(RankScenario, TheFlippingBadgeIsCompleteBeforeItShines) {
  StartWith(2);
  engine::Node& badge = engine::CreateLayoutFromText(Engine(), R"(<use layout="layouts/ranks/badge">
      <WidgetRankAnimator blick="#shine" blickMask="#shine_mask" container="#medal" spriteMain="#face" spriteAnim="#edge"
                          maxScale="1.5"/> <node name="edge" active="false"/> </use>)",
                                                     "flip", &Engine().GetScenes().PersistentRoot());
  bool isComplete = false;
  badge.Get<WidgetRankAnimator>()->Animate([&] { isComplete = true; });
  Wait(0.55);
  EXPECT_TRUE(badge.FindDeep("edge")->IsActive() && badge.FindDeep("medal")->Scale().x == 1.5f);
  Wait(0.9);
  EXPECT_TRUE(isComplete && badge.FindDeep("shine")->IsActive() && !badge.FindDeep("edge")->IsActive());
  Wait(0.9);
  EXPECT_FALSE(badge.FindDeep("shine")->IsActive());
}

class RanksOnDevices : public RankScenario, public testing::WithParamInterface<test::Player> {};

// There are three types of ranks. Each of the sample players tests one of them.
TEST_P(RanksOnDevices, AWinAddsToWhatWasGivenByHand) {
  const auto index =
      std::ranges::find(test::Players, GetParam().name, &test::Player::name) - test::Players.begin();
  StartWith(static_cast<int>(index % 3) + 1, &GetParam());
  Manager().AddExperienceDebug(3890);
  SaveScreenshot("rank_menu_" + GetParam().name);
  NewGame();
  Win();
  WaitFor("gain");
  Wait(0.4);
  SaveScreenshot("rank_gain_" + GetParam().name);
  Wait(2.3);
  SaveScreenshot("rank_up_" + GetParam().name);
  Wait(4);
  EXPECT_EQ(Shown(), Manager().Type() == UserProgressType::Experience ? " 3910" : "12 10/550");
}
INSTANTIATE_TEST_SUITE_P(Players, RanksOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace ranks
