#include "core/settings/config_controller.h"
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
#include "serialization/records/settings.h"
#include "serialization/serializer.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using ServicesTest = test::PlatformTest;

TEST_F(ServicesTest, KeepTheStatusBarsStyle) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  TakeCalls("");
  utils.ShowStatusBar();
  utils.SetStatusBar(StatusBarStyle::Dark);
  utils.SetStatusBar(StatusBarStyle::Default);
  utils.ShowStatusBar();
  EXPECT_THAT(TakeCalls(""),
              ElementsAre("EnginePlugin.ShowStatusBar()", "VardUtils.SetStatusBarStyle(false)",
                          "EnginePlugin.ShowStatusBar()", "VardUtils.SetStatusBarStyle(false)"));
}

TEST_F(ServicesTest, AskTheDevice) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  std::vector<std::string> heard;
  const auto rated = utils.RateDialogStateChanged.Subscribe(
      [&](RateDialogState state) { heard.push_back(std::string(base::NameOf(state))); });
  const auto allowed = utils.RequestForNotificationsResult.Subscribe(
      [&](bool result) { heard.push_back(result ? "yes" : "no"); });
  TakeCalls("");
  EXPECT_TRUE(utils.ShowRateDialog(1500));
  utils.SetActiveScreenToModule("ST_Game", true);
  EXPECT_THAT(TakeCalls(""),
              ElementsAre(R"(Rate.RateDialogShow({"show_delay_ms":1500}))", "Ads.SetAppScreen(st_game)"));
  _native.Script().Notifications = false;
  utils.RequestPermissionForNotifications();
  RunFrames(1);
  SendDeviceMessage("EPermissionRequestResult",
                    R"({"permission":"android.permission.CAMERA","result":true})");
  EXPECT_THAT(heard, ElementsAre("shown", "closed", "no"));

  _native.Script().Languages = {"en_US", "zh_CN_Hans"};
  const auto languages = utils.GetDevicePreferredLanguages();
  ASSERT_EQ(languages.size(), 2u);
  EXPECT_EQ(languages[0].ToString(), "en_US");
  EXPECT_EQ(languages[1].ToString(), "zh_CN_Hans");
  EXPECT_EQ(GetLocalizationCode(utils), "en_US_");
  EXPECT_GT(utils.GetAvailableDiskMemoryBytes(), 0);
  EXPECT_FLOAT_EQ(VardStaticUtils::GetDeviceScale(), 2.5f);
  _native.Script().Link = "vardimontsudoku://croco";
  EXPECT_EQ(VardStaticUtils::GetDeeplink(), "vardimontsudoku://croco");
  VardStaticUtils::ResetDeeplink();
  EXPECT_EQ(VardStaticUtils::GetDeeplink(), "");
}

TEST_F(ServicesTest, KnowTheMemoryOfTheDevice) {
  const auto memory = GetMemoryParams();
  ASSERT_TRUE(memory);
  EXPECT_GT(memory->available, 0);
  EXPECT_GT(memory->total, memory->available);
}

TEST_F(ServicesTest, ReportAFailureTwiceAtMost) {
  _services.GetInstance<VardCrashlytics>()->ReportLoggedExceptions();
  const auto fail = [&](const std::string& place, const std::string& message) {
    _log.Expect(message);
    base::Log(base::LogKind::Exception, place, message);
    return TakeCalls("Crashlytics.");
  };
  const std::string place = "Menu.OnStart () (at scenes/menu/start:0)";
  EXPECT_THAT(fail(place, "out_of_range: no such level"),
              ElementsAre("Crashlytics.LogEngineException(out_of_range : no such level. " + place +
                          R"(, [{"class":"Menu","method":"OnStart","file":"start","line":0}]))"));
  EXPECT_THAT(fail(place, "other: reason"),
              ElementsAre(testing::StartsWith("Crashlytics.LogEngineException([spam] other : reason. ")));
  EXPECT_THAT(fail(place, "out_of_range: no such level"), IsEmpty());
  EXPECT_THAT(fail("somewhere", "nothing known"),
              ElementsAre("Crashlytics.LogEngineException(Exception : nothing known. somewhere, [])"));
  const std::string long1(100, 'a');
  EXPECT_EQ(fail(long1 + "b", "m").size(), 1u);
  EXPECT_THAT(fail(long1 + "c", "m"), ElementsAre(testing::HasSubstr("[spam]")));
  _log.Expect("an error");
  base::LogError("Menu.Open ()", "an error");
  EXPECT_THAT(TakeCalls("Crashlytics."), IsEmpty());
}

TEST_F(ServicesTest, ReportErrorsAndLaterRepeatsWhereThatIsSet) {
  _services.GetInstance<VardCrashlytics>()->ReportLoggedExceptions(4, true);
  std::vector<std::size_t> reports;
  for (int time = 0; time < 5; ++time) {
    _log.Expect("an error");
    base::LogError("Menu.Open ()", "an error");
    reports.push_back(TakeCalls("Crashlytics.").size());
  }
  EXPECT_THAT(reports, ElementsAre(1, 0, 0, 1, 0));
}

TEST_F(ServicesTest, ReportABrokenSaveBeforeTheyHearTheWholeLog) {
  _log.Expect("too soon");
  base::Log(base::LogKind::Exception, "Menu.Open ()", "too soon");
  _log.Expect("ends too early");
  EXPECT_FALSE(serialization::TryDeserialize<serialization::GlobalSettingsSaveData>({}));
  EXPECT_THAT(TakeCalls("Crashlytics."), ElementsAre(testing::HasSubstr("The container ends too early")));
  _log.Expect("ends too early");
  EXPECT_FALSE(serialization::TryDeserialize<serialization::GlobalSettingsItemSaveData>({}));
  EXPECT_THAT(TakeCalls("Crashlytics."), ElementsAre(testing::Not(testing::HasSubstr("[spam]"))))
      << "another record is another failure";
}

TEST_F(ServicesTest, ReadAStackInTheFormOfItsFirstLine) {
  const auto framesOf = [this](std::string_view stack) {
    _services.GetInstance<VardCrashlytics>()->LogException("failure", stack);
    return std::get<std::string>(_native.TakeCalls().back().arguments.at(1));
  };
  EXPECT_EQ(framesOf("UI.Menu.Open () (at src/Menu:42)\nApp.Run ()\nApp.Main () (at a/<filename unknown>:3)"),
            R"([{"class":"UI.Menu","method":"Open","file":"Menu","line":42},)"
            R"({"class":"App","method":"Main","file":"App","line":3}])");
  EXPECT_EQ(framesOf("App.Run ()\n\nMenu.Open () (at src/Menu:42)"),
            R"([{"class":"App","method":"Run","file":"App","line":0},)"
            R"({"class":"Menu","method":"Open","file":"Menu","line":0}])");
  EXPECT_EQ(framesOf("somewhere\nApp.Run ()"), "[]");
}

TEST_F(ServicesTest, PassTheSupportDeskWhatItShouldKnow) {
  VardZendesk unready(77);
  EXPECT_THROW(unready.ShowHelpCenter(), core::ENotInitializedException);
  auto& desk = Bind(std::make_unique<VardZendesk>(77));
  desk.ShowHelpCenter();
  EXPECT_THAT(TakeCalls("Zendesk."),
              ElementsAre("Zendesk.Initialize()", "Zendesk.CheckTickets()", "Zendesk.ShowHelpCenter(none)"));

  _native.Script().Groups = *core::Json::Parse(R"({"a":"a_one","b":"b_two"})");
  desk.SetCustomParameter("12", "a");
  Bind(std::make_unique<VardAppController>());
  Bind<core::IConfigController>(std::make_unique<VardConfig>());
  Bind<IVardAbController>(std::make_unique<VardAbController>());
  RunFrames(4);
  desk.SetCustomParameter("12", "\"b\"\n");
  desk.ShowUserTickets();
  EXPECT_THAT(TakeCalls("Zendesk."),
              ElementsAre(R"(Zendesk.ShowUserTickets({"12":"b","77":"a_one,b_two"}))"));
}

TEST_F(ServicesTest, ShowHowManyAnswersAreUnread) {
  _native.Script().Delays["ETicketsCountUpdated"] = -1;
  auto& desk = Bind(std::make_unique<VardZendesk>());
  desk.RequestUnreadMessagesCount();
  // A second request must wait for the first response.
  EXPECT_EQ(TakeCalls("Zendesk.CheckTickets").size(), 1u);
  const engine::Node& button = CreateLayoutFromText(_engine, R"(<node name="button">
    <ZendeskCounter badge="#badge" text="#count"/>
    <node name="badge"><node name="count"><Text/></node></node>
  </node>)",
                                                    "button", &_root);
  const engine::Node& badge = *button.Find("badge");
  EXPECT_FALSE(badge.IsActive());
  struct Case {
    const char* told;
    bool isShown;
    const char* text;
  };
  for (const auto& [told, isShown, text] : {Case{"1", true, "1"},
                                            {"9", true, "9"},
                                            {"-1", true, "9"},
                                            {"many", true, "9"},
                                            {"4294967297", true, "9"},
                                            {"10", true, ""},
                                            {"0", false, ""}}) {
    SendDeviceMessage("ETicketsCountUpdated", told);
    EXPECT_EQ(badge.IsActive(), isShown) << told;
    EXPECT_EQ(badge.Find("count")->Get<engine::Text>()->GetText(), text) << told;
  }
}

TEST_F(ServicesTest, RepeatTheScreenAfterAPause) {
  auto& utils = Bind(std::make_unique<VardUtils>());
  AdModuleScreenProvider screens(utils);
  StayInBackground(1);
  EXPECT_THAT(TakeCalls("Ads.SetAppScreen"), IsEmpty());
  screens.SetActiveScreenToModule("Pause");
  StayInBackground(1);
  EXPECT_THAT(TakeCalls("Ads.SetAppScreen"),
              ElementsAre("Ads.SetAppScreen(pause)", "Ads.SetAppScreen(pause)"));
}

TEST_F(ServicesTest, OpenOtherApplicationsOrTheirStorePages) {
  ExternalUtilsController utils;
  std::vector<std::string> states;
  const auto playing = utils.MiniGameCallback.Subscribe(
      [&](const std::string& data) { states.push_back(core::FromJson<MiniGameData>(data)->State); });
  TakeCalls("");
  EXPECT_FALSE(utils.IsApplicationInstalled("com.example.game"));
  utils.OpenApp("com.example.game", "https://store.example/game");
  utils.OpenApp("", "https://store.example/other");
  utils.OpenApp("", "");
  utils.MiniGameShow("https://games.example", "title", "message", "ok");
  RunFrames(1);
  EXPECT_THAT(TakeCalls("ExternalUtils."),
              ElementsAre("ExternalUtils.IsAppInstalled({\"scheme\":com.example.game})",
                          "ExternalUtils.OpenApp({\"scheme\":com.example.game})"));
  EXPECT_THAT(_engine.GetDevice().OpenedAddresses(),
              ElementsAre("https://store.example/other", "https://games.example"));
  EXPECT_THAT(states, ElementsAre("started", "closed"));
}

TEST_F(ServicesTest, KnowWhichFeaturesAreBuilt) {
  // Each feature must be listed in both files. Otherwise, it would be disabled without an error.
  for (const auto& edition : {FeatureConfigProvider::ClassicConfig, FeatureConfigProvider::KillerConfig})
    EXPECT_EQ(edition(_engine).FeaturesDict().size(), NamesOf(Feature{}).size());
  _engine.GetAssets().AddText("config/features", R"(<FeatureConfig>
    <feature name="Me" state="Configurable"/><feature name="Me" state="AlwaysDisabled"/>
  </FeatureConfig>)");
  const auto features = FeatureConfigProvider::CurrentConfig(_engine);
  EXPECT_TRUE(features.RuntimeEnabled(Feature::Me));
  EXPECT_TRUE(features.IsAlwaysDisabled(Feature::Avatars));
}

TEST(VardTextWithLinks, MarksTheFirstPlaceOfEachLink) {
  const VardTextWithLinks text{"Terms (new) and Terms (new), privacy",
                               {{"t", " Terms (new) "}, {"p", "privacy"}, {"n", "none"}}};
  EXPECT_EQ(text.Message(), "<a>Terms (new)</a> and Terms (new), <a>privacy</a>");
  EXPECT_THAT(text.Urls(), ElementsAre("t", "p", "n"));
}

}  // namespace
}  // namespace platform
