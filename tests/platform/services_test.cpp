/*
 * Checks the services between the game and the device, such as the status bar, dialogs, crash
 * reports, support and feature configuration. Tests create or bind a service, prepare the answers
 * of the simulated device in _native.Script() where needed, and compare the native calls it made.
 * TakeCalls removes the calls it returns, so calling it before the actual check discards those of
 * the set-up. Some answers arrive as device messages after RunFrames, others are sent by the test
 * itself.
 */
#include "core/settings/config_controller.h"
#include "core/settings/global_settings.h"
#include "engine/content/assets.h"
#include "engine/scene/layout.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/memory_params.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_config.h"
#include "platform/services/vard_crashlytics.h"
#include "platform/services/vard_static_utils.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "platform/views/vard_text_with_links.h"
#include "platform/views/zendesk_counter.h"
#include "serialization/serializer.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using ServicesTest = test::PlatformTest;

TEST_F(ServicesTest, ShowingTheStatusBarKeepsItsStyle) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  TakeCalls("");
  const std::string showBar = "EnginePlugin.ShowStatusBar()";
  const std::string useDarkStyle = "VardUtils.SetStatusBarStyle(false)";
  utils.ShowStatusBar();
  utils.SetStatusBar(StatusBarStyle::Dark);
  EXPECT_THAT(TakeCalls(""), ElementsAre(showBar, useDarkStyle));
  utils.SetStatusBar(StatusBarStyle::Default);
  EXPECT_THAT(TakeCalls(""), IsEmpty()) << "`Default` keeps the current style";
  // The dark style is sent again each time the bar is shown, so the service has to remember it.
  // `Default` above did not overwrite it.
  utils.ShowStatusBar();
  EXPECT_THAT(TakeCalls(""), ElementsAre(showBar, useDarkStyle));
}

TEST_F(ServicesTest, ReportWhatThePlayerDidInDialogsOfTheDevice) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  std::vector<std::string> results;
  const auto ratingSubscription = utils.RateDialogStateChanged.Subscribe(
      [&](RateDialogState state) { results.push_back(std::string(base::NameOf(state))); });
  const auto permissionSubscription = utils.RequestForNotificationsResult.Subscribe(
      [&](bool isAllowed) { results.push_back(isAllowed ? "allowed" : "forbidden"); });
  TakeCalls("");
  EXPECT_TRUE(utils.ShowRateDialog(1500));
  EXPECT_THAT(TakeCalls(""), ElementsAre(R"(Rate.RateDialogShow({"show_delay_ms":1500}))"));
  _native.Script().Notifications = false;
  utils.RequestPermissionForNotifications();
  RunFrames(1);
  // The result of another permission must be ignored; otherwise "allowed" would follow "forbidden"
  // in the results.
  const std::string otherPermission = R"({"permission":"android.permission.CAMERA","result":true})";
  SendDeviceMessage("EPermissionRequestResult", otherPermission);
  EXPECT_THAT(results, ElementsAre("shown", "closed", "forbidden"));
}

TEST_F(ServicesTest, ReadTheLanguagesOfTheDevice) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  _native.Script().Languages = {"en_US", "zh_CN_Hans"};
  const auto languages = utils.GetDevicePreferredLanguages();
  ASSERT_EQ(languages.size(), 2u);
  EXPECT_EQ(languages[0].ToString(), "en_US");
  EXPECT_EQ(languages[1].ToString(), "zh_CN_Hans");
  // The code consists of language, region and script of the first language. The separator before
  // the script stays even if there is none.
  EXPECT_EQ(GetLocalizationCode(utils), "en_US_") << "it has no script";
}

TEST_F(ServicesTest, KeepADeepLinkUntilItIsReset) {
  _native.Script().Link = "vardimontsudoku://croco";
  EXPECT_EQ(VardStaticUtils::GetDeeplink(), "vardimontsudoku://croco");
  VardStaticUtils::ResetDeeplink();
  EXPECT_EQ(VardStaticUtils::GetDeeplink(), "");
}

TEST_F(ServicesTest, ReadOtherPropertiesOfTheDevice) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  EXPECT_GT(utils.GetAvailableDiskMemoryBytes(), 0);
  EXPECT_FLOAT_EQ(VardStaticUtils::GetDeviceScale(), 2.5f);
}

TEST_F(ServicesTest, ReadTheMemoryOfTheDevice) {
  const auto memory = GetMemoryParams();
  ASSERT_TRUE(memory);
  EXPECT_GT(memory->available, 0);
  EXPECT_GT(memory->total, memory->available);
}

class ExceptionReportsTest : public test::PlatformTest {
 protected:
  // Without this call, only damaged saves would be reported.
  ExceptionReportsTest() { _services.GetInstance<VardCrashlytics>()->StartReportingAllExceptions(); }
  // Logs an exception that was thrown at `place` in the code, and returns the reports that are sent because
  // of it.
  std::vector<std::string> LogException(const std::string& place, const std::string& message) {
    // The message has to be announced to the log before it is logged. As TakeCalls removes what it
    // returns, each call of this method yields just the reports of its own exception.
    _log.Expect(message);
    base::Log(base::LogKind::Exception, place, message);
    return TakeCalls("Crashlytics.");
  }
};

TEST_F(ExceptionReportsTest, ContainTheMessageAndTheParsedPlace) {
  const std::string place = "Menu.OnStart () (at scenes/menu/start:0)";
  // The text before the colon becomes the type of the exception; a message without a colon gets
  // the type "Exception". The place is sent as it is and also as parsed JSON, where the file is
  // the last part of the path. A place that can't be parsed gives an empty list.
  EXPECT_THAT(LogException(place, "out_of_range: no such level"),
              ElementsAre("Crashlytics.LogEngineException(out_of_range : no such level. " + place +
                          R"(, [{"class":"Menu","method":"OnStart","file":"start","line":0}]))"));
  EXPECT_THAT(LogException("somewhere", "without a type"),
              ElementsAre("Crashlytics.LogEngineException(Exception : without a type. somewhere, [])"));
}

TEST_F(ExceptionReportsTest, AreSentAtMostTwiceForTheSamePlace) {
  const std::string place = "Menu.OnStart () (at scenes/menu/start:0)";
  // Repetitions are counted by place and not by message, which is why three different messages are
  // used. The second report is marked, and the third is not sent.
  EXPECT_THAT(LogException(place, "first: reason"), ElementsAre(testing::HasSubstr("(first : reason. ")));
  EXPECT_THAT(LogException(place, "second: reason"),
              ElementsAre(testing::HasSubstr("([spam] second : reason. ")));
  EXPECT_THAT(LogException(place, "third: reason"), IsEmpty());
}

TEST_F(ExceptionReportsTest, TreatPlacesAsTheSameIfTheyBeginWithTheSame100Characters) {
  // The two places differ only after the 100th character, so the second one counts as a
  // repetition.
  const std::string beginning(100, 'a');
  const auto isMarkedAsRepeated = testing::HasSubstr("[spam]");
  EXPECT_THAT(LogException(beginning + "first", "message"), ElementsAre(testing::Not(isMarkedAsRepeated)));
  EXPECT_THAT(LogException(beginning + "second", "message"), ElementsAre(isMarkedAsRepeated));
}

TEST_F(ServicesTest, ReportNoErrorsByDefault) {
  // The default arguments cover exceptions but not errors.
  _services.GetInstance<VardCrashlytics>()->StartReportingAllExceptions();
  _log.Expect("an error");
  base::LogError("Menu.Open ()", "an error");
  EXPECT_THAT(TakeCalls("Crashlytics."), IsEmpty());
}

TEST_F(ServicesTest, CanReportTheFirstAndTheFourthErrorFromAPlace) {
  // Reports the first message from a place and then the one with this number, here the fourth.
  // With the default arguments, exceptions are reported the second time.
  const int secondReportedMessage = 4;
  const bool reportsErrors = true;
  _services.GetInstance<VardCrashlytics>()->StartReportingAllExceptions(secondReportedMessage, reportsErrors);
  std::vector<std::size_t> reportCounts;
  for (int i = 0; i < 5; ++i) {
    _log.Expect("an error");
    base::LogError("Menu.Open ()", "an error");
    reportCounts.push_back(TakeCalls("Crashlytics.").size());
  }
  EXPECT_THAT(reportCounts, ElementsAre(1, 0, 0, 1, 0));
}

TEST_F(ServicesTest, ReportDamagedSavesEvenIfOtherExceptionsAreNotReportedYet) {
  _log.Expect("other exception");
  base::Log(base::LogKind::Exception, "Menu.Open ()", "other exception");
  EXPECT_THAT(TakeCalls("Crashlytics."), IsEmpty()) << "only damaged saves are reported by default";
  _log.Expect("ends too early");
  // An empty input is too short for a container. The failure is logged as an exception and
  // reported although StartReportingAllExceptions was not called.
  EXPECT_FALSE(serialization::TryDeserialize<core::GlobalSettingsSaveData>({}));
  EXPECT_THAT(TakeCalls("Crashlytics."), ElementsAre(testing::HasSubstr("The container ends too early")));
  _log.Expect("ends too early");
  // The message is the same as before. If the reports didn't distinguish the types of the records,
  // this one would be marked as repeated.
  EXPECT_FALSE(serialization::TryDeserialize<core::GlobalSettingsItemSaveData>({}));
  const auto isMarkedAsRepeated = testing::HasSubstr("[spam]");
  EXPECT_THAT(TakeCalls("Crashlytics."), ElementsAre(testing::Not(isMarkedAsRepeated)))
      << "the second exception is about a different record";
}

TEST_F(ServicesTest, ParseAStackTraceInTheFormatOfItsFirstLine) {
  // Returns the second argument of the last native call, which is the parsed stack trace as JSON.
  const auto parseStackTrace = [this](std::string_view stackTrace) {
    _services.GetInstance<VardCrashlytics>()->LogException("failure", stackTrace);
    return std::get<std::string>(_native.TakeCalls().back().arguments.at(1));
  };
  // The first line has a file and a line number, so lines without them, such as "App.Run ()", are
  // skipped. The class is everything before the last dot. If the file name is unknown, the name of
  // the class is used.
  EXPECT_EQ(parseStackTrace(
                "UI.Menu.Open () (at src/Menu:42)\nApp.Run ()\nApp.Main () (at a/<filename unknown>:3)"),
            R"([{"class":"UI.Menu","method":"Open","file":"Menu","line":42},)"
            R"({"class":"App","method":"Main","file":"App","line":3}])");
  EXPECT_EQ(parseStackTrace("App.Run ()\n\nMenu.Open () (at src/Menu:42)"),
            R"([{"class":"App","method":"Run","file":"App","line":0},)"
            R"({"class":"Menu","method":"Open","file":"Menu","line":0}])");
  // If the first line has neither format, nothing is parsed, even if a later line could be.
  EXPECT_EQ(parseStackTrace("somewhere\nApp.Run ()"), "[]");
}

TEST_F(ServicesTest, OpenTheHelpCenterOnceTheyAreInitialised) {
  // This object was never bound, so it has not been initialised. Binding the second one already
  // sends Initialize and CheckTickets.
  VardZendesk uninitialised;
  EXPECT_THROW(uninitialised.ShowHelpCenter(), core::ENotInitializedException);
  auto& support = Bind(std::make_unique<VardZendesk>());
  support.ShowHelpCenter();
  EXPECT_THAT(TakeCalls("Zendesk."),
              ElementsAre("Zendesk.Initialize()", "Zendesk.CheckTickets()", "Zendesk.ShowHelpCenter(none)"));
}

TEST_F(ServicesTest, SendCleanedParametersAndAbTestGroupsToTheSupport) {
  const int fieldForGroups = 77;
  auto& support = Bind(std::make_unique<VardZendesk>(fieldForGroups));
  // The names of the groups are joined with a comma and sent as the field with the number given to
  // the constructor, here 77.
  _native.Script().Groups = *core::Json::Parse(R"({"a":"a_one","b":"b_two"})");
  support.SetCustomParameter("12", "replaced");
  Bind(std::make_unique<VardAppController>());
  Bind<core::IConfigController>(std::make_unique<VardConfig>());
  Bind<IVardAbController>(std::make_unique<VardAbController>());
  // Lets the groups arrive before the tickets are opened.
  RunFrames(4);
  const std::string withQuotesAndNewline = "\"b\"\n";
  // Replaces the earlier value of field 12. The quotes and the newline are removed, so that "b"
  // remains.
  support.SetCustomParameter("12", withQuotesAndNewline);
  TakeCalls("");
  support.ShowUserTickets();
  EXPECT_THAT(TakeCalls("Zendesk."),
              ElementsAre(R"(Zendesk.ShowUserTickets({"12":"b","77":"a_one,b_two"}))"));
}

TEST_F(ServicesTest, RequestTheNumberOfUnreadMessagesOnlyOnce) {
  // With -1, the simulated device doesn't answer by itself. Binding the service sends the first
  // request, and as it stays open, the explicit one must not send another.
  _native.Script().Delays["ETicketsCountUpdated"] = -1;
  auto& support = Bind(std::make_unique<VardZendesk>());
  support.RequestUnreadMessagesCount();
  EXPECT_EQ(TakeCalls("Zendesk.CheckTickets").size(), 1u) << "the first request is still waiting";
}

// Tests the badge that shows the number of unread messages from the support team.
class SupportBadgeTest : public test::PlatformTest {
 protected:
  SupportBadgeTest() {
    // Keeps the device from sending a count of its own, so that the badge gets just those from
    // ReceiveMessageCount.
    _native.Script().Delays["ETicketsCountUpdated"] = -1;
    Bind(std::make_unique<VardZendesk>());
    const std::string layout = R"(<node name="button">
      <ZendeskCounter badge="#badge" text="#count"/>
      <node name="badge"><node name="count"><Text/></node></node>
    </node>)";
    _badge = CreateLayoutFromText(_engine, layout, "button", &_root).Find("badge");
  }
  void ReceiveMessageCount(const char* count) { SendDeviceMessage("ETicketsCountUpdated", count); }
  std::string Text() const { return _badge->Find("count")->Get<engine::Text>()->GetText(); }

  // Points into the layout below _root, which owns the node.
  const engine::Node* _badge = nullptr;
};

TEST_F(SupportBadgeTest, ShowsTheNumberOfMessagesUpToNine) {
  EXPECT_FALSE(_badge->IsActive());
  struct Case {
    const char* messageCount;
    bool isBadgeShown;
    const char* text;
  };
  // Above nine, the badge stays visible without a number. Zero comes last, so that the badge has
  // to be hidden again after it was shown.
  for (const auto& [messageCount, isBadgeShown, text] :
       {Case{"1", true, "1"}, {"9", true, "9"}, {"10", true, ""}, {"0", false, ""}}) {
    ReceiveMessageCount(messageCount);
    EXPECT_EQ(_badge->IsActive(), isBadgeShown) << messageCount;
    EXPECT_EQ(Text(), text) << messageCount;
  }
}

TEST_F(SupportBadgeTest, StaysTheSameIfTheNumberIsInvalid) {
  ReceiveMessageCount("9");
  // The last number is 2^32 + 1. Cut to 32 bits, it would become 1 and look like a valid count.
  for (const char* invalidCount : {"-1", "many", "4294967297"}) {
    ReceiveMessageCount(invalidCount);
    EXPECT_TRUE(_badge->IsActive()) << invalidCount;
    EXPECT_EQ(Text(), "9") << invalidCount;
  }
}

TEST_F(ServicesTest, SendTheCurrentScreenToTheAdsModuleAgainAfterThePlayerWasAway) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  AdModuleScreenProvider screens(utils);
  StayInBackground(1);
  EXPECT_THAT(TakeCalls("Ads.SetAppScreen"), IsEmpty()) << "no screen has been set";
  screens.SetActiveScreenToModule("Statistics");
  // The first call comes from setting the screen, the second from the return to the game. The name
  // is sent in lower case.
  StayInBackground(1);
  EXPECT_THAT(TakeCalls("Ads.SetAppScreen"),
              ElementsAre("Ads.SetAppScreen(statistics)", "Ads.SetAppScreen(statistics)"));
}

TEST_F(ServicesTest, OpenAnotherGameOrItsStorePage) {
  ExternalUtilsController utils;
  TakeCalls("");
  EXPECT_FALSE(utils.IsApplicationInstalled("com.example.game"));
  // The request goes to the device although the game is not installed, and the address of its
  // store page is not opened. For unknownGame, the address is opened directly.
  utils.OpenApp("com.example.game", "https://store.example/game");
  const std::string unknownGame;
  utils.OpenApp(unknownGame, "https://store.example/other");
  utils.OpenApp(unknownGame, "");
  EXPECT_THAT(TakeCalls("ExternalUtils."),
              ElementsAre("ExternalUtils.IsAppInstalled({\"scheme\":com.example.game})",
                          "ExternalUtils.OpenApp({\"scheme\":com.example.game})"));
  EXPECT_THAT(_engine.GetDevice().OpenedAddresses(), ElementsAre("https://store.example/other"));
}

TEST_F(ServicesTest, OpenMiniGamesAndReportTheirState) {
  ExternalUtilsController utils;
  std::vector<std::string> states;
  const auto subscription = utils.MiniGameCallback.Subscribe(
      [&](const std::string& data) { states.push_back(core::FromJson<MiniGameData>(data)->State); });
  utils.MiniGameShow("https://games.example", "title", "message", "ok");
  RunFrames(1);
  EXPECT_THAT(_engine.GetDevice().OpenedAddresses(), ElementsAre("https://games.example"));
  EXPECT_THAT(states, ElementsAre("started", "closed"));
}

TEST_F(ServicesTest, AllFeaturesAreListedInBothShippedConfigurations) {
  // Only the numbers are compared. A new value of Feature needs an entry in both configurations,
  // or this test fails.
  for (const auto& loadConfig : {FeatureConfigProvider::ClassicConfig, FeatureConfigProvider::KillerConfig})
    EXPECT_EQ(loadConfig(_engine).FeaturesDict().size(), NamesOf(Feature{}).size());
}

TEST_F(ServicesTest, FeaturesThatAreNotConfiguredAreDisabled) {
  // Puts a small configuration in place of the shipped one. It lists one feature twice and leaves
  // out Avatars, which therefore counts as always disabled.
  _engine.GetAssets().AddText("config/features", R"(<FeatureConfig>
    <feature name="Me" state="Configurable"/><feature name="Me" state="AlwaysDisabled"/>
  </FeatureConfig>)");
  const auto features = FeatureConfigProvider::CurrentConfig(_engine);
  EXPECT_TRUE(features.RuntimeEnabled(Feature::Me)) << "the first entry applies";
  EXPECT_TRUE(features.IsAlwaysDisabled(Feature::Avatars));
}

TEST(VardTextWithLinks, MarksTheFirstOccurrenceOfEachLink) {
  // Each link is a pair of address and text. Spaces around the text are ignored, and the
  // parentheses are matched literally. A link whose text doesn't occur changes nothing in the
  // message, but its address stays in the list.
  const VardTextWithLinks text{"Terms (new) and Terms (new), privacy",
                               {{"t", " Terms (new) "}, {"p", "privacy"}, {"n", "none"}}};
  EXPECT_EQ(text.Message(), "<a>Terms (new)</a> and Terms (new), <a>privacy</a>");
  EXPECT_THAT(text.Urls(), ElementsAre("t", "p", "n"));
}

}  // namespace
}  // namespace platform
