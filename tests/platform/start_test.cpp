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

TEST_F(StartTest, BringsEverythingInAFewFrames) {
  BindServices();
  EXPECT_FALSE(_app->IsInitialized());
  EXPECT_EQ(WaitForGroups(), 3);
  EXPECT_EQ(_config->GetConfigValue("lives", 0), 3);
  EXPECT_THAT(_ab->ActualGroups(), testing::Contains("ab_diffprogress_new_stars1"));
}

TEST_F(StartTest, WaitsForConsentThenForWhateverIsLate) {
  _native.Script().Delays = {{"EConsent", -1}, {"EConfigReceived", 1}, {"EABTestUpdated", 0.5f}};
  BindServices();
  RunFrames(600);
  EXPECT_THAT(TakeCalls("Config."), IsEmpty());
  int accepted = 0;
  const auto listening =
      _app->ConsentAccepted.Subscribe([&](bool isAccepted) { accepted += isAccepted ? 1 : 10; });
  SendDeviceMessage("EConsent", R"({"consent":true})");
  EXPECT_TRUE(_app->IsInitialized());
  EXPECT_NEAR(WaitForGroups(), 90, 3);
  SendDeviceMessage("EConsent", R"({"consent":false})");
  EXPECT_EQ(accepted, 11);
}

TEST_F(StartTest, TellsTheNativeSideOnceWhenAllPlayersDataIsGone) {
  BindServices();
  std::vector<VardAppController::DataRemoved> removed;
  std::vector<base::Subscription> listeners;
  SendDeviceMessage("EDeleteUserData");
  EXPECT_EQ(TakeCalls("Consent.DeleteUserDataFinished").size(), 1u);  // no service has data to delete
  for (int i = 0; i < 3; ++i)
    listeners.push_back(_app->RemoveUserData.Subscribe(
        [&](const VardAppController::DataRemoved& done) { removed.push_back(done); }));
  SendDeviceMessage("EDeleteUserData");
  ASSERT_EQ(removed.size(), 3u);
  removed[0]();
  removed[1]();
  EXPECT_THAT(TakeCalls("Consent.DeleteUserDataFinished"), IsEmpty());
  removed[2]();
  EXPECT_EQ(TakeCalls("Consent.DeleteUserDataFinished").size(), 1u);
}

TEST_F(StartTest, KeepsTheFirstInstallDate) {
  BindServices();
  const base::DateTime native = _app->InstallDate();
  EXPECT_LT(std::abs((native - _engine.GetRuntime().clock->UtcNow()).TotalSeconds()), 60);
  core::MemoryPreferences preferences;
  const core::KeyValueDataProvider store(preferences);
  auto& profile = Bind(std::make_unique<core::UserProfileManager>(_folder / "user_profile.dat", store));
  EXPECT_EQ(profile.InstallDate(), base::DateTime());
  EXPECT_EQ(_app->InstallDate(), native);
  profile.SetInstallDate(base::DateTime(2020, 2, 3));
  EXPECT_EQ(_app->InstallDate(), base::DateTime(2020, 2, 3));
}

TEST_F(StartTest, SendsTheStartScreenForEachSession) {
  BindServices();
  const SudokuAppControllerStatistics statistics(*_app);
  for (const char* state : {"started", "merged", "may_stop", "stopped", "Started", "started"})
    SendDeviceMessage("ELSessionStateChanged",
                      core::Json(core::Json::Object{{"state", state}, {"id", 1}}).ToText());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(R"(g_start_screen {"platform_version":"cpp"})",
                                              R"(g_start_screen {"platform_version":"cpp"})"));
}

class ConfigTest : public test::PlatformTest {
 protected:
  ConfigTest() {
    _native.Script().Delays["EConfigReceived"] = -1;
    Bind<VardAppController>(std::make_unique<VardAppController>());
    _config = &Bind<core::IConfigController>(std::make_unique<VardConfig>());
    _updated = _config->ConfigUpdated.Subscribe([this] { ++_updates; });
    RunFrames(1);
    test::TakeEvents();
  }
  void Receive(std::string config) {
    SendDeviceMessage("EConfigReceived",
                      core::Json(core::Json::Object{{"config", std::move(config)}}).ToText());
  }

  VardConfig* _config = nullptr;
  int _updates = 0;
  base::Subscription _updated;
};

TEST_F(ConfigTest, HoldsBackWhatWasMadeForAnotherVersion) {
  Receive(R"({"lives":1,"config_app_version":"0.9"})");
  EXPECT_THROW(_config->GetConfigValue("lives", 3), VardInitializationException);
  RunFrames(170);
  EXPECT_FALSE(_config->IsConfigLoaded());
  RunFrames(20);  // three seconds have passed since the start
  EXPECT_TRUE(_config->IsInitialized() && _config->IsConfigLoaded());
  EXPECT_EQ(_updates, 1);
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 1);
}

TEST_F(ConfigTest, TakesOneForThisVersionAtOnce) {
  Receive(R"({"lives":1,"config_app_version":"0.9"})");
  const std::string text = R"({"Lives": 9, "lives":  "5", "config_app_version":"6.0.0"})";
  Receive(text);
  EXPECT_EQ(_updates, 1);
  // The name must match exactly, including upper and lower case. Text is converted to a number.
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 5);
  EXPECT_EQ(_config->GetParamDictionaryJson(), text);
  RunFrames(200);
  EXPECT_EQ(_updates, 1);
  Receive(R"({"lives":4})");
  EXPECT_EQ(_updates, 2);
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 4);
}

TEST_F(ConfigTest, LetsTheGameStartOnAMessageWithoutAny) {
  RunFrames(200);
  for (const char* unreadable : {"", "[]", R"({"config":{}})"})
    SendDeviceMessage("EConfigReceived", unreadable);
  EXPECT_FALSE(_config->IsInitialized());
  SendDeviceMessage("EConfigReceived", "{}");
  EXPECT_TRUE(_config->IsInitialized());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(testing::HasSubstr(R"("reason":"no_data")")));
}

TEST_F(ConfigTest, ReportsWhatItCannotReadAndGivesDefaults) {
  RunFrames(200);
  EXPECT_FALSE(_config->IsInitialized());
  Receive(R"({"lives":"x"})");
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 3);
  Receive("");
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 3);
  Receive("[1");
  EXPECT_EQ(_config->GetConfigValue("lives", 3), 3);
  EXPECT_EQ(_updates, 3);
  const std::vector<std::string> events = test::TakeEvents();
  ASSERT_EQ(events.size(), 3u);
  EXPECT_THAT(events[0],
              testing::HasSubstr(
                  R"("module":"wrapper","source":"[config]","reason":"parse_error","object":"lives")"));
  EXPECT_THAT(events[1],
              testing::HasSubstr(
                  R"("reason":"no_data","message":"empty config json from module","version":"2.0.0"})"));
  EXPECT_THAT(events[2], testing::HasSubstr(R"("reason":"parse_error","object":"_configJson")"));
}

}  // namespace
}  // namespace platform
