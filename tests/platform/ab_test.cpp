#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/vard_ab_controller_decorator.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_config.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AbTestGroups : public test::PlatformTest {
 protected:
  AbTestGroups() {
    _native.Script().Delays["EABTestUpdated"] = -1;
    Bind<VardAppController>(std::make_unique<VardAppController>());
    Bind<core::IConfigController>(std::make_unique<VardConfig>());
    _subscription =
        _abTests.ActualGroupsUpdated.Subscribe([this](const std::vector<std::string>&) { ++_updates; });
    RunFrames(3);
    test::TakeEvents();
  }

  VardAbController& _abTests = Bind<IVardAbController>(std::make_unique<VardAbController>());
  const AppSpecificAbTestController _gameTests{_abTests};
  int _updates = 0;
  base::Subscription _subscription;
};

TEST_F(AbTestGroups, ReplaceTheOldOnesAndNotifySubscribersOfChanges) {
  EXPECT_THROW(_gameTests.IsMathPuzzleEnabled(), VardInitializationException);
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":"ab_math_new_list"})");
  EXPECT_TRUE(_gameTests.IsMathPuzzleEnabled() && _gameTests.IsMathPuzzleActionListEnabled());
  EXPECT_EQ(_updates, 1);
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":"ab_math_new_list"})");
  EXPECT_EQ(_updates, 1) << "nothing has changed";

  SendDeviceMessage(
      "EABTestUpdated",
      R"({"ab_math_new":"ab_math_new_nolist","ab_diffprogress_new":"ab_diffprogress_new_games"})");
  EXPECT_EQ(_updates, 2);
  EXPECT_TRUE(_gameTests.IsMathPuzzleEnabled() && !_gameTests.IsMathPuzzleActionListEnabled());
  const int byCompletedLevels = 3;
  EXPECT_EQ(_gameTests.DiffProgressType(), byCompletedLevels);
}

TEST_F(AbTestGroups, AnUnknownGroupDisablesItsFeature) {
  const std::string groupWithCapitalLetter = "ab_math_new_List";
  SendDeviceMessage("EABTestUpdated", R"({"ab_math_new":")" + groupWithCapitalLetter + "\"}");
  EXPECT_FALSE(_gameTests.IsMathPuzzleEnabled());
  EXPECT_EQ(_abTests.GetGroup("ab_math_new"), groupWithCapitalLetter);
  EXPECT_EQ(_abTests.GetGroup("ab_unknown"), std::nullopt);
}

TEST_F(AbTestGroups, AreEmptyIfTheyCannotBeParsed) {
  SendDeviceMessage("EABTestUpdated", "no groups");
  EXPECT_TRUE(_abTests.IsInitialized());
  EXPECT_EQ(_updates, 1);
  EXPECT_THAT(_abTests.ActualGroups(), IsEmpty());
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(testing::HasSubstr(
                  R"("reason":"parse_error","object":"abTestsJson","message":"no groups")")));
  EXPECT_TRUE(_gameTests.IsNewUser()) << "the player has never been in an old test";
}

TEST_F(AbTestGroups, StayTheSameAfterAMessageThatCannotBeRead) {
  SendDeviceMessage("EABTestUpdated", R"({"a":"a_on"})");
  const char* notAnObject = "[]";
  const char* nestedObject = R"({"a":"a_off","b":{"group":"b_on"}})";
  for (const char* unreadable : {notAnObject, nestedObject}) SendDeviceMessage("EABTestUpdated", unreadable);
  EXPECT_THAT(_abTests.ActualGroups(), ElementsAre("a_on"));
  EXPECT_EQ(_updates, 1);
}

TEST_F(AbTestGroups, ContainOnlySafeNamesInRequestsToServers) {
  VardAbControllerDecorator groupsForServers(_abTests);
  std::string changedTests;
  const auto subscription = groupsForServers.GroupUpdated.Subscribe(
      [&](const std::string& test, const std::string&) { changedTests += test; });
  SendDeviceMessage("EABTestUpdated",
                    R"~({"a":"a_good one#1","b":"b_(x)","c":"c_\"","d":"d_\\","e":"e_é"})~");
  EXPECT_EQ(_abTests.ActualGroups().size(), 5u);
  EXPECT_THAT(groupsForServers.ActualGroups(), ElementsAre("a_good one#1"));
  SendDeviceMessage("EABTestUpdated", R"({"a":"a_good one#1","c":"c_on"})");
  EXPECT_THAT(groupsForServers.ActualGroups(), ElementsAre("a_good one#1", "c_on"));
  EXPECT_EQ(changedTests, "abcdec");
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

TEST(AppSpecificAbTestController, RecognisesPlayersOfEarlierVersionsByTheirGroups) {
  struct Case {
    const char* description;
    IVardAbController::Groups groups;
    bool isNewOnPhone, isNewOnTablet;
  };
  const std::vector<Case> cases{
      {"in no test", {}, true, true},
      {"in an unknown group", {{"ab_native_engine", "ab_native_engine_out"}}, true, true},
      {"has used the old engine", {{"ab_native_engine_old", "ab_native_engine_old_on"}}, false, false},
      {"in an old test", {{"ab_native_engine2_old", "ab_native_engine2_old_off"}}, false, true},
      {"in a later test", {{"ab_native_engine_v3_new", "ab_native_engine_v3_new_off"}}, false, true},
      {"in the last test", {{"ab_native_engine_v5_new", "ab_native_engine_v5_new_off1"}}, false, true},
      {"in a group of new players, and has used the old engine",
       {{"ab_native_engine_v4_new", "ab_native_engine_v4_new_as1"},
        {"ab_native_engine_old", "ab_native_engine_old_on"}},
       true,
       false},
  };
  for (const bool isTablet : {false, true}) {
    const engine::Engine engine(
        {.device = isTablet ? engine::DeviceProfile::Tablet() : engine::DeviceProfile::Phone()});
    for (const auto& [description, groups, isNewOnPhone, isNewOnTablet] : cases) {
      const KnownGroups knownGroups(groups);
      EXPECT_EQ(AppSpecificAbTestController(knownGroups).IsNewUser(), isTablet ? isNewOnTablet : isNewOnPhone)
          << description << (isTablet ? ", on a tablet, where only the old engine matters" : ", on a phone");
    }
  }
}

}  // namespace
}  // namespace platform
