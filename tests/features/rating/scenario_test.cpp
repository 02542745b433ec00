/*
 * Tests when players are asked to rate the game, what they see then and what is reported. Wins and
 * losses go into the rules, which decide whether a prompt is due and keep the reasons if it isn't;
 * the prompt controller asks them and then opens the game's own window or the dialog of the
 * system. The counts live in the stored preferences, so they survive a restart. The texts and
 * fonts of the prompt are downloaded, and the game's own texts are used until both are there.
 */
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/cross_promo/rules/cross_promo_controller.h"
#include "features/rating/rate_us_controller.h"
#include "platform/services/vard_utils.h"
#include "platform/simulated_device/simulated_device.h"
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

// Lets a test choose how long ago the game crashed. It accepts requests for a dialog without
// showing one.
class CrashedDevice final : public INativeRateUsProvider {
 public:
  base::TimeSpan GetLastAnrDateTime() const override { return {}; }
  base::TimeSpan GetLastCrashDateTime() const override { return timeSinceCrash; }
  bool ShowRateDialog(int) override { return true; }
  bool OpenAppInPlayStore() override { return true; }
  // Zero means that there was no crash, not that it happened just now.
  base::TimeSpan timeSinceCrash;
};

class RatingScenario : public test::ScenarioTest {
 protected:
  void StartWith(const std::string& values, std::vector<std::string> features = {"rating"}) {
    setup.overlay = R"({"values": {)" + values + "}}";
    setup.features = std::move(features);
    Start();
  }
  static RateUsLogicController& GetRules() { return ProjectContext::Get<RateUsLogicController>(); }
  static RateUsController& GetPrompt() { return ProjectContext::Get<RateUsController>(); }
  static core::IDataProvider& GetPreferences() { return ProjectContext::Get<core::IDataProvider>(); }
  static RateUsLocalizationFacade& Texts() { return ProjectContext::Get<RateUsLocalizationFacade>(); }
  // Returns true if the prompt uses the texts that it has downloaded, not those of the game.
  static bool HasDownloadedTexts() {
    // Selects first, so that texts loaded since the last check are taken into account. This lets
    // WaitUntil call the function repeatedly.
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
  // The order of the list doesn't matter: prompts come at 3 and 10 wins, and after the largest
  // entry at intervals of 5, at 15 and 20. The 0 removes the wait in days, which would block the
  // later prompts because the wins follow each other at once.
  StartWith(R"("rate_us_impression": "10, 3", "rate_us_interval": 5, "rate_us_days_after_rate": 0)");
  constexpr int TotalWins = 21;
  std::vector<int> winsWithPrompt;
  for (int wins = 1; wins <= TotalWins; ++wins) {
    GetRules().RegisterEvent(RateEventType::Success);
    const bool isDue = GetRules().NeedShowRateUs().Result;
    if (isDue) winsWithPrompt.push_back(wins);
    GetRules().RegisterEvent(RateEventType::ShowingRateUs);  // ignored if the prompt isn't due
  }
  EXPECT_THAT(winsWithPrompt, ElementsAre(3, 10, 15, 20));
  // The stored count is one ahead of the wins, so 21 wins are kept as 22, while the position of
  // the last prompt is the plain number of wins.
  const int storedWinsPlusOne = GetPreferences().GetValue("rate_showing_count", 0);
  const int storedWinsAtLastPrompt = GetPreferences().GetValue("rate_last_show_Index", 0);
  EXPECT_EQ(storedWinsPlusOne, TotalWins + 1);
  EXPECT_EQ(storedWinsAtLastPrompt, 20);
}

TEST_F(RatingScenario, IsNotDueUntilTheFourthWinAfterALostLevel) {
  const std::string allowNoLossBeforeTheLastWin = R"("rate_us_actual_level_error": 0)";
  const std::string allowNoLossBeforeTheTwoPreviousWins =
      R"("rate_us_prev_level_error": 0, "rate_us_prev_level_counted": 2)";
  StartWith(R"("rate_us_impression": "1", )" + allowNoLossBeforeTheLastWin + ", " +
            allowNoLossBeforeTheTwoPreviousWins);
  GetRules().RegisterEvent(RateEventType::Failure);
  using Reasons = RateUsLogicController::Reasons;
  // The loss comes directly before the first win, and then stays among the two previous levels for
  // the second and third wins. After the fourth it no longer counts.
  const Reasons expectedReasonsAfterWins[]{
      {level_failed}, {previous_level_failed}, {previous_level_failed}, {}};
  for (const Reasons& expectedReasons : expectedReasonsAfterWins) {
    GetRules().RegisterEvent(RateEventType::Success);
    EXPECT_EQ(GetRules().NeedShowRateUs().Result, expectedReasons.empty());
    EXPECT_EQ(GetRules().LastFailedReasons(), expectedReasons);
  }
}

TEST_F(RatingScenario, IsNotDueForTwoDaysAfterACrash) {
  StartWith(R"("rate_us_impression": "0")");
  CrashedDevice device;
  // These rules share the stored preferences with the game but ask the test's own device, which
  // has to outlive them.
  RateUsLogicController rules({GetPreferences(), ProjectContext::Get<core::IConfigController>(), device},
                              {.DaysAfterCrash = 2});
  constexpr double WithoutCrash = 0;
  // The wait ends at exactly 2 * 24 = 48 hours, so 47.9 hours is still too early.
  for (const auto& [hoursSinceCrash, isDue] :
       {std::pair{WithoutCrash, true}, {1, false}, {47.9, false}, {48, true}}) {
    device.timeSinceCrash = base::TimeSpan::FromHours(hoursSinceCrash);
    EXPECT_EQ(rules.NeedShowRateUs().Result, isDue) << hoursSinceCrash;
  }
}

TEST_F(RatingScenario, IsDueIfTheStoredTimeOfTheLastPromptIsInvalid) {
  StartWith(R"("rate_us_impression": "0", "rate_us_days_after_rate": 2)");
  const std::string invalidTime = "4611686018427387903";
  GetPreferences().SetValue("rate_time", invalidTime);
  EXPECT_TRUE(GetRules().NeedShowRateUs().Result);
}

TEST_F(RatingScenario, CountsNoEarlierLevelsIfTheirNumberIsNegative) {
  StartWith(R"("rate_us_prev_level_counted": -7)");
  GetRules().NeedShowRateUs();
  EXPECT_EQ(GetPreferences().GetValue<std::string>("rate_actual_level_fail_array"), R"({"Array":[0,0]})");
}

TEST(RateUsConfig, LimitsTheNumberOfCountedLevels) {
  const test::TestConfig remote(R"({"rate_us_prev_level_counted": 2147483647})");
  constexpr int MaxCountedLevels = 10'000;  // a number is stored for each of them
  EXPECT_LE(RateUsConfig().MergeRemoteValues(remote).PrevLevelCounted, MaxCountedLevels);
}

TEST_F(RatingScenario, AsksAgainTwoDaysAfterARefusal) {
  StartWith(R"("rate_us_impression": "1,2,3", "rate_us_days_after_rate": 2)");
  EXPECT_EQ(WinAndGetScreen(), "rate_us");
  Back();
  EXPECT_EQ(Screen(), "rate_us") << "the back key doesn't close the prompt";
  Tap("close");
  EXPECT_EQ(WinAndGetScreen(), "st_win");
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).ToText(),
            R"({"game_number_complete":"2","module_ver":"1.6.0","placement":"core",)"
            R"("reason":"[days_after_rate]","type":"custom"})");
  Quit();
  StayAwayFor(2 * test::Day);
  Start();
  EXPECT_EQ(WinAndGetScreen(), "rate_us");
}

TEST_F(RatingScenario, NeverAsksAgainAfterARating) {
  StartWith(R"("rate_us_impression": "1,2,3", "rate_us_days_after_rate": 2)");
  EXPECT_EQ(WinAndGetScreen(), "rate_us");
  Tap("rate");
  EXPECT_THAT(Engine().GetDevice().OpenedAddresses(), ElementsAre(HasSubstr("com.vardimont.sudoku")));
  KillAndStart(30 * test::Day);
  EXPECT_FALSE(GetPrompt().IsDue());
  // Thirty days is well past the two-day wait, so it is the rating that blocks the prompt here,
  // even for a forced call.
  EXPECT_FALSE(GetPrompt().ShowRateDialogForced(Placement::core));
}

TEST_F(RatingScenario, CountsTheSystemDialogOnlyIfItWasDueAndShown) {
  const std::string askAtZeroAndNineWins = R"("rate_us_impression": "0,9")";
  StartWith(askAtZeroAndNineWins + R"(, "rate_us_custom_ui": false)");
  const auto countPrompts = [] { return GetRules().ActualImpressionIndex(); };
  Do("network off");
  EXPECT_FALSE(GetPrompt().ShowRateDialog(Placement::dc));
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).Get("reason"), "[other]");
  // The dialog was due at 0 wins but refused offline, so the first entry of the list isn't used
  // up.
  EXPECT_EQ(countPrompts(), 0);

  Do("network on");
  EXPECT_TRUE(GetPrompt().ShowRateDialogForced(Placement::dc));
  EXPECT_EQ(countPrompts(), 0) << "a forced dialog doesn't replace the one that is due";

  // Drops the events of the forced dialog, so that the first one found below belongs to the next
  // call.
  TakeEvents();
  EXPECT_TRUE(GetPrompt().ShowRateDialog(Placement::dc));
  EXPECT_EQ(countPrompts(), 1);
  EXPECT_EQ(TakeEvents("rate_us_display").at(0).ToText(),
            R"({"game_number_complete":"0","module_ver":"1.6.0","placement":"dc",)"
            R"("reason":"extended","type":"standart"})");
}

TEST_F(RatingScenario, ImportsTheStateOfAnEarlierVersion) {
  StartWith(R"("rate_us_impression": "5,20")");
  // The 20 wins are on the list, so the count itself allows a prompt. What blocks it is the date
  // of yesterday and a loss in the imported state.
  GetPrompt().MigrateFromCustomRate({20, 1, 5, {{0, 3}}, base::ToPackedDate(Now().AddDays(-1))});
  EXPECT_FALSE(GetPrompt().IsDue());
  EXPECT_THAT(GetRules().LastFailedReasons(), ElementsAre(days_after_rate, level_failed));
  EXPECT_EQ(GetRules().SuccessCounter(), 20);
}

TEST_F(RatingScenario, ShowsThePromotionFirstAndAsksAfterTheNextWin) {
  StartWith(
      R"("rate_us_impression": "3", "cross_promo_bramble_enabled": 1, "cross_promo_bramble_seconds": 0)",
      {"rating", "cross_promo"});
  // The prompt becomes due at the third win, when the promotion takes the screen. It isn't counted
  // as shown, so it stays due for the fourth win, although the list has no 4.
  for (const std::string expected : {"st_win", "st_win", "cross_promo_bramble", "rate_us"})
    EXPECT_EQ(WinAndGetScreen(), expected);
}

struct WinSituation {
  base::GameType gameType = base::GameType::Default;
  int wins = 0;
  int seasonalKillerWins = 0;
  bool isRatingDue = false;
  std::string expectedScreen;
};

// The promotion appears after the third win, and after the first win in a killer level of a seasonal event.
TEST_F(RatingScenario, IsShownAfterAWinUnlessThePromotionAppears) {
  using enum base::GameType;
  const std::string noPopup = "start", promotion = "cross_promo_bramble", ratingPrompt = "rate_us";
  // A Default win with one seasonal killer win on record shows nothing, because the promotion
  // needs the game type LiveOps for that rule. In the last case it is the second such win, so the
  // promotion gives way to the prompt.
  const WinSituation situations[]{
      {.wins = 2, .expectedScreen = noPopup},
      {.wins = 3, .isRatingDue = true, .expectedScreen = promotion},
      {.gameType = DailyChallenge, .wins = 4, .isRatingDue = true, .expectedScreen = ratingPrompt},
      {.wins = 4, .seasonalKillerWins = 1, .expectedScreen = noPopup},
      {.gameType = LiveOps,
       .wins = 4,
       .seasonalKillerWins = 1,
       .isRatingDue = true,
       .expectedScreen = promotion},
      {.gameType = LiveOps,
       .wins = 5,
       .seasonalKillerWins = 2,
       .isRatingDue = true,
       .expectedScreen = ratingPrompt}};
  StartWith(R"("rate_us_impression": "1", "cross_promo_bramble_enabled": 1)", {"rating", "cross_promo"});
  ToMenu();
  auto& windows = ProjectContext::Get<ui::WindowsManager>();
  auto& promotionData = ProjectContext::Get<cross_promo::CrossPromoDataSerializationController>();
  const auto setRatingDue = [](bool isDue) {
    const int wins = isDue ? 1 : 0;
    // The list contains just 1, so one win makes the prompt due and none doesn't. The import
    // replaces the earlier state, so a prompt opened in one situation doesn't hold back a later
    // one.
    GetPrompt().MigrateFromCustomRate({.SuccessCounter = wins});
  };
  for (const WinSituation& situation : situations) {
    // Assigns the whole record, so fields not named here return to their defaults and nothing is
    // left from the situation before.
    promotionData.EditWithoutSaving() = {.LevelsWin = situation.wins,
                                         .BrambleWin = situation.seasonalKillerWins};
    setRatingDue(situation.isRatingDue);
    const auto popups = ProjectContext::Get<menu::WinScreenPopups>().CreateResolver(windows);
    popups->SetGameType(situation.gameType);
    const bool hasOpened = popups->ShowPopup(menu::CallPlacement::Outside).has_value();
    EXPECT_EQ(hasOpened, situation.expectedScreen != noPopup);
    EXPECT_EQ(Screen(), situation.expectedScreen) << situation.wins << " wins";
    ToMenu();
  }
}

TEST_F(RatingScenario, UsesItsDownloadedTextsOnceTheyAreLoaded) {
  StartWith("");
  WaitUntil("the downloaded texts", HasDownloadedTexts);
  // The texts are already there, but Japanese needs another font package. Until it arrives, the
  // prompt falls back to the game's texts, so that it doesn't need glyphs that aren't loaded.
  Texts().SetPreferredLanguage("ja_JP");
  EXPECT_FALSE(HasDownloadedTexts()) << "the Japanese fonts are still loading";
  WaitUntil("the Japanese fonts", HasDownloadedTexts);
  ToMenu();
  GetPrompt().ShowRateDialogForced(Placement::core);
  Wait(1);
  EXPECT_EQ(Read("rate"), "評価する");
}

TEST_F(RatingScenario, RejectsAndReportsPacksWithoutFonts) {
  StartWith("");
  WaitUntil("the downloaded texts", HasDownloadedTexts);
  auto& resources = ProjectContext::Get<content::ResourcesProvider>();
  RateUsFontPackages packages(Engine(), resources);
  EXPECT_TRUE(packages.GetResourcePath("rating/european"));
  TakeEvents();
  // This package has no fonts, so it must be refused, and it must not stay in the cache, where it
  // would be found again.
  EXPECT_FALSE(packages.GetResourcePath("rate_us_loc"));
  EXPECT_FALSE(resources.IsResourceCached("rate_us_loc"));
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason"), "read_exception");
  // The callback stands for success, so it must not run; the two seconds give the download time to
  // finish and report the error.
  packages.Download("rate_us_loc", [] { ADD_FAILURE() << "the pack was accepted"; });
  Wait(2);
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason"), "read_exception");
}

class SystemDialogs : public RatingScenario {
 protected:
  void SetUp() override { StartWith(""); }
  // Returns the calls that the simulated device receives, or "refused" if `provider` returns false.
  std::string ShowDialog(INativeRateUsProvider& provider) {
    constexpr int DelayMilliseconds = 250;
    auto& device = ProjectContext::Get<platform::SimulatedDevice>();
    device.TakeCalls();
    if (!provider.ShowRateDialog(DelayMilliseconds)) return "refused";
    std::string calls;
    for (const platform::NativeCall& call : device.TakeCalls()) calls += call.ToString();
    return calls;
  }
};

TEST_F(SystemDialogs, AreOnlyRequestedOnlineAndNeverOnIos) {
  auto& utils = ProjectContext::Get<platform::VardUtils>();
  NativeRateUsProviderAndroid android(utils);
  NativeRateUsProviderIos ios(utils);
  const std::string noCall;
  Do("network on");
  EXPECT_EQ(ShowDialog(android), "RateUs.ShowRateUsDialog()");
  // Online, this provider returns true without a call to the device, which differs from its
  // refusal offline.
  EXPECT_EQ(ShowDialog(ios), noCall);
  Do("network off");
  EXPECT_EQ(ShowDialog(android), "refused");
  EXPECT_EQ(ShowDialog(ios), "refused");
}

TEST_F(SystemDialogs, AreShownOfflineByTheMockProvider) {
  NativeRateUsProviderMock mock(ProjectContext::Get<platform::VardUtils>());
  Do("network off");
  // Unlike the Android provider, this one ignores the network, and it passes the delay on to the
  // device.
  EXPECT_EQ(ShowDialog(mock), R"(Rate.RateDialogShow({"show_delay_ms":250}))");
}

TEST_F(RatingScenario, UsesTheGamesTextsWhileTheServerFails) {
  ExpectError("damaged package: rate_us_loc");
  for (const std::string failure : {"500", "hang", "cut", "garbage"}) {
    setup.features = {{"rating"}};
    Launch();
    // The failure has to be set between the launch and the start screen, before the texts have
    // been loaded.
    Do("fail cdn " + failure);
    WaitForScreen("start");
    Wait(3);
    EXPECT_FALSE(HasDownloadedTexts()) << failure;
    GetPrompt().ShowRateDialogForced(Placement::core);
    Wait(1);
    EXPECT_EQ(Read("rate"), "Rate the game");
    Kill();
  }
  Start();
  WaitUntil("the downloaded texts", HasDownloadedTexts);
}

TEST_F(RatingScenario, ReportsMissingFontsAndDownloadsThemAfterARestart) {
  StartWith("");
  WaitUntil("the downloaded texts", HasDownloadedTexts);
  // The server fails only after the first texts have arrived, so what is missing later is the font
  // package for Japanese.
  Do("fail cdn 404");
  TakeEvents();
  Texts().SetPreferredLanguage("ja");
  Wait(10);
  EXPECT_FALSE(HasDownloadedTexts());
  EXPECT_THAT(Do("events").ToText(), HasSubstr("Failed to download RateUs font file rating/world"));
  Quit();
  // The language was kept over the restart, so this start needs the Japanese fonts at once; the
  // slow server delays them but doesn't fail.
  Launch();
  Do("fail cdn slow");
  WaitForScreen("start");
  WaitUntil("the downloaded texts", HasDownloadedTexts);
  EXPECT_EQ(Texts().CurrentController().GetActual(), "ja");
}

TEST_F(RatingScenario, ReportsMissingInternetIfTheIosDialogIsNotShown) {
  StartWith(R"("rate_us_impression": "0", "rate_us_custom_ui": false)");
  NativeRateUsProviderIos system(ProjectContext::Get<platform::VardUtils>());
  // A second controller is built on the rules and texts of the game, so that the iOS provider can
  // be tested in its place. Its refusal is reported as no_internet, while the game's own
  // controller reports other when it is offline.
  RateUsController prompt({GetRules(), system, Texts(), ProjectContext::Get<RateUsUiAdapter>()});
  Do("network off");
  EXPECT_FALSE(prompt.ShowRateDialog(Placement::core));
  EXPECT_EQ(TakeEvents("rate_us_failed").at(0).Get("reason"), "[no_internet]");
  Do("network on");
  EXPECT_TRUE(prompt.ShowRateDialog(Placement::core));
}

class RatingPages : public RatingScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(RatingPages, AreShownWithoutErrors) {
  // The player has to be chosen before the start, which takes it from the setup.
  setup.player = &GetParam();
  StartWith("");
  WaitUntil("the downloaded texts", HasDownloadedTexts);
  GetPrompt().ShowRateDialogForced(Placement::core);
  Wait(1);
  SaveScreenshot("rating_" + GetParam().name);
  Tap("close");
  EXPECT_EQ(Screen(), "start");
}
INSTANTIATE_TEST_SUITE_P(Players, RatingPages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace rating
