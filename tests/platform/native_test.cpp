/*
 * Checks the border between the game and the native side of the device. Calls go through
 * AndroidInvoker to a native layer, and the answers that come later arrive as messages, which
 * VardDispatcher hands to its listeners while frames run. On top of this, the tests cover the
 * rules for sessions, the file with the device's ids and the script that sets the device's
 * behavior. Two kinds of device are used: the simulated one, and a fake one whose results a test
 * chooses freely.
 */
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
enum ResultType { Nothing, Bool, Int, Int64, Float, Text };

TEST_F(NativeTest, EveryMethodReturnsTheRightType) {
  const NativeMessageHandler handler = [](const std::string&, const std::string&) {};
  struct Case {
    const char* module;
    const char* method;
    std::vector<NativeValue> arguments;
    ResultType resultType;
  };
  const std::string text = "a text";
  // A default-constructed value holds the first type, the one that Nothing stands for.
  // ShowUserTickets thus gets one argument without a value, which differs from getting no
  // argument.
  const NativeValue none;
  // Call throws an error for an unknown method or a wrong argument, so each row also checks the
  // name and the arguments, not just the result. GetBannerHeight has two rows because its argument
  // is optional.
  for (const auto& [module, method, arguments, resultType] : std::vector<Case>{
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
    EXPECT_EQ(_native.Call(module, method, arguments).index(), resultType) << module << "." << method;
  RunFrames(1);  // messages caused by these calls must not fail either
}

TEST_F(NativeTest, ErrorsNameTheUnknownMethodOrTheWrongArgument) {
  // Returns the text of the error, so that the expectations below can search it. If nothing is
  // thrown, the returned text contains none of the expected parts and the expectation fails.
  const auto getErrorOf = [this](const char* module, const char* method,
                                 std::vector<NativeValue> arguments = {}) -> std::string {
    try {
      _native.Call(module, method, arguments);
      return "no error";
    } catch (const NativeError& error) {
      return error.what();
    }
  };
  EXPECT_THAT(getErrorOf("Billing", "Buy"), HasSubstr("Billing"));
  EXPECT_THAT(getErrorOf("Ads", "ShowRewardd"), HasSubstr("Ads.ShowRewardd"));
  // Arguments are counted from 1. A missing argument and one of the wrong type are reported with
  // the same position.
  EXPECT_THAT(getErrorOf("Ads", "ShowRewarded"), HasSubstr("Ads.ShowRewarded: argument 1"));
  EXPECT_THAT(getErrorOf("Ads", "ShowRewarded", {7}), HasSubstr("Ads.ShowRewarded: argument 1"));
  EXPECT_THAT(getErrorOf("Ads", "HideBanner", {7}), HasSubstr("Ads.HideBanner: too many"));
}

TEST_F(NativeTest, MessagesArriveInOrderAndAfterTheirDelay) {
  std::vector<std::string> messages;
  // The subscription must be kept in a variable, because the listener is registered only as long
  // as it exists.
  const auto subscription = VardDispatcher::RegisterListener(
      [&](const std::string& message, const std::string&) { messages.push_back(message); });
  // A negative delay holds a message back for good: EABTestUpdated is missing from the messages
  // even after the last frames.
  constexpr float Never = -1;
  _native.Script().Delays["EASdkInitialized"] = 0.5f;
  _native.Script().Delays["EABTestUpdated"] = Never;
  // AdsInit is called first, but its message comes last because of the delay. Messages without a
  // delay keep the order of their calls.
  AndroidInvoker::CallStatic(AndroidModule::Ads, "AdsInit", "{}");
  AndroidInvoker::CallStatic(AndroidModule::Ab, "AbTestInit");
  AndroidInvoker::CallStatic(AndroidModule::Consent, "ConsentInit");
  AndroidInvoker::CallStatic(AndroidModule::Zendesk, "CheckTickets");
  // A call never runs the listeners itself. Its messages wait until the next frame.
  EXPECT_THAT(messages, ElementsAre());
  RunFrames(1);
  EXPECT_THAT(messages, ElementsAre("EConsent", "ETicketsCountUpdated"));
  // After 28 frames in total, the delay of half a second must not be over yet; after 88 frames it
  // must be. The test depends on the length of a simulated frame only within these wide limits.
  RunFrames(27);
  EXPECT_EQ(messages.size(), 2u);
  RunFrames(60);
  EXPECT_THAT(messages, ElementsAre("EConsent", "ETicketsCountUpdated", "EASdkInitialized"));
}

TEST_F(NativeTest, TheResponseToACallFromAListenerArrivesInTheNextFrame) {
  std::vector<std::string> messages;
  const auto subscription =
      VardDispatcher::RegisterListener([&](const std::string& message, const std::string&) {
        messages.push_back(message);
        // This call is made while the messages of the frame are being delivered. Its response must
        // wait for the next frame instead of joining the current delivery.
        if (message == "EConsent") AndroidInvoker::CallStatic(AndroidModule::Config, "ConfigInit");
      });
  AndroidInvoker::CallStatic(AndroidModule::Consent, "ConsentInit");
  RunFrames(1);
  EXPECT_THAT(messages, ElementsAre("EConsent"));
  RunFrames(1);
  EXPECT_THAT(messages, ElementsAre("EConsent", "EConfigReceived"));
}

TEST_F(NativeTest, AListenerThatIsAddedByAnotherOneReceivesTheSameMessage) {
  std::vector<std::string> calls;
  // Declared outside the listener so that the new subscription outlives the call that creates it.
  base::Subscription added;
  const auto first = VardDispatcher::RegisterListener([&](const std::string&, const std::string& data) {
    calls.push_back("first " + data);
    // Without this check, the second message would register the listener again.
    if (added) return;
    // The list of listeners grows here while a message is being delivered. The new listener comes
    // after the current one and still receives this message, so "added 1" directly follows "first
    // 1".
    added = VardDispatcher::RegisterListener(
        [&](const std::string&, const std::string& sameData) { calls.push_back("added " + sameData); });
  });
  // Unlike the messages caused by native calls, these reach the listeners at once, without a
  // frame.
  SendDeviceMessage("EAny", "1");
  SendDeviceMessage("EAny", "2");
  EXPECT_THAT(calls, ElementsAre("first 1", "added 1", "first 2", "added 2"));
}

TEST_F(NativeTest, AListenerThatIsRemovedByAnotherOneReceivesNoMessage) {
  int callsOfRemovedListener = 0;
  // Must be declared before the first listener, which refers to it, but is filled only afterwards.
  // The listener to be removed is therefore second in the order, and is disposed of just before
  // its turn.
  base::Subscription removed;
  const auto first =
      VardDispatcher::RegisterListener([&](const std::string&, const std::string&) { removed.Dispose(); });
  removed = VardDispatcher::RegisterListener(
      [&](const std::string&, const std::string&) { ++callsOfRemovedListener; });
  SendDeviceMessage("EAny");
  EXPECT_EQ(callsOfRemovedListener, 0);
}

TEST_F(NativeTest, AllListenersShareOneMessageHandler) {
  const auto ignoreMessage = [](const std::string&, const std::string&) {};
  const auto first = VardDispatcher::RegisterListener(ignoreMessage);
  const auto second = VardDispatcher::RegisterListener(ignoreMessage);
  // The device is given one handler, however many listeners there are. A handler for each listener
  // would show up here as a second call.
  EXPECT_THAT(TakeCalls("WrapperAndroid."),
              ElementsAre("WrapperAndroid.SetEngineMessageHandler({\"logs\":False}, handler)"));
}

// Records the states of the app and of its session in one common list, so that tests can check the
// order of both kinds relative to each other. Each test starts with a running first session and an
// empty list.
class SessionTest : public test::PlatformTest {
 protected:
  // The members below are already initialized when this body runs, so the subscriptions record
  // from the first frame on. Two frames alone start no session; the request for the notification
  // permission does, one frame later.
  SessionTest() {
    RunFrames(2);
    EXPECT_THAT(_states, ElementsAre()) << "the first session begins with the last step of the start";
    _utils.RequestPermissionForNotifications();
    RunFrames(1);
    EXPECT_THAT(TakeStates(), ElementsAre("started"));
  }
  // Leaves an empty list behind, so each expectation covers only the states since the previous
  // one.
  std::vector<std::string> TakeStates() { return std::exchange(_states, {}); }

  base::SimulatedClock& _clock = static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock);
  // Bind takes over the ownership; the fixture keeps only references.
  VardAppController& _app = Bind(std::make_unique<VardAppController>());
  VardUtils& _utils = Bind(std::make_unique<VardUtils>());
  // Must stay above the subscriptions, which write to it. Members are destroyed in reverse order,
  // so the subscriptions end before the list does.
  std::vector<std::string> _states;
  const base::Subscription _appSubscription = _app.AppStateChanged.Subscribe(
      [this](VardAppState state) { _states.push_back(std::string(base::NameOf(state))); });
  const base::Subscription _sessionSubscription = _app.SessionStateChanged.Subscribe(
      [this](VardSessionState state) { _states.push_back(std::string(base::NameOf(state))); });
};

TEST_F(SessionTest, ContinuesAfterAShortAbsenceButNotAfterALongOne) {
  // The limit lies between the two absences of 30 and 90 seconds. Whether the session goes on is
  // decided only on return: "merged" or "stopped" follows "foreground", while "may_stop" comes on
  // leaving in both cases.
  StayInBackground(30);
  EXPECT_THAT(TakeStates(), ElementsAre("background", "may_stop", "foreground", "merged"));
  EXPECT_EQ(_app.SessionNumber(), 1);
  StayInBackground(90);
  EXPECT_THAT(TakeStates(), ElementsAre("background", "may_stop", "foreground", "stopped", "started"));
  EXPECT_EQ(_app.SessionNumber(), 2);
}

// On a desktop, the game window may stay open for hours: behind other windows, without input, or while the
// computer sleeps. When the player returns after more than an hour, a new session begins.
TEST_F(SessionTest, ANewSessionBeginsIfTheWindowWasCoveredForOverAnHour) {
  // Losing the focus isn't the same as going to the background: no "background" or "foreground" is
  // recorded here. The two calls lie just below and just above the limit of 3600 seconds.
  const auto coverWindow = [&](double seconds) {
    _engine.SetFocus(false);
    _clock.Advance(seconds);
    _engine.SetFocus(true);
    RunFrames(1);
  };
  coverWindow(3500);
  EXPECT_THAT(TakeStates(), ElementsAre());
  coverWindow(3700);
  EXPECT_THAT(TakeStates(), ElementsAre("stopped", "started"));
}

TEST_F(SessionTest, ANewSessionBeginsWithTheFirstInputAfterOverAnHour) {
  // The first frame shows that the time alone doesn't start a session, however long it was. Only
  // the key does, within the next two frames.
  const auto pressKeyAfterFrameWithoutInput = [&] {
    RunFrames(1);
    EXPECT_THAT(_states, ElementsAre()) << "there is no input yet";
    _engine.GetInput().PressKey(engine::Key::Other);
    RunFrames(2);
  };
  const double overAnHour = 3700;
  _clock.Advance(overAnHour);  // the game stays open without input
  pressKeyAfterFrameWithoutInput();
  EXPECT_THAT(TakeStates(), ElementsAre("stopped", "started"));
  // Time that passes during sleep must count just like time in which the game stays open. Each of
  // the two pauses begins a session, so the number rises from 1 to 3.
  _clock.Sleep(overAnHour);  // the computer sleeps
  pressKeyAfterFrameWithoutInput();
  EXPECT_THAT(TakeStates(), ElementsAre("stopped", "started"));
  EXPECT_EQ(_app.SessionNumber(), 3);
}

// Each SimulatedStorage that is opened with this file stands for another start of the game. The
// file doesn't exist at first, so the first object creates the ids.
class SimulatedStorageTest : public test::GameTest {
 protected:
  const base::Path _file = _folder / "native" / "memory.json";
};

TEST_F(SimulatedStorageTest, KeepsTheIdsAndTheNumberOfSessions) {
  const SimulatedStorage first(_file);
  EXPECT_EQ(first.Get().InstallationId.size(), 32u);
  EXPECT_NE(first.Get().InstallationId, first.Get().AdvertisingId);
  SimulatedStorage second(_file);
  EXPECT_EQ(second.Get().InstallationId, first.Get().InstallationId);
  // The new number must be in the file as soon as this returns, because the next line reads it
  // with another object while this one still exists.
  const int sessions = second.StartNewSession();
  EXPECT_EQ(SimulatedStorage(_file).Get().Sessions, sessions);
}

TEST_F(SimulatedStorageTest, ReplacesOnlyAnIdWithInvalidCharacters) {
  SimulatedStorageData storedData = SimulatedStorage(_file).Get();
  // Damages one character and leaves the rest of the data valid.
  storedData.Euid[5] = '<';
  base::WriteFileSafely(_file, core::ToJson(storedData));
  const SimulatedStorage repaired(_file);
  EXPECT_THAT(repaired.Get().Euid, testing::Not(HasSubstr("<")));
  // With the new id copied over, the stored data must equal the file in every other field. Opening
  // the file once more also shows that the new id was saved: otherwise yet another one would be
  // created.
  storedData.Euid = repaired.Get().Euid;
  EXPECT_EQ(core::ToJson(SimulatedStorage(_file).Get()), core::ToJson(storedData));
}

TEST_F(SimulatedStorageTest, CreatesNewIdsIfTheFileIsDamaged) {
  const std::string oldId = SimulatedStorage(_file).Get().InstallationId;
  _log.Expect("unreadable file");
  // The text ends after the colon, so it isn't valid JSON and no id can be taken from it.
  base::WriteFileSafely(_file, "{\"euid\":");
  EXPECT_NE(SimulatedStorage(_file).Get().InstallationId, oldId);
}

// A fake device that can return values which the simulated device never returns. If a method isn't in
// `_results`, calling it throws an exception.
class UnusualResultsTest : public test::GameTest, public INativeLayer {
 protected:
  // Binds the fixture itself as the native layer, so calls of the game end up in the method below.
  UnusualResultsTest() { _project.Services().BindExisting<INativeLayer>(*this); }
  // Looks only at the name of the method. Module and arguments are ignored, so methods of the same
  // name in two modules would share one result.
  NativeValue Call(std::string_view, std::string_view method, std::span<const NativeValue>) override {
    return _results.at(std::string(method));
  }

  std::map<std::string, NativeValue> _results;
  core::ProjectContext _project;
};

TEST_F(UnusualResultsTest, FindsTheVersionNumberInAText) {
  // Shows which part of a text counts as the version: text before and after the number is cut off,
  // the third number may be missing, and a text without a version is returned unchanged.
  const auto findVersion = [&](std::string text) {
    _results["GetModuleVersion"] = std::move(text);
    return AndroidInvoker::GetModuleVersion(AndroidModule::Ads);
  };
  EXPECT_EQ(findVersion("1.2.3-beta"), "1.2.3");
  EXPECT_EQ(findVersion("release-7.4"), "7.4");
  EXPECT_EQ(findVersion("unknown"), "unknown");
  // The match can't begin at the 1, because "12" is followed by a digit and not by a dot. It
  // begins at "23", and the last number stops after "678".
  EXPECT_EQ(findVersion("123.45.6789"), "23.45.678") << "the three numbers have at most 2, 2 and 3 digits";
}

TEST_F(UnusualResultsTest, UnknownRegionsBecomeTheDefaultRegion) {
  const VardAppController app;
  for (const auto& [regionNumber, region] : {std::pair{1, VardRegion::EU},
                                             {2, VardRegion::US_CA},
                                             {7, VardRegion::Other},
                                             {-1, VardRegion::Other}}) {
    // The same controller is used for all cases, so it must ask the device again each time and not
    // remember the first region.
    _results["GetApplies"] = regionNumber;
    EXPECT_EQ(app.GetRegion(), region);
  }
}

TEST_F(UnusualResultsTest, AnUnknownInstallDateIsReplacedByTheAgeOfTheFolder) {
  VardAppController app;
  // The device gives the date as milliseconds since 1970. This is 24 * 60 * 60 * 1000, exactly one
  // day.
  _results["GetInstallDate"] = std::int64_t{86'400'000};
  EXPECT_EQ(app.InstallDate(), base::DateTime(1970, 1, 2));

  constexpr std::int64_t UnknownDate = -1;
  _results["GetInstallDate"] = UnknownDate;
  // The folder is created now, so the install date must be close to the present. The comparison
  // needs the real clock, since the system sets the time of a folder, and it allows a minute for
  // slow runs.
  std::filesystem::create_directories(_folder / "files");
  const base::TimeSpan age = base::MakeSystemClock()->UtcNow() - app.InstallDate().ToUniversalTime();
  EXPECT_LT(std::abs(age.TotalSeconds()), 60);
}

TEST_F(UnusualResultsTest, OpensTheStoreIfTheDeviceCannotCheckForAnotherGame) {
  // Replaces the whole map, so calling a method that isn't listed throws. The controller must not
  // pass this on: the check returns false, and opening the other game falls back to the address of
  // the store.
  _results = {
      {"GetModuleVersion", std::string("1.0")}, {"SetEngineMessageHandler", {}}, {"MiniGamesInit", {}}};
  ExternalUtilsController utils;
  EXPECT_FALSE(utils.IsApplicationInstalled("com.example.game"));
  utils.OpenApp("com.example.game", "https://store.example/game");
  EXPECT_THAT(_engine.GetDevice().OpenedAddresses(), ElementsAre("https://store.example/game"));
}

// Contains a comment, which JSON doesn't allow but the reader must accept.
constexpr std::string_view ShippedScript = R"({
    // what players have
    "values": {"lives": 3, "start_message": 0},
    "ads": {"rewarded": true, "rewardedSeconds": 3}
  })";

TEST(DeviceScript, ChangesSingleValuesOfTheShippedScript) {
  // The second script is merged into the shipped one field by field. A value replaces the old one
  // (lives changes from 3 to 5), null removes an entry, and a new entry is added. Fields that
  // aren't mentioned stay, such as rewardedSeconds inside the changed "ads".
  const auto script = ReadDeviceScript(ShippedScript, R"({
    "values": {"lives": 5, "start_message": null, "info": {"country": "de"}},
    "ads": {"rewarded": false}
  })");
  ASSERT_TRUE(script);
  EXPECT_EQ(script->Values.ToText(), R"({"lives":5,"info":{"country":"de"}})");
  EXPECT_FALSE(script->Ads.Rewarded);
  EXPECT_EQ(script->Ads.RewardedSeconds, 3);
}

TEST(DeviceScript, ErrorsNameTheInvalidLineOrField) {
  struct Case {
    const char* script;
    const char* partOfError;
  };
  for (const auto& [script, partOfError] :
       {Case{"{\n\"values\": {\n}", "line 4"}, Case{R"({"valeus": {}})", "valeus"},
        Case{R"({"ads": {"reward": true}})", "reward"}, Case{R"({"region": "west"})", "wrong type"}}) {
    // Created anew for each case, so the text of an earlier error can't satisfy a later
    // expectation.
    std::string error;
    EXPECT_FALSE(ReadDeviceScript(ShippedScript, script, &error)) << script;
    EXPECT_THAT(error, HasSubstr(partOfError));
  }
}

}  // namespace
}  // namespace platform
