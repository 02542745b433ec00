#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/scenes/scene_helper.h"
#include "tests/support/started_game.h"

namespace app {
namespace {

using StartUntilMenuTest = test::StartedGame;

struct DelayCase {
  const char* name;
  const char* deviceScript;
  double secondsUntilMenu;
};

class StartupDelayTest : public test::StartedGame, public testing::WithParamInterface<DelayCase> {};

// The loading screen stays visible for at least 0.6 seconds. The game requests its A/B test groups only after
// it has received the configuration.
INSTANTIATE_TEST_SUITE_P(
    , StartupDelayTest,
    testing::Values(DelayCase{.name = "NothingLate", .deviceScript = "{}", .secondsUntilMenu = 0.7},
                    DelayCase{.name = "GroupsLate",
                              .deviceScript = R"({"delays":{"EABTestUpdated":2}})",
                              .secondsUntilMenu = 2.1},
                    DelayCase{.name = "ConfigurationAndGroupsLate",
                              .deviceScript = R"({"delays":{"EConfigReceived":1.5,"EABTestUpdated":1.5}})",
                              .secondsUntilMenu = 3.1}),
    [](const auto& delayCase) { return delayCase.param.name; });

TEST_P(StartupDelayTest, TheMenuOpensWhenTheLastResponseHasArrived) {
  Start(GetParam().deviceScript);
  ForgetCalls();
  RunSeconds(GetParam().secondsUntilMenu - 0.2);
  EXPECT_EQ(Scene(), "Bootstrap");
  RunSeconds(0.4);
  EXPECT_EQ(Scene(), "Menu");
  RunSeconds(3);
  const char* callOfLastStartStep = "VardUtils.RequestNotificationPermission";
  EXPECT_EQ(CountCalls(callOfLastStartStep), 1) << "the game starts only once";
}

TEST_F(StartUntilMenuTest, TheGameDoesNotStartWithoutConsent) {
  Start(R"({"delays":{"EConsent":-1}})");
  RunSeconds(5);
  EXPECT_EQ(Scene(), "GDPR");
}

TEST_F(StartUntilMenuTest, RejectsAnInvalidConfiguration) {
  _log.Expect("unknownValue");
  EXPECT_FALSE(Start(R"({"unknownValue":1})"));
}

struct FakeEventLinks final : game::IEventsLinks {
  bool TryOpenByDeeplink(const std::string& link) override {
    openedLinks.push_back(link);
    return true;
  }
  std::vector<std::string> openedLinks;
};

TEST_F(StartUntilMenuTest, OpensALinkShortlyAfterTheMenuAndKeepsTheLevelToResume) {
  Start(R"({"link":"vardimontsudoku://croco?eventid=12"})");
  auto& levelToResume = Get<game::GameQuitDataSerializationController>();
  levelToResume.SetData({.LoadGameScene = true});
  RunToMenu();
  const auto& openedLinks = BindFake<game::IEventsLinks, FakeEventLinks>().openedLinks;
  RunSeconds(0.05);
  EXPECT_EQ(openedLinks.size(), 0u);
  RunSeconds(0.1);
  EXPECT_EQ(openedLinks, std::vector<std::string>{"vardimontsudoku://croco?eventid=12"});
  EXPECT_TRUE(levelToResume.Data().LoadGameScene);
}

TEST_F(StartUntilMenuTest, ForgetsTheLevelToResumeAfterOneStart) {
  Start();
  auto& levelToResume = Get<game::GameQuitDataSerializationController>();
  levelToResume.SetData({.LoadGameScene = true});
  levelToResume.SetIsPaused(true);
  RunToMenu();
  EXPECT_EQ(levelToResume.Data(), game::GameData());
  EXPECT_FALSE(levelToResume.IsPaused());
}

}  // namespace
}  // namespace app
