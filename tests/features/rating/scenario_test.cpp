#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/cross_promo/rules/cross_promo_controller.h"
#include "features/rating/rate_us_controller.h"
#include "platform/native/simulated_device.h"
#include "platform/services/vard_utils.h"
#include "tests/support/players.h"
#include "tests/support/test_config.h"
#include "ui/windows/windows_manager.h"

namespace rating {
namespace {

using core::ProjectContext;
using testing::ElementsAre;
using testing::HasSubstr;
using Placement = RateUsAnalytics::Placement;
using enum RateUsAnalytics::RateFailedReason;

struct CrashedDevice final : INativeRateUsProvider {
  base::TimeSpan GetLastAnrDateTime() const override { return {}; }
  base::TimeSpan GetLastCrashDateTime() const override { return timeSinceCrash; }
  bool ShowRateDialog(int) override { return true; }
  bool OpenAppInPlayStore() override { return true; }
  base::TimeSpan timeSinceCrash;
};

class RatingScenario : public test::ScenarioTest {
 protected:
  void StartWith(const std::string& values, std::vector<std::string> features = {"rating"}) {
    setup.overlay = R"({"values": {)" + values + "}}";
    setup.features = std::move(features);
    Start();
  }
  static RateUsLogicController& Logic() { return ProjectContext::Get<RateUsLogicController>(); }
  static RateUsController& Prompt() { return ProjectContext::Get<RateUsController>(); }
  static core::IDataProvider& Store() { return ProjectContext::Get<core::IDataProvider>(); }
  static RateUsLocalizationFacade& Texts() { return ProjectContext::Get<RateUsLocalizationFacade>(); }
  static bool HasOwnTexts() {
    Texts().SelectLocalizationController();
    return &Texts().CurrentController() != ui::LocalizationController::Instance();
  }
  // Wins a level and returns the screen that is open six seconds later.
  std::string WinAndGetScreen() {
    NewGame();
    Win();
    Wait(6);
    return Screen();
  }
};

TEST_F(RatingScenario, IsDueAtTheListedWinsAndThenInIntervals) {
  StartWith(R"("rate_us_impression": "10, 3", "rate_us_interval": 5, "rate_us_days_after_rate": 0)");
  std::vector<int> winsWithPrompt;
  for (int wins = 1; wins <= 21; ++wins) {
    Logic().RegisterEvent(RateEventType::Success);
    if (Logic().NeedShowRateUs().Result) winsWithPrompt.push_back(wins);
    Logic().RegisterEvent(RateEventType::ShowingRateUs);
  }
  EXPECT_THAT(winsWithPrompt, ElementsAre(3, 10, 15, 20));
  EXPECT_EQ(Store().GetValue("rate_showing_count", 0), 22);
  EXPECT_EQ(Store().GetValue("rate_last_show_Index", 0), 20);
}

TEST_F(RatingScenario, IsNotDueForSomeWinsAfterALostLevel) {
  StartWith(R"("rate_us_impression": "1", "rate_us_prev_level_error": 0)");
  Logic().RegisterEvent(RateEventType::Failure);
  using Reasons = RateUsLogicController::Reasons;
  for (const Reasons& expected :
       {Reasons{level_failed}, {previous_level_failed}, {previous_level_failed}, {}}) {
    Logic().RegisterEvent(RateEventType::Success);
    EXPECT_EQ(Logic().NeedShowRateUs().Result, expected.empty());
    EXPECT_EQ(Logic().LastFailedReasons(), expected);
  }
}

TEST_F(RatingScenario, IsNotDueForDaysAfterACrashAndIgnoresInvalidValues) {
  StartWith(R"("rate_us_impression": "0", "rate_us_prev_level_counted": -7)");
  CrashedDevice system;
  RateUsLogicController logic({Store(), ProjectContext::Get<core::IConfigController>(), system},
                              {.DaysAfterRate = 2, .DaysAfterCrash = 2});
  Store().SetValue("rate_time", "4611686018427387903");
  for (const auto& [hours, isDue] : {std::pair{0.0, true}, {1, false}, {47.9, false}, {48, true}}) {
    system.timeSinceCrash = base::TimeSpan::FromHours(hours);
    EXPECT_EQ(logic.NeedShowRateUs().Result, isDue) << hours;
  }
  EXPECT_EQ(Store().GetValue<std::string>("rate_actual_level_fail_array"), R"({"Array":[0,0]})");
}

TEST(RateUsConfig, LimitsTheNumberOfCountedLevels) {
  const test::TestConfig remote(R"({"rate_us_prev_level_counted": 2147483647})");
  EXPECT_LE(RateUsConfig().MergeRemoteValues(remote).PrevLevelCounted, 10'000)
      << "a number is stored for each";
}

TEST_F(RatingScenario, AsksAgainDaysAfterARefusalButNeverAfterARating) {
  StartWith(R"("rate_us_impression": "1,2,3", "rate_us_days_after_rate": 2)");
  EXPECT_EQ(WinAndGetScreen(), "rate_us");
  Back();
  EXPECT_EQ(Screen(), "rate_us");
  Tap("close");
  EXPECT_EQ(WinAndGetScreen(), "st_win");
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).ToText(),
            R"({"game_number_complete":"2","module_ver":"1.6.0","placement":"core",)"
            R"("reason":"[days_after_rate]","type":"custom"})");
  Quit();
  Later(2 * test::Day);
  Start();
  EXPECT_EQ(WinAndGetScreen(), "rate_us");
  Tap("rate");
  EXPECT_THAT(Engine().GetDevice().OpenedAddresses(), ElementsAre(HasSubstr("com.vardimont.sudoku")));
  KillAndStart(30 * test::Day);
  EXPECT_FALSE(Prompt().IsDue());
  EXPECT_FALSE(Prompt().ShowRateDialogForced(Placement::core));
}

TEST_F(RatingScenario, CountsTheSystemDialogOnlyIfItWasShown) {
  StartWith(R"("rate_us_impression": "0,9", "rate_us_custom_ui": false)");
  Do("network off");
  EXPECT_FALSE(Prompt().ShowRateDialog(Placement::dc));
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).Get("reason"), "[other]");
  Do("network on");
  EXPECT_TRUE(Prompt().ShowRateDialogForced(Placement::dc));
  EXPECT_EQ(Logic().ActualImpressionIndex(), 0);
  TakeEvents();
  EXPECT_TRUE(Prompt().ShowRateDialog(Placement::dc));
  EXPECT_EQ(TakeEvents("rate_us_display").at(0).ToText(),
            R"({"game_number_complete":"0","module_ver":"1.6.0","placement":"dc",)"
            R"("reason":"extended","type":"standart"})");
  EXPECT_EQ(Logic().ActualImpressionIndex(), 1);
}

TEST_F(RatingScenario, ImportsTheStateOfAnEarlierVersion) {
  StartWith(R"("rate_us_impression": "5,20")");
  Prompt().MigrateFromCustomRate({20, 1, 5, {{0, 3}}, base::ToPackedDate(Now().AddDays(-1))});
  EXPECT_FALSE(Prompt().IsDue());
  EXPECT_THAT(Logic().LastFailedReasons(), ElementsAre(days_after_rate, level_failed));
  EXPECT_EQ(Logic().SuccessCounter(), 20);
}

TEST_F(RatingScenario, ShowsThePromotionFirstAndAsksAfterTheNextWin) {
  StartWith(
      R"("rate_us_impression": "3", "cross_promo_bramble_enabled": 1, "cross_promo_bramble_seconds": 0)",
      {"rating", "cross_promo"});
  for (const std::string expected : {"st_win", "st_win", "cross_promo_bramble", "rate_us"})
    EXPECT_EQ(WinAndGetScreen(), expected);
}

TEST_F(RatingScenario, ShowsTheMostImportantPopupAfterAWin) {
  using enum base::GameType;
  struct Situation {
    base::GameType gameType;
    int wins, killerWins;
    bool isRatingDue;
    std::string screen;
  };
  StartWith(R"("rate_us_impression": "1", "cross_promo_bramble_enabled": 1)", {"rating", "cross_promo"});
  ToMenu();
  auto& windows = ProjectContext::Get<ui::WindowsManager>();
  auto& promo = ProjectContext::Get<cross_promo::CrossPromoDataSerializationController>();
  for (const Situation& situation : std::vector<Situation>{{Default, 2, 0, false, "start"},
                                                           {Default, 3, 0, true, "cross_promo_bramble"},
                                                           {DailyChallenge, 4, 0, true, "rate_us"},
                                                           {Default, 4, 1, false, "start"},
                                                           {LiveOps, 4, 1, true, "cross_promo_bramble"},
                                                           {LiveOps, 5, 2, true, "rate_us"}}) {
    promo.Edit() = {.LevelsWin = situation.wins, .BrambleWin = situation.killerWins};
    Prompt().MigrateFromCustomRate({.SuccessCounter = situation.isRatingDue ? 1 : 0});
    const auto popups = ProjectContext::Get<menu::WinScreenPopups>().CreateResolver(windows);
    popups->SetGameType(situation.gameType);
    EXPECT_EQ(popups->ShowPopup(menu::CallPlacement::Outside).has_value(), situation.screen != "start");
    EXPECT_EQ(Screen(), situation.screen) << situation.wins << " wins";
    ToMenu();
  }
}

TEST_F(RatingScenario, UsesItsOwnTextsOnceTheyAreLoaded) {
  StartWith("");
  WaitUntil("its own texts", HasOwnTexts);
  Texts().SetPreferredLanguage("ja_JP");
  EXPECT_FALSE(HasOwnTexts()) << "other typefaces have to come first";
  WaitUntil("their typefaces", HasOwnTexts);
  ToMenu();
  Prompt().ShowRateDialogForced(Placement::core);
  Wait(1);
  EXPECT_EQ(Read("rate"), "評価する");
}

TEST_F(RatingScenario, RejectsAndReportsPacksWithoutFonts) {
  StartWith("");
  WaitUntil("its own texts", HasOwnTexts);
  auto& resources = ProjectContext::Get<content::ResourcesProvider>();
  RateUsFontPackages packages(Engine(), resources);
  EXPECT_TRUE(packages.GetResourcePath("rating/european"));
  TakeEvents();
  EXPECT_FALSE(packages.GetResourcePath("rate_us_loc"));
  EXPECT_FALSE(resources.IsResourceCached("rate_us_loc"));
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason"), "read_exception");
  packages.Download("rate_us_loc", [] { ADD_FAILURE() << "it was handed out"; });
  Wait(2);
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason"), "read_exception");
}

TEST_F(RatingScenario, OfflineOnlyTheMockProviderShowsItsDialog) {
  StartWith("");
  auto& device = ProjectContext::Get<platform::VardUtils>();
  auto& system = ProjectContext::Get<platform::SimulatedDevice>();
  NativeRateUsProviderAndroid android(device);
  NativeRateUsProviderIos ios(device);
  NativeRateUsProviderMock mock(device);
  using Case = std::tuple<INativeRateUsProvider*, const char*, bool, std::string>;
  for (const auto& [provider, network, expectedResult, expectedCalls] :
       {Case{&android, "on", true, "RateUs.ShowRateUsDialog()"},
        {&android, "off", false, ""},
        {&ios, "on", true, ""},
        {&ios, "off", false, ""},
        {&mock, "off", true, R"(Rate.RateDialogShow({"show_delay_ms":250}))"}}) {
    Do(std::string("network ") + network);
    system.TakeCalls();
    EXPECT_EQ(provider->ShowRateDialog(250), expectedResult);
    std::string calls;
    for (const platform::NativeCall& call : system.TakeCalls()) calls += call.ToString();
    EXPECT_EQ(calls, expectedCalls);
  }
}

TEST_F(RatingScenario, UsesTheGamesTextsWhileTheServerFails) {
  ExpectError("a damaged one: rate_us_loc");
  for (const std::string how : {"500", "hang", "cut", "garbage"}) {
    setup.features = {{"rating"}};
    Launch();
    Do("fail cdn " + how);
    WaitForScreen("start");
    Wait(3);
    EXPECT_FALSE(HasOwnTexts()) << how;
    Prompt().ShowRateDialogForced(Placement::core);
    Wait(1);
    EXPECT_EQ(Read("rate"), "Rate the game");
    Kill();
  }
  Start();
  WaitUntil("its own texts", HasOwnTexts);
}

TEST_F(RatingScenario, ReportsMissingFontsAndDownloadsThemAfterARestart) {
  StartWith("");
  WaitUntil("its own texts", HasOwnTexts);
  Do("fail cdn 404");
  TakeEvents();
  Texts().SetPreferredLanguage("ja");
  Wait(10);
  EXPECT_FALSE(HasOwnTexts());
  EXPECT_THAT(Do("events").ToText(), HasSubstr("Failed to download RateUs font file rating/world"));
  Quit();
  Launch();
  Do("fail cdn slow");
  WaitForScreen("start");
  WaitUntil("its own texts", HasOwnTexts);
  EXPECT_EQ(Texts().CurrentController().GetActual(), "ja");
}

TEST_F(RatingScenario, ReportsMissingInternetIfTheIosDialogIsNotShown) {
  StartWith(R"("rate_us_impression": "0", "rate_us_custom_ui": false)");
  NativeRateUsProviderIos system(ProjectContext::Get<platform::VardUtils>());
  RateUsController prompt({Logic(), system, Texts(), ProjectContext::Get<RateUsUiAdapter>()});
  Do("network off");
  EXPECT_FALSE(prompt.ShowRateDialog(Placement::core));
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).Get("reason"), "[no_internet]");
  Do("network on");
  EXPECT_TRUE(prompt.ShowRateDialog(Placement::core));
}

class RatingPages : public RatingScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(RatingPages, HaveAllTheirTextsAndPictures) {
  setup.player = &GetParam();
  StartWith("");
  WaitUntil("its own texts", HasOwnTexts);
  Prompt().ShowRateDialogForced(Placement::core);
  Wait(1);
  SaveScreenshot("rating_" + GetParam().name);
  Tap("close");
  EXPECT_EQ(Screen(), "start");
}
INSTANTIATE_TEST_SUITE_P(Players, RatingPages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace rating
