// End-to-end tests of the ranks that players reach by earning experience points.
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/ranks/screens/user_progress_win_screen.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/features/math/solve_by_taps.h"
#include "tests/support/players.h"

namespace ranks {
namespace {

using testing::ElementsAre;

class RankScenario : public test::ScenarioTest {
 protected:
  // Overrides the remote type of ranks by its number, so that a test doesn't depend on the type in
  // the default configuration, and ends in the menu.
  void StartWith(UserProgressType type, const test::Player* player = nullptr) {
    const std::string remoteValue = std::to_string(static_cast<int>(type));
    Start({.overlay = R"({"values": {"userprogress_type": )" + remoteValue + "}}",
           .player = player,
           .features = {{"me", "statistics", "math", "ranks"}}});
    ToMenu();
  }
  void CloseIntroduction() {
    GetTo("user_progress_popup");
    ToMenu();
  }
  // Looked up anew on each call, so that it is still right after a restart.
  static UserProgressManager& Manager() { return core::ProjectContext::Get<UserProgressManager>(); }
  // Returns the rank and the points that the screen shows, for example "1 45/50", or "45" if there are no
  // ranks.
  std::string ReadRankAndPoints() const {
    const std::string rank = Read("rank_number"), points = Read("plate/points");
    return rank.empty() ? points : rank + " " + points;
  }
  // Polls the screen, because the points change during an animation.
  void WaitForRankAndPoints(const std::string& expected) {
    WaitUntil(expected, [&] { return ReadRankAndPoints() == expected; });
  }
};

TEST_F(RankScenario, AreIntroducedByAPopup) {
  Start();
  GetTo("user_progress_popup");
  SaveScreenshot("rank_popup");
  Tap("button1");
  ToMenu();
  EXPECT_EQ(ReadRankAndPoints(), "1 0/50");
}

TEST_F(RankScenario, TheWinScreenAddsThePointsAfterAnotherReward) {
  Start();
  CloseIntroduction();
  Tap("start");
  EXPECT_EQ(Read("difficulty_hard/texts/details/xp/points/xpText"), "45");
  Tap("difficulty_hard");
  Win();
  WaitFor("+45");
  // The +45 is announced first, but the rank block keeps the old points until the win screen is
  // back after the avatar reward.
  EXPECT_EQ(ReadRankAndPoints(), "1 0/50");
  GetTo("avatars_reward_screen");
  GetTo("st_win");
  WaitForRankAndPoints("1 45/50");
  EXPECT_EQ(TakeEvents("g_finish_anyGame").at(0).Get("u_exp").AsInteger(), 45);
}

TEST_F(RankScenario, AWinCountsEvenIfTheGameIsKilledImmediately) {
  Start();
  CloseIntroduction();
  constexpr int PointsUntilSecondRank = 50, PointsOfEasyWin = 20;
  // Starts the player at 50 - 20 = 30 points, so that the easy win ends exactly at the second
  // rank, with 0 of its 100 points.
  Manager().AddExperienceDebug(PointsUntilSecondRank - PointsOfEasyWin);
  NewGame("easy");
  Do("win");
  // The win must already be saved here, because the test kills the game without waiting for the
  // win screen to add the points.
  KillAndStart();
  EXPECT_NE(Screen(), "user_progress_popup") << "ranks are only introduced once";
  EXPECT_EQ(TakeEvents("exp_condition").at(0).Get("rnk").AsInteger(), 2);
  ToMenu();
  EXPECT_EQ(ReadRankAndPoints(), "2 0/100");
}

TEST_F(RankScenario, TheWinScreenAnimatesEachNewRank) {
  Start({.config = "ads", .overlay = R"({"values": {"gameinter": null, "avatars_enabled": 0}})"});
  NewGame("legend");
  Win();
  GetTo("st_win");
  // A legend win is worth 200 points: 50 fill the first rank, 100 the second, and 50 remain of the
  // 150 for the third. The waits run in this order, so each full bar must be visible before the
  // next rank begins.
  for (const char* rankAndPoints : {"1 50/50", "2 100/100", "3 50/150"}) WaitForRankAndPoints(rankAndPoints);
  EXPECT_THAT(Texts("rank_block"), ElementsAre("50/150", "Your rank", "3"));
}

TEST_F(RankScenario, ReturningPlayersAreIntroducedToPointsWithoutRanks) {
  Start({.config = "returning"});
  EXPECT_EQ(Screen(), "new_levels");
  GetTo("user_progress_popup");
  EXPECT_TRUE(Sees("Your points"));
  ToMenu();
  // The type without ranks shows nothing in the menu before the first win, although the difficulty
  // list already has its plain badge.
  EXPECT_FALSE(Sees("user_progress"));
  Tap("start", 1);
  EXPECT_TRUE(Sees("difficulty_easy/texts/details/xp/xpIcon/plain_badge"));
  EXPECT_FALSE(Sees("rank_badge"));
}

TEST_F(RankScenario, PointsWithoutRanksAppearInTheMenuAfterTheFirstWin) {
  Start({.config = "returning"});
  CloseIntroduction();
  PlayAndWin("medium");
  const std::string pointsOfMediumWin = "30";
  WaitForRankAndPoints(pointsOfMediumWin);
  Wait(1);
  SaveScreenshot("rank_returning_win");
  ToMenu();
  EXPECT_EQ(ReadRankAndPoints(), pointsOfMediumWin);
  SaveScreenshot("rank_returning_menu");
}

TEST_F(RankScenario, TheSecondRemoteValueHasItsOwnSettings) {
  // The main value of 0 leaves the choice to the second one. With its settings, the win pays
  // exactly for the first rank, and the second costs 30 points instead of 100.
  Start({.overlay = R"({"values": {"userprogress_type": 0, "userprogress1_type": 1}})",
         .features = {{"ranks"}}});
  PlayAndWin();
  WaitForRankAndPoints("2 0/30");
}

TEST_F(RankScenario, AMathPuzzleAddsNoExperienceButAKillerLevelDoes) {
  StartWith(UserProgressType::Rank1);
  PlayAndWin();
  Tap("new_game");
  test::WinMathPuzzle(*this);
  // Looks at the block 20 times within about four seconds, because a single check could miss
  // points that are added late.
  for (int check = 0; check < 20; ++check) {
    EXPECT_THAT(Texts("rank_block"), ElementsAre("20/50", "Your rank", "1"));
    Wait(0.2);
  }
  SaveScreenshot("rank_then_math");
  Do("start killer easy");
  Win();
  WaitFor("+20");
  WaitForRankAndPoints("1 40/50");
}

TEST_F(RankScenario, TheAnimationIsCompleteAfterTheStatisticsWereOpened) {
  StartWith(UserProgressType::Rank2);
  NewGame("expert");
  Win();
  WaitUntil("the screen accepts input", [&] { return CanTap("new_game"); });
  Do("reveal all_statistics");
  Tap("All statistics", 8);
  Back(1);
  // The 70 points of an expert win are 50 for the first rank and 20 for the second. The text is
  // read without polling, so it must already be final when the test returns to the win screen.
  EXPECT_EQ(ReadRankAndPoints(), "2 20/100");
}

TEST_F(RankScenario, TheMenuShowsTheNewPointsEvenIfTheAnimationWasSkipped) {
  StartWith(UserProgressType::Rank2);
  NewGame("expert");
  Win();
  ToMenu();
  EXPECT_EQ(ReadRankAndPoints(), "2 20/100");
}

TEST_F(RankScenario, TheWinScreenHasACardOnlyAfterDailyChallenges) {
  StartWith(UserProgressType::Rank2);
  // Puts the level into the data shared between scenes, where the provider finds it, and then asks
  // a new provider of the given type for its cards.
  const auto countCards = [](UserProgressType type, std::shared_ptr<game::ILevelMetaInfo> level) {
    core::ProjectContext::Get<game::CrossSceneData>().LevelMetaInfo = std::move(level);
    game::WinScreenWidgets widgets;
    UserProgressWidgetProvider(type).AddWidgets(widgets);
    return widgets.size();
  };
  const auto dailyChallenge = std::make_shared<game::DcLevelInfo>(Now());
  const auto ordinaryLevel = std::make_shared<game::DefaultLevelMetaInfo>();
  const auto puzzleOfTheDay = std::make_shared<game::SudokuOfTheDayLevelInfo>();
  EXPECT_EQ(countCards(UserProgressType::Experience, dailyChallenge), 1u);
  EXPECT_EQ(countCards(UserProgressType::None, dailyChallenge), 0u);
  EXPECT_EQ(countCards(UserProgressType::Rank1, ordinaryLevel), 0u);
  EXPECT_EQ(countCards(UserProgressType::Rank2, puzzleOfTheDay), 0u);
}

TEST_F(RankScenario, TheBadgeTurnsBeforeItShines) {
  StartWith(UserProgressType::Rank2);
  engine::Node& badge = engine::CreateLayoutFromText(Engine(), R"(<use layout="layouts/ranks/badge">
      <WidgetRankAnimator blick="#shine" blickMask="#shine_mask" container="#medal" spriteMain="#face" spriteAnim="#edge"
                          maxScale="1.5"/> <node name="edge" active="false"/> </use>)",
                                                     "flip", &Engine().GetScenes().PersistentRoot());
  const engine::Node &edge = *badge.FindDeep("edge"), &shine = *badge.FindDeep("shine");
  bool hasTurned = false;
  badge.Get<WidgetRankAnimator>()->Animate([&] { hasTurned = true; });
  // After 0.55 s the badge shows its edge at full scale; by 1.45 s it has turned and shines; by
  // 2.35 s the shine is over. If the durations in the animator change, these waits have to follow.
  Wait(0.55);
  EXPECT_TRUE(edge.IsActive());
  EXPECT_EQ(badge.FindDeep("medal")->Scale().x, 1.5f);
  Wait(0.9);
  EXPECT_TRUE(hasTurned);
  EXPECT_TRUE(shine.IsActive());
  EXPECT_FALSE(edge.IsActive());
  Wait(0.9);
  EXPECT_FALSE(shine.IsActive());
}

class RanksOnDevices : public RankScenario, public testing::WithParamInterface<test::Player> {
 protected:
  // There are three types of ranks. Each of the sample players tests one of them.
  static UserProgressType GetTypeForPlayer() {
    constexpr std::array Types{UserProgressType::Rank1, UserProgressType::Rank2,
                               UserProgressType::Experience};
    // The position in the list decides the type, so index 4 gets 4 % 3 = 1, which is Rank2. A
    // player inserted in front shifts the types of those behind it.
    const auto player = std::ranges::find(test::Players, GetParam().name, &test::Player::name);
    const auto index = static_cast<std::size_t>(player - test::Players.begin());
    return Types[index % Types.size()];
  }
};

TEST_P(RanksOnDevices, TheWinScreenAddsToThePreviousExperience) {
  StartWith(GetTypeForPlayer(), &GetParam());
  constexpr int PreviousExperience = 3890, PointsOfEasyWin = 20;
  Manager().AddExperienceDebug(PreviousExperience);
  SaveScreenshot("rank_menu_" + GetParam().name);
  NewGame();
  Win();
  WaitFor("gain");
  Wait(0.4);
  SaveScreenshot("rank_gain_" + GetParam().name);
  Wait(2.3);
  SaveScreenshot("rank_up_" + GetParam().name);
  Wait(4);
  const std::string newExperience = std::to_string(PreviousExperience + PointsOfEasyWin);
  // The eleven ranks below the twelfth cost 3900 points together. The test starts 10 points short
  // of that, and the win of 20 ends 10 points beyond it, at 3910.
  const std::string newRankAndPoints = "12 10/550";
  EXPECT_EQ(ReadRankAndPoints(), Manager().ShowsOnlyExperience() ? newExperience : newRankAndPoints);
}
INSTANTIATE_TEST_SUITE_P(Players, RanksOnDevices, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace ranks
