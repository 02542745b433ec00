#include "core/json/json.h"
#include "engine/input/input.h"
#include "platform/native/android_invoker.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

using NativeTest = test::PlatformTest;

// The types that native methods can return. Each number is the index of the type in `NativeValue`.
enum AnswerKind { Nothing, Bool, Int, Int64, Float, Text };

TEST_F(NativeTest, AnswersEveryCallWithTheRightType) {
  const NativeMessageHandler handler = [](const std::string&, const std::string&) {};
  struct Case {
    const char* module;
    const char* method;
    std::vector<NativeValue> arguments;
    AnswerKind answer;
  };
  const std::string text = "a text";
  const NativeValue none;
  for (const auto& [module, method, arguments, answer] : std::vector<Case>{
           {"WrapperAndroid", "SetEngineMessageHandler", {R"({"logs":False})", handler}, Nothing},
           {"EnginePlugin", "GetModuleVersion", {}, Text},
           {"EnginePlugin", "ShowStatusBar", {}, Nothing},
           {"EnginePlugin", "HideStatusBar", {}, Nothing},
           {"EnginePlugin", "isStreamMute", {3}, Bool},
           {"EnginePlugin", "getStreamVolume", {3}, Int},
           {"Lifecycle", "LifecycleInit", {}, Nothing},
           {"Lifecycle", "GetCurrentSessionId", {}, Int},
           {"Consent", "ConsentInit", {}, Nothing},
           {"Consent", "SubscribeOnConsentChanges", {}, Nothing},
           {"Consent", "SubscribeOnDeleteUserData", {}, Nothing},
           {"Consent", "HasConsent", {}, Bool},
           {"Consent", "GetApplies", {}, Int},
           {"Consent", "ShowPrivacySettings", {}, Nothing},
           {"Consent", "ShowPrivacyPreferences", {}, Nothing},
           {"Consent", "ShowPrivacyPolicy", {}, Nothing},
           {"Consent", "ShowTerms", {}, Nothing},
           {"Consent", "DeleteUserDataFinished", {}, Nothing},
           {"Consent", "SendEventWithConsentParams", {text}, Nothing},
           {"Id", "GetEuid", {}, Text},
           {"Id", "GetVardAppId", {}, Text},
           {"Id", "GetInstallationId", {}, Text},
           {"Id", "GetAdvertisingId", {}, Text},
           {"Id", "SetEuid", {text}, Nothing},
           {"Config", "ConfigInit", {}, Nothing},
           {"Ab", "AbTestInit", {}, Nothing},
           {"Analytics", "AnalyticsSendEvent", {text, "{}"}, Nothing},
           {"Analytics", "AnalyticsSetProperty", {text, text}, Nothing},
           {"Analytics", "AnalyticsRemoveProperty", {text}, Nothing},
           {"Crashlytics", "LogToFirebase", {text}, Nothing},
           {"Crashlytics", "SetFirebaseCustomValue", {text, text}, Nothing},
           {"Crashlytics", "LogEngineException", {text, "[]"}, Nothing},
           {"Ads", "AdsInit", {R"({"logs":False})"}, Nothing},
           {"Ads", "EnableBanner", {}, Nothing},
           {"Ads", "DisableInterstitial", {}, Nothing},
           {"Ads", "EnableRewarded", {}, Nothing},
           {"Ads", "IsInterstitialReady", {text}, Bool},
           {"Ads", "ShowInterstitial", {text}, Bool},
           {"Ads", "IsRewardedCached", {text}, Bool},
           {"Ads", "ShowRewarded", {text}, Bool},
           {"Ads", "ShowBanner", {text, "BOTTOM", 0}, Nothing},
           {"Ads", "HideBanner", {}, Nothing},
           {"Ads", "GetBannerHeight", {}, Int},
           {"Ads", "GetBannerHeight", {150}, Int},
           {"Ads", "SetLevelAttempt", {1}, Nothing},
           {"Ads", "TrackUserAction", {}, Nothing},
           {"Ads", "SetAppScreen", {text}, Nothing},
           {"Ads", "ShowMaxMediationDebugger", {}, Nothing},
           {"Ads", "GetLastAnrTimeInterval", {}, Int64},
           {"Ads", "GetLastCrashTimeInterval", {}, Int64},
           {"CrossPromo", "CrossPromoInit", {}, Nothing},
           {"CrossPromo", "CrossPromoShow", {}, Bool},
           {"Rate", "RateInit", {}, Nothing},
           {"Rate", "RateDialogShow", {R"({"show_delay_ms":0})"}, Bool},
           {"RateUs", "ShowRateUsDialog", {}, Nothing},
           {"RateUs", "OpenAppInPlayStore", {text}, Nothing},
           {"VardUtils", "GetInstallDate", {}, Int64},
           {"VardUtils", "SetStatusBarStyle", {true}, Nothing},
           {"VardUtils", "GetIsDarkMode", {}, Bool},
           {"VardUtils", "GetDeviceScale", {}, Float},
           {"VardUtils", "GetPreferredLanguages", {}, Text},
           {"VardUtils", "RequestNotificationPermission", {}, Nothing},
           {"VardUtils", "GetLaunchParameters", {}, Text},
           {"VardUtils", "GetDeeplink", {}, Text},
           {"VardUtils", "ResetDeeplink", {}, Nothing},
           {"Stability", "GetAvailableDiskMemoryBytes", {}, Int64},
           {"Zendesk", "Initialize", {}, Nothing},
           {"Zendesk", "ShowUserTickets", {none}, Nothing},
           {"Zendesk", "ShowHelpCenter", {text}, Nothing},
           {"Zendesk", "CheckTickets", {}, Nothing},
           {"AppUpdatePlugin", "IsUpdateReadyToInstall", {}, Bool},
           {"AppUpdatePlugin", "InstallUpdate", {}, Bool},
           {"Core", "GetStatusBarHeight", {}, Int},
           {"Core", "PointsToPixels", {24}, Int},
           {"ExternalUtils", "IsAppInstalled", {"{\"scheme\":x}"}, Bool},
           {"ExternalUtils", "OpenApp", {"{\"scheme\":x}"}, Bool},
           {"MiniGames", "MiniGamesInit", {}, Nothing},
           {"MiniGames", "MiniGameShow", {text, text, text, text}, Nothing},
           {"Notifications", "RegisterChannel", {text, text, text}, Nothing},
           {"Notifications", "Schedule", {1, text, text, text, text, text}, Nothing},
           {"Notifications", "Cancel", {1}, Nothing},
           {"Notifications", "CancelDisplayed", {}, Nothing},
           {"Notifications", "CancelAll", {}, Nothing},
           {"Notifications", "GetOpenedBy", {}, Int},
           {"System", "GetMemoryParams", {}, Text},
           {"System", "moveTaskToBack", {true}, Nothing},
           {"System", "accelerometer_rotation", {}, Int},
           {"System", "DEBUG", {}, Bool},
       })
    EXPECT_EQ(_native.Call(module, method, arguments).index(), answer) << module << "." << method;
  RunFrames(1);  // messages caused by these calls must not fail either
}

TEST_F(NativeTest, NamesWhatItDoesNotKnow) {
  const auto reason = [this](const char* module, const char* method, std::vector<NativeValue> arguments) {
    try {
      _native.Call(module, method, arguments);
    } catch (const NativeError& error) {
      return std::string(error.what());
    }
    return std::string("answered");
  };
  EXPECT_THAT(reason("Billing", "Buy", {}), HasSubstr("Billing"));
  EXPECT_THAT(reason("Ads", "ShowRewardd", {}), HasSubstr("Ads.ShowRewardd"));
  EXPECT_THAT(reason("Ads", "ShowRewarded", {}), HasSubstr("Ads.ShowRewarded: argument 1"));
  EXPECT_THAT(reason("Ads", "ShowRewarded", {7}), HasSubstr("Ads.ShowRewarded: argument 1"));
  EXPECT_THAT(reason("Ads", "HideBanner", {7}), HasSubstr("Ads.HideBanner: too many"));
}

TEST_F(NativeTest, SpeaksInOrderAndNeverInsideACall) {
  std::vector<std::string> heard;
  const auto listening =
      VardDispatcher::RegisterListener([&](const std::string& message, const std::string&) {
        heard.push_back(message);
        // The response to a call from a listener arrives in the next frame.
        if (message == "EConsent") AndroidInvoker::CallStatic(AndroidModule::Config, "ConfigInit");
      });
  _native.Script().Delays["EASdkInitialized"] = 0.5f;
  _native.Script().Delays["EABTestUpdated"] = -1;
  AndroidInvoker::CallStatic(AndroidModule::Ads, "AdsInit", "{}");
  AndroidInvoker::CallStatic(AndroidModule::Ab, "AbTestInit");
  AndroidInvoker::CallStatic(AndroidModule::Consent, "ConsentInit");
  AndroidInvoker::CallStatic(AndroidModule::Zendesk, "CheckTickets");
  EXPECT_THAT(heard, ElementsAre());
  RunFrames(1);
  EXPECT_THAT(heard, ElementsAre("EConsent", "ETicketsCountUpdated"));
  RunFrames(1);
  EXPECT_THAT(heard, ElementsAre("EConsent", "ETicketsCountUpdated", "EConfigReceived"));
  RunFrames(26);
  EXPECT_EQ(heard.size(), 3u);
  RunFrames(60);
  EXPECT_EQ(heard.size(), 4u);
  EXPECT_EQ(heard.back(), "EASdkInitialized");
}

TEST_F(NativeTest, HandsAMessageToListenersThatItAdds) {
  std::vector<std::string> heard;
  base::Subscription second, third;
  const auto first = VardDispatcher::RegisterListener([&](const std::string&, const std::string& data) {
    heard.push_back("first " + data);
    second.Dispose();
    if (!third)
      third = VardDispatcher::RegisterListener(
          [&](const std::string&, const std::string& also) { heard.push_back("third " + also); });
  });
  second = VardDispatcher::RegisterListener(
      [&](const std::string&, const std::string& data) { heard.push_back("second " + data); });
  SendDeviceMessage("EAny", "1");
  SendDeviceMessage("EAny", "2");
  EXPECT_THAT(heard, ElementsAre("first 1", "third 1", "first 2", "third 2"));
  EXPECT_THAT(TakeCalls("WrapperAndroid."),
              ElementsAre("WrapperAndroid.SetEngineMessageHandler({\"logs\":False}, handler)"));
}

TEST_F(NativeTest, CountsSessionsByTheBreaksBetweenThem) {
  auto& app = Bind(std::make_unique<VardAppController>());
  auto& utils = Bind(std::make_unique<VardUtils>());
  std::vector<std::string> states;
  const auto application = app.AppStateChanged.Subscribe(
      [&](VardAppState state) { states.push_back(std::string(base::NameOf(state))); });
  const auto session = app.SessionStateChanged.Subscribe(
      [&](VardSessionState state) { states.push_back(std::string(base::NameOf(state))); });
  RunFrames(2);
  // The first session begins with the next call, which is the last step when the game starts.
  EXPECT_THAT(states, ElementsAre());
  utils.RequestPermissionForNotifications();
  RunFrames(1);
  EXPECT_THAT(std::exchange(states, {}), ElementsAre("started"));
  StayInBackground(30);
  EXPECT_THAT(std::exchange(states, {}), ElementsAre("background", "may_stop", "foreground", "merged"));
  EXPECT_EQ(app.SessionNumber(), 1);
  StayInBackground(90);
  EXPECT_THAT(std::exchange(states, {}),
              ElementsAre("background", "may_stop", "foreground", "stopped", "started"));
  EXPECT_EQ(app.SessionNumber(), 2);

  // On a desktop, the game window may stay open for hours: behind other windows, without input, or while the
  // computer sleeps. When the player returns after more than an hour, a new session begins.
  auto& clock = static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock);
  const auto cover = [&](double seconds) {
    _engine.SetFocus(false);
    clock.Advance(seconds);
    _engine.SetFocus(true);
    RunFrames(1);
    return std::exchange(states, {});
  };
  const auto touch = [&] {
    RunFrames(1);
    EXPECT_THAT(states, ElementsAre()) << "nobody is there";
    _engine.GetInput().PressKey(engine::Key::Other);
    RunFrames(2);
    return std::exchange(states, {});
  };
  EXPECT_THAT(cover(3500), ElementsAre());
  EXPECT_THAT(cover(3700), ElementsAre("stopped", "started"));
  clock.Advance(3700);
  EXPECT_THAT(touch(), ElementsAre("stopped", "started"));
  clock.Sleep(3700);
  EXPECT_THAT(touch(), ElementsAre("stopped", "started"));
  EXPECT_EQ(app.SessionNumber(), 5);
}

TEST_F(NativeTest, RemembersThePlayerFromStartToStart) {
  const NativeStorage first(_folder / "native" / "memory.json");
  NativeStorage second(_folder / "native" / "memory.json");
  EXPECT_EQ(first.Get().InstallationId.size(), 32u);
  EXPECT_NE(first.Get().InstallationId, first.Get().AdvertisingId);
  EXPECT_EQ(first.Get().InstallationId, second.Get().InstallationId);
  const int sessions = second.StartNewSession();
  EXPECT_EQ(NativeStorage(_folder / "native" / "memory.json").Get().Sessions, sessions);

  NativeStorageData damaged = first.Get();
  damaged.Euid[5] = '<';
  base::WriteFileSafely(_folder / "native" / "memory.json", core::ToJson(damaged));
  const NativeStorage mended(_folder / "native" / "memory.json");
  EXPECT_THAT(mended.Get().Euid, testing::Not(testing::HasSubstr("<"))) << "no server would take it";
  damaged.Euid = mended.Get().Euid;
  EXPECT_EQ(core::ToJson(NativeStorage(_folder / "native" / "memory.json").Get()), core::ToJson(damaged));

  _log.Expect("unreadable file");
  base::WriteFileSafely(_folder / "native" / "memory.json", "{\"euid\":");
  EXPECT_NE(NativeStorage(_folder / "native" / "memory.json").Get().InstallationId,
            first.Get().InstallationId);
}

// A fake device that can return values which the simulated device never returns. If a method isn't in
// `_answers`, calling it throws an exception.
class OddAnswersTest : public test::GameTest, public INativeLayer {
 protected:
  OddAnswersTest() { _project.Services().BindExisting<INativeLayer>(*this); }
  NativeValue Call(std::string_view, std::string_view method, std::span<const NativeValue>) override {
    return _answers.at(std::string(method));
  }

  std::map<std::string, NativeValue> _answers;
  core::ProjectContext _project;
};

TEST_F(OddAnswersTest, GiveTheFirstVersionInAText) {
  for (const auto& [answer, version] : {std::pair{"1.2.3-beta", "1.2.3"},
                                        {"release-7.4", "7.4"},
                                        {"123.45.6789", "23.45.678"},
                                        {"unknown", "unknown"}}) {
    _answers["GetModuleVersion"] = std::string(answer);
    EXPECT_EQ(AndroidInvoker::GetModuleVersion(AndroidModule::Ads), version);
  }
}

TEST_F(OddAnswersTest, GiveAKnownRegionAndAnInstallDate) {
  VardAppController app;
  for (const auto& [answer, region] : {std::pair{1, VardRegion::EU},
                                       {2, VardRegion::US_CA},
                                       {7, VardRegion::Other},
                                       {-1, VardRegion::Other}}) {
    _answers["GetApplies"] = answer;
    EXPECT_EQ(app.GetRegion(), region);
  }
  _answers["GetInstallDate"] = std::int64_t{86'400'000};
  EXPECT_EQ(app.InstallDate(), base::DateTime(1970, 1, 2));
  // If the install date is unknown, the game uses the creation date of the folder `files`.
  std::filesystem::create_directories(_folder / "files");
  _answers["GetInstallDate"] = std::int64_t{-1};
  const base::TimeSpan age = base::MakeSystemClock()->UtcNow() - app.InstallDate().ToUniversalTime();
  EXPECT_LT(std::abs(age.TotalSeconds()), 60);
}

TEST_F(OddAnswersTest, LeadToTheStoreWhenAnotherApplicationCannotBeAsked) {
  _answers = {
      {"GetModuleVersion", std::string("1.0")}, {"SetEngineMessageHandler", {}}, {"MiniGamesInit", {}}};
  ExternalUtilsController utils;
  EXPECT_FALSE(utils.IsApplicationInstalled("com.example.game"));
  utils.OpenApp("com.example.game", "https://store.example/game");
  EXPECT_THAT(_engine.GetDevice().OpenedAddresses(), ElementsAre("https://store.example/game"));
}

TEST(NativeScript, IsLaidOverTheShippedOne) {
  constexpr std::string_view shipped = R"({
    // what players have
    "values": {"lives": 3, "start_message": 0},
    "ads": {"rewarded": true, "rewardedSeconds": 3}
  })";
  const auto script = ReadNativeScript(shipped, R"({
    "values": {"lives": 5, "start_message": null, "info": {"country": "de"}},
    "ads": {"rewarded": false}
  })");
  ASSERT_TRUE(script);
  EXPECT_EQ(script->Values.ToText(), R"({"lives":5,"info":{"country":"de"}})");
  EXPECT_FALSE(script->Ads.Rewarded);
  EXPECT_EQ(script->Ads.RewardedSeconds, 3);

  struct Case {
    const char* text;
    const char* reason;
  };
  for (const auto& [text, reason] :
       {Case{"{\n\"values\": {\n}", "line 4"}, Case{R"({"valeus": {}})", "valeus"},
        Case{R"({"ads": {"reward": true}})", "reward"}, Case{R"({"region": "west"})", "wrong type"}}) {
    std::string error;
    EXPECT_FALSE(ReadNativeScript(shipped, text, &error)) << text;
    EXPECT_THAT(error, HasSubstr(reason));
  }
}

}  // namespace
}  // namespace platform
