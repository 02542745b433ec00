#include "core/json/json.h"
#include "core/settings/profiles.h"
#include "platform/native/android_invoker.h"
#include "platform/services/sudoku_app_controller.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_config.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Creates the services that the game starts first, in the same order as the game.
class StartTest : public test::PlatformTest {
 protected:
  void BindServices() {
    _app = &Bind<VardAppController>(std::make_unique<SudokuAppController>());
    _ab = &Bind<IVardAbController>(std::make_unique<VardAbController>());
    _config = &Bind<core::IConfigController>(std::make_unique<VardConfig>());
  }
  // Runs frames until the configuration and the A/B test groups have arrived. Returns the number of frames.
  int WaitForGroups() {
    int frames = 0;
    for (; !_ab->IsInitialized() && frames < 600; ++frames) RunFrames(1);
    // The game only requests the groups after it has received the configuration.
    EXPECT_TRUE(_config->IsInitialized());
    return frames;
  }

  VardAppController* _app = nullptr;
  IVardAbController* _ab = nullptr;
  VardConfig* _config = nullptr;
};

TEST_F(StartTest, ReceivesTheConfigurationAndTheGroupsWithinThreeFrames) {
  BindServices();
  EXPECT_FALSE(_app->IsInitialized());
  EXPECT_EQ(WaitForGroups(), 3);
  EXPECT_EQ(_config->GetConfigValue("lives", 0), 3);
  EXPECT_THAT(_ab->ActualGroups(), testing::Contains("ab_diffprogress_new_stars1"));
}

TEST_F(StartTest, WaitsForConsentAndThenForTheConfigurationAndTheGroups) {
  constexpr float Never = -1, ConfigSeconds = 1, GroupsSeconds = 0.5f;
  _native.Script().Delays = {
      {"EConsent", Never}, {"EConfigReceived", ConfigSeconds}, {"EABTestUpdated", GroupsSeconds}};
  BindServices();
  RunFrames(600);
  EXPECT_THAT(TakeCalls("Config."), IsEmpty());
  std::vector<bool> consents;
  const auto subscription =
      _app->ConsentAccepted.Subscribe([&](bool isAccepted) { consents.push_back(isAccepted); });
  SendDeviceMessage("EConsent", R"({"consent":true})");
  EXPECT_TRUE(_app->IsInitialized());
  EXPECT_NEAR(WaitForGroups(), 60 * (ConfigSeconds + GroupsSeconds), 3);
  SendDeviceMessage("EConsent", R"({"consent":false})");
  EXPECT_THAT(consents, ElementsAre(true, false));
}

TEST_F(StartTest, ReportsThatTheUserDataIsDeletedAfterAllServicesHaveFinished) {
  BindServices();
  const auto takeReportCount = [this] { return TakeCalls("Consent.DeleteUserDataFinished").size(); };
  SendDeviceMessage("EDeleteUserData");
  EXPECT_EQ(takeReportCount(), 1u) << "no service has data to delete";

  std::vector<VardAppController::DataRemoved> finishCallbacks;
  std::vector<base::Subscription> services;
  for (int i = 0; i < 3; ++i)
    services.push_back(_app->RemoveUserData.Subscribe(
        [&](const VardAppController::DataRemoved& finish) { finishCallbacks.push_back(finish); }));
  SendDeviceMessage("EDeleteUserData");
  ASSERT_EQ(finishCallbacks.size(), 3u);
  finishCallbacks[0]();
  finishCallbacks[1]();
  EXPECT_EQ(takeReportCount(), 0u);
  finishCallbacks[2]();
  EXPECT_EQ(takeReportCount(), 1u);
}

TEST_F(StartTest, PrefersTheInstallDateInTheProfileToThatOfTheDevice) {
  BindServices();
  const base::DateTime dateOfDevice = _app->InstallDate();
  EXPECT_LT(std::abs((dateOfDevice - _engine.GetRuntime().clock->UtcNow()).TotalSeconds()), 60);
  core::MemoryPreferences preferences;
  const core::KeyValueDataProvider store(preferences);
  auto& profile = Bind(std::make_unique<core::UserProfileManager>(_folder / "user_profile.dat", store));
  EXPECT_EQ(profile.InstallDate(), base::DateTime());
  EXPECT_EQ(_app->InstallDate(), dateOfDevice);
  profile.SetInstallDate(base::DateTime(2020, 2, 3));
  EXPECT_EQ(_app->InstallDate(), base::DateTime(2020, 2, 3));
}

TEST_F(StartTest, SendsAStartScreenEventForEachNewSession) {
  BindServices();
  const SudokuAppControllerStatistics statistics(*_app);
  constexpr const char *ContinuedSession = "merged", *UnknownState = "Started";
  for (const auto& [sessionState, isNewSession] : {std::pair{"started", true},
                                                   {ContinuedSession, false},
                                                   {"may_stop", false},
                                                   {"stopped", false},
                                                   {UnknownState, false},
                                                   {"started", true}}) {
    SendDeviceMessage("ELSessionStateChanged",
                      core::Json(core::Json::Object{{"state", sessionState}, {"id", 1}}).ToText());
    std::vector<std::string> expectedEvents;
    if (isNewSession) expectedEvents = {R"(g_start_screen {"platform_version":"cpp"})"};
    EXPECT_EQ(test::TakeEvents(), expectedEvents) << sessionState;
  }
}

class ConfigTest : public test::PlatformTest {
 protected:
  ConfigTest() {
    _native.Script().Delays["EConfigReceived"] = -1;
    Bind<VardAppController>(std::make_unique<VardAppController>());
    _config = &Bind<core::IConfigController>(std::make_unique<VardConfig>());
    _subscription = _config->ConfigUpdated.Subscribe([this] { ++_updates; });
    RunFrames(1);
    test::TakeEvents();
  }
  // For the first three seconds, the game only uses a configuration for its own version.
  void WaitUntilConfigForAnyVersionIsAccepted() { RunFrames(200); }
  void Receive(std::string config) {
    SendDeviceMessage("EConfigReceived",
                      core::Json(core::Json::Object{{"config", std::move(config)}}).ToText());
  }

  VardConfig* _config = nullptr;
  int _updates = 0;
  base::Subscription _subscription;
};

TEST_F(ConfigTest, UsesAConfigurationForAnotherVersionOnlyAfterThreeSeconds) {
  Receive(R"({"lives":1,"config_app_version":"0.9"})");
  const int defaultLives = 3;
  EXPECT_THROW(_config->GetConfigValue("lives", defaultLives), VardInitializationException);
  RunFrames(170);
  EXPECT_FALSE(_config->IsConfigLoaded());
  RunFrames(20);
  EXPECT_TRUE(_config->IsInitialized() && _config->IsConfigLoaded());
  EXPECT_EQ(_updates, 1);
  EXPECT_EQ(_config->GetConfigValue("lives", defaultLives), 1);
}

TEST_F(ConfigTest, UsesAConfigurationForThisVersionImmediately) {
  const std::string forOldVersion = R"({"lives":1,"config_app_version":"0.9"})";
  const std::string forThisVersion = R"({"Lives": 9, "lives":  "5", "config_app_version":"6.0.0"})";
  const int defaultLives = 3;
  Receive(forOldVersion);
  Receive(forThisVersion);
  EXPECT_EQ(_updates, 1);
  EXPECT_EQ(_config->GetConfigValue("lives", defaultLives), 5)
      << "keys are case-sensitive, and a number can be a string";
  EXPECT_EQ(_config->GetParamDictionaryJson(), forThisVersion);
  WaitUntilConfigForAnyVersionIsAccepted();
  EXPECT_EQ(_updates, 1) << "the configuration for the old version must not replace it";
  Receive(R"({"lives":4})");
  EXPECT_EQ(_updates, 2);
  EXPECT_EQ(_config->GetConfigValue("lives", defaultLives), 4);
}

TEST_F(ConfigTest, TheGameCanStartAfterAMessageWithoutAConfiguration) {
  WaitUntilConfigForAnyVersionIsAccepted();
  const char *emptyMessage = "", *notAnObject = "[]", *configIsNotAString = R"({"config":{}})";
  for (const char* invalidMessage : {emptyMessage, notAnObject, configIsNotAString})
    SendDeviceMessage("EConfigReceived", invalidMessage);
  EXPECT_FALSE(_config->IsInitialized());
  const std::string messageWithoutConfig = "{}";
  SendDeviceMessage("EConfigReceived", messageWithoutConfig);
  EXPECT_TRUE(_config->IsInitialized());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(testing::HasSubstr(R"("reason":"no_data")")));
}

TEST_F(ConfigTest, ReportsInvalidConfigurationsAndReturnsDefaults) {
  WaitUntilConfigForAnyVersionIsAccepted();
  EXPECT_FALSE(_config->IsInitialized()) << "no configuration has been received";
  const int defaultLives = 3;
  for (const char* invalidConfig : {R"({"lives":"x"})", "", "[1"}) {
    Receive(invalidConfig);
    EXPECT_EQ(_config->GetConfigValue("lives", defaultLives), defaultLives);
  }
  EXPECT_EQ(_updates, 3);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(testing::HasSubstr(
                      R"("module":"wrapper","source":"[config]","reason":"parse_error","object":"lives")"),
                  testing::HasSubstr(
                      R"("reason":"no_data","message":"empty config json from module","version":"2.0.0"})"),
                  testing::HasSubstr(R"("reason":"parse_error","object":"_configJson")")));
}

}  // namespace
}  // namespace platform
