#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_config.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AbTests : public test::PlatformTest {
 protected:
  AbTests() {
    _native.Script().Delays["EABTestUpdated"] = -1;
    Bind<VardAppController>(std::make_unique<VardAppController>());
    Bind<core::IConfigController>(std::make_unique<VardConfig>());
    _updated = _ab.ActualGroupsUpdated.Subscribe([this](const std::vector<std::string>&) { ++_updates; });
    RunFrames(3);
    test::TakeEvents();
  }

  VardAbController& _ab = Bind<IVardAbController>(std::make_unique<VardAbController>());
  const AppSpecificAbTestController _game{_ab};
  int _updates = 0;
  base::Subscription _updated;
};

TEST_F(AbTests, TellWhatChanges) {
  EXPECT_THROW(_game.IsMathPuzzleEnabled(), VardInitializationException);
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":"ab_math_new_list"})");
  EXPECT_TRUE(_game.IsMathPuzzleEnabled() && _game.IsMathPuzzleActionListEnabled());
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":"ab_math_new_list"})");
  EXPECT_EQ(_updates, 1);
  SendDeviceMessage(
      "EABTestUpdated",
      R"({"ab_math_new":"ab_math_new_nolist","ab_diffprogress_new":"ab_diffprogress_new_games"})");
  EXPECT_EQ(_updates, 2);
  EXPECT_TRUE(_game.IsMathPuzzleEnabled() && !_game.IsMathPuzzleActionListEnabled());
  EXPECT_EQ(_game.DiffProgressType(), 3);
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":"ab_math_new_List"})");
  EXPECT_FALSE(_game.IsMathPuzzleEnabled());
  EXPECT_EQ(_ab.GetGroup("ab_math_new"), "ab_math_new_List");
  EXPECT_EQ(_ab.GetGroup("ab_unknown"), std::nullopt);
}

TEST_F(AbTests, GoOnWithoutGroupsWhenTheyCannotBeRead) {
  SendDeviceMessage("EABTestUpdated", "no groups");
  EXPECT_TRUE(_ab.IsInitialized());
  EXPECT_EQ(_updates, 1);
  EXPECT_THAT(_ab.ActualGroups(), IsEmpty());
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(testing::HasSubstr(
                  R"("reason":"parse_error","object":"abTestsJson","message":"no groups")")));
  EXPECT_TRUE(_game.IsNewUser());
  SendDeviceMessage("EABTestUpdated", "[]");
  SendDeviceMessage("EABTestUpdated", R"({"a":"a_on","b":{"group":"b_on"}})");
  EXPECT_EQ(_updates, 1);
}

TEST_F(AbTests, KeepOddNamesFromServers) {
  VardAbControllerDecorator forServers(_ab);
  std::string changed;
  const auto listening = forServers.GroupUpdated.Subscribe(
      [&](const std::string& test, const std::string&) { changed += test; });
  SendDeviceMessage("EABTestUpdated",
                    R"~({"a":"a_good one#1","b":"b_(x)","c":"c_\"","d":"d_\\","e":"e_é"})~");
  EXPECT_EQ(_ab.ActualGroups().size(), 5u);
  EXPECT_THAT(forServers.ActualGroups(), ElementsAre("a_good one#1"));
  SendDeviceMessage("EABTestUpdated", R"({"a":"a_good one#1","c":"c_on"})");
  EXPECT_THAT(forServers.ActualGroups(), ElementsAre("a_good one#1", "c_on"));
  EXPECT_EQ(changed, "abcdec");
}

// A fake controller that returns the A/B test groups that the player has belonged to.
struct KnownGroups final : IVardAbController {
  explicit KnownGroups(Groups known) : groups(std::move(known)) {}
  std::vector<std::string> ActualGroups() const override { return {}; }
  const Groups& TestsAndGroups() const override { return groups; }
  std::optional<std::string> GetGroup(std::string_view testName) const override {
    for (const auto& [test, group] : groups)
      if (test == testName) return group;
    return std::nullopt;
  }
  void OnInitialize() override {}
  Groups groups;
};

TEST(AppSpecificAbTestController, KnowsWhoCameFromAnEarlierVersion) {
  struct Case {
    IVardAbController::Groups groups;
    bool isNewOnPhone, isNewOnTablet;
  };
  const std::vector<Case> cases{
      {{}, true, true},
      {{{"ab_native_engine_old", "ab_native_engine_old_on"}}, false, false},
      {{{"ab_native_engine2_old", "ab_native_engine2_old_off"}}, false, true},
      {{{"ab_native_engine", "ab_native_engine_out"}}, true, true},
      {{{"ab_native_engine_v3_new", "ab_native_engine_v3_new_off"}}, false, true},
      {{{"ab_native_engine_v4_new", "ab_native_engine_v4_new_as1"},
        {"ab_native_engine_old", "ab_native_engine_old_on"}},
       true,
       false},
      {{{"ab_native_engine_v5_new", "ab_native_engine_v5_new_off1"}}, false, true},
  };
  for (const bool isTablet : {false, true}) {
    const engine::Engine engine(
        {.device = isTablet ? engine::DeviceProfile::Tablet() : engine::DeviceProfile::Phone()});
    for (std::size_t i = 0; i < cases.size(); ++i) {
      const KnownGroups groups(cases[i].groups);
      EXPECT_EQ(AppSpecificAbTestController(groups).IsNewUser(),
                isTablet ? cases[i].isNewOnTablet : cases[i].isNewOnPhone)
          << i << (isTablet ? " on a tablet" : " on a phone");
    }
  }
}

}  // namespace
}  // namespace platform
