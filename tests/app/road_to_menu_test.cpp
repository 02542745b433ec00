#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/scenes/scene_helper.h"
#include "tests/support/started_game.h"

namespace app {
namespace {

using base::DateTime;
using RoadToMenuTest = test::StartedGame;

struct Course {
  const char* name;
  const char* script;
  double menuAfter;  // seconds
};

class WaitingTest : public test::StartedGame, public testing::WithParamInterface<Course> {};

// The loading screen stays visible for at least 0.6 seconds. The game requests its A/B test groups only after
// it has received the configuration.
INSTANTIATE_TEST_SUITE_P(
    , WaitingTest,
    testing::Values(Course{"BothEarly", "{}", 0.7},
                    Course{"GroupsLate", R"({"delays":{"EABTestUpdated":2}})", 2.1},
                    Course{"BothLate", R"({"delays":{"EConfigReceived":1.5,"EABTestUpdated":1.5}})", 3.1}),
    [](const auto& course) { return course.param.name; });

TEST_P(WaitingTest, ReachesTheMenuWhenTheLastAnswerIsThere) {
  Start(GetParam().script);
  CountCalls("");
  RunSeconds(GetParam().menuAfter - 0.2);
  EXPECT_EQ(Scene(), "Bootstrap");
  RunSeconds(0.4);
  EXPECT_EQ(Scene(), "Menu");
  RunSeconds(3);
  EXPECT_EQ(CountCalls("VardUtils.RequestNotificationPermission"), 1) << "how often the last wave ran";
}

TEST_F(RoadToMenuTest, NothingStartsWithoutConsent) {
  Start(R"({"delays":{"EConsent":-1}})");
  RunSeconds(5);
  EXPECT_EQ(Scene(), "GDPR");
}

TEST_F(RoadToMenuTest, ConfigurationThatMakesNoSenseIsRefusedAtOnce) {
  _log.Expect("luck");
  EXPECT_FALSE(Start(R"({"luck":1})"));
}

struct Events final : game::IEventsLinks {
  bool TryOpenByDeeplink(const std::string& link) override {
    asked.push_back(link);
    return true;
  }
  std::vector<std::string> asked;
};

TEST_F(RoadToMenuTest, LinkIsFollowedInTheMenuAndTheGameThatWasLeftStaysRecorded) {
  Start(R"({"link":"vardimontsudoku://croco?eventid=12"})");
  auto& left = Get<game::GameQuitDataSerializationController>();
  left.SetData({.LoadGameScene = true});
  RunToMenu();
  const auto& asked = BindFake<game::IEventsLinks, Events>().asked;
  RunSeconds(0.05);
  EXPECT_EQ(asked.size(), 0u);
  RunSeconds(0.1);
  EXPECT_EQ(asked, std::vector<std::string>{"vardimontsudoku://croco?eventid=12"});
  EXPECT_TRUE(left.Data().LoadGameScene);
}

TEST_F(RoadToMenuTest, GameThatWasLeftIsOfferedOnce) {
  Start();
  auto& left = Get<game::GameQuitDataSerializationController>();
  left.SetData({.LoadGameScene = true});
  left.SetIsPaused(true);
  RunToMenu();
  EXPECT_EQ(left.Data(), game::GameData());
  EXPECT_FALSE(left.IsPaused());
}

}  // namespace
}  // namespace app
