#include "core/saves/application_folders.h"
#include "features/daily/screens/results/lose_screen.h"
#include "tests/features/daily/daily_scenario.h"
#include "ui/windows/windows_manager.h"

namespace daily {

namespace {

constexpr int MonthsInCalendar = 4;  // December 2025 to March 2026
const std::string March = "3_2026";

// In these tests, the game must download a month's pack before the player can play one of its days.
class DownloadScenario : public DailyScenario {
 protected:
  void StartWithoutPackages() {
    StartInMenu();
    Module().Settings.UseLocalVdr = false;
    TakeEvents();
  }
  static bool HasPack(const std::string& month) { return Module().Cache.IsPackExist(month); }
  // Expects that the daily challenge shows and hides a loading screen exactly once. The game logs an error
  // each time, because normally all packs are built in, and no loading screen is needed.
  void ExpectOneLoadingScreen() {
    ExpectError("show loading screen");
    ExpectError("hide loading screen");
  }
};

TEST_F(DownloadScenario, PlayButtonDownloadsTheMonthAndStartsTheLevel) {
  StartWithoutPackages();
  OpenCalendar();
  Do("fail daily slow");  // delays the downloads
  Tap("play", 2);
  EXPECT_TRUE(Sees("popover"));
  SaveScreenshot("daily_loading");
  GetTo("st_game");
  Do("fail all none");
  const auto downloadStarts = TakeEvents("dc_download_pack_start");
  ASSERT_EQ(static_cast<int>(downloadStarts.size()), MonthsInCalendar);
  EXPECT_EQ(downloadStarts[0].Get("month"), "2026_03") << "the month of the level comes first";
}

TEST_F(DownloadScenario, OnlyMonthsInTheCalendarHaveResources) {
  StartWithoutPackages();
  Module().Resources.DownloadContent();
  Wait(3);
  const base::DateTime dayInFirstMonth(2025, 12, 5), dayBeforeFirstMonth(2025, 11, 5);
  EXPECT_EQ(Challenge().GetResourceString(dayInFirstMonth, "about"), "{\"puzzles\": \"built-in\"}\n");
  EXPECT_FALSE(Challenge().GetResourceBytes(dayBeforeFirstMonth, "about"));
}

// If a month's pack is downloaded again, the new file is stored next to the current one. It replaces the
// current file the next time `DownloadContent` runs.
TEST_F(DownloadScenario, AnUpdatedPackReplacesTheCurrentOneAtTheNextDownload) {
  StartWithoutPackages();
  Module().Resources.DownloadContent();
  Wait(3);
  ASSERT_TRUE(HasPack(March));
  TakeEvents();
  Challenge().ForceUpdateContentForMonth({2026, 3, 1});
  Wait(1);
  EXPECT_TRUE(Module().Cache.HasUpdate(March));
  Module().Resources.DownloadContent();
  Wait(1);
  EXPECT_FALSE(Module().Cache.HasUpdate(March));
  EXPECT_EQ(TakeEvents("dc_download_pack_start").size(), 1u);
}

TEST_F(DownloadScenario, FailedDownloadsEndTheWaitAndCanBeRetried) {
  Launch();
  // Truncate the responses from the start. If the game already had the lists of packs, the server would send
  // empty responses, which can't be truncated.
  Do("fail daily cut");
  WaitForScreen("start");
  Module().Settings.UseLocalVdr = false;
  OpenCalendar();
  struct Failure {
    std::string command;
    std::string reason;
    double secondsUntilAllMonthsFailed = 3;
  };
  for (const auto& [command, reason, secondsUntilAllMonthsFailed] : {Failure{"network off", "no_internet"},
                                                                     {"fail daily 500", "no_content"},
                                                                     {"fail daily hang", "no_content"},
                                                                     {"fail daily cut", "no_content"},
                                                                     {"fail daily garbage", "no_content"},
                                                                     {"fail cdn 404", "no_content"},
                                                                     {"fail cdn garbage", "no_content"},
                                                                     {"fail cdn hang", "no_content", 28}}) {
    SCOPED_TRACE(command);
    Do(command);
    ExpectError("request level start error");
    Tap("play");
    std::vector<std::string> reportedReasons;
    const auto isFailureReported = [&] {
      reportedReasons = Reported("dc_no_content", "reason");
      return !reportedReasons.empty();
    };
    WaitUntil("the failure is reported", isFailureReported, 40);
    EXPECT_EQ(reportedReasons.at(0), reason);
    Wait(secondsUntilAllMonthsFailed);
    EXPECT_FALSE(Sees("spinner"));
    Do("network on");
    Do("fail all none");
  }
  Tap("play");
  GetTo("st_game");
}

TEST_F(DownloadScenario, DownloadsTimeOutAfterThreeSeconds) {
  StartWithoutPackages();
  Do("fail cdn hang");
  Module().Resources.DownloadContent();
  WaitUntil("the request", [&] { return !TakeEvents("dc_download_pack_start").empty(); });
  Wait(2.5);
  EXPECT_TRUE(TakeEvents("dc_download_pack_finish").empty());
  Wait(1);
  EXPECT_EQ(TakeEvents("dc_download_pack_finish").at(0).Get("error"), "timeout");
}

TEST_F(DownloadScenario, ReportsAWrongDeviceDateAsTheReason) {
  StartWithoutPackages();
  Do("fail cdn 500");
  const double hundredDays = 100 * test::Day;
  Do("clock " + std::to_string(hundredDays));
  Wait(3);
  ExpectOneLoadingScreen();
  ExpectError("request level start error");
  Tap("banner_daily", 3);
  EXPECT_EQ(TakeEvents("dc_no_content").at(0).Get("reason"), "incorrect_date");
}

TEST_F(DownloadScenario, ASecondTapIsIgnoredAndTheLevelDoesNotStartAfterThePlayerLeftTheMenu) {
  StartWithoutPackages();
  Do("fail daily slow");
  ExpectOneLoadingScreen();
  Tap("banner_daily");
  Tap("banner_daily");
  constexpr double SecondsUntilPackIsDownloaded = 10;
  Tap("tab_me", SecondsUntilPackIsDownloaded);
  EXPECT_TRUE(HasPack(March));
  EXPECT_EQ(Screen(), "me");
}

TEST_F(DownloadScenario, PacksThatCannotBeSavedCountAsFailedDownloads) {
  StartWithoutPackages();
  const base::Path packFile = Module().Cache.GetPath(March);
  base::MakeFolder(packFile / "in the way");
  int downloadedPacks = 0;
  const auto subscription =
      Module().Resources.OnVdrDownloaded().Subscribe([&](const std::string&) { ++downloadedPacks; });
  Module().Resources.DownloadContent();
  Wait(3);
  EXPECT_EQ(downloadedPacks, MonthsInCalendar - 1);
  EXPECT_TRUE(Module().Resources.LastErrorPopupData());
}

TEST_F(DailyScenario, DownloadsTheNextMonthFromTheTwentiethOn) {
  SetNow({2026, 3, 19, 12, 0, 0, base::DateKind::Utc});
  StartInMenu();
  Wait(1);
  EXPECT_FALSE(Module().Resources.ContentExists("4_2026"));
  StayAwayFor(test::Day);
  Wait(1);
  ASSERT_TRUE(Module().Resources.ContentExists("4_2026"));
  EXPECT_EQ(Module().Resources.GetContentByDate("4_2026")->award_id, 202604u);
  EXPECT_EQ(Module().Game.AwardsManager.GetChallengesAwards().size(), 4u) << "April has not begun";
}

TEST_F(DailyScenario, CupLoadsWhenTheDeviceIsOnlineAgain) {
  setup.options = "--offline";
  StartInMenu();
  OpenCalendar();
  WaitFor("No connection");
  Wait(0.5);
  SaveScreenshot("daily_offline");
  constexpr double UntilToastHasClosed = 7;
  Tap("previous_month", UntilToastHasClosed);
  EXPECT_EQ(TakeEvents("dc_toast_show").size(), 1u) << "the next missing cup opens no second toast";
  EXPECT_TRUE(Sees("cup/placeholder"));
  Do("network on");
  WaitUntil(
      "the placeholder gone", [&] { return !Sees("cup/placeholder"); }, 70);
}

TEST_F(DailyScenario, ShowsOneToastForAMissingCup) {
  Launch();
  Do("fail cdn hang");
  WaitForScreen("start");
  OpenCalendar();
  WaitFor("toast");
  Tap("toast/close", 2);
  EXPECT_FALSE(Sees("toast")) << "no second toast opens for the same cup";
  EXPECT_EQ(Reported("dc_toast_show", "type"), std::vector<std::string>{"error"});
}

TEST_F(DailyScenario, OfflineToastReplacesTheErrorToast) {
  Launch();
  Do("fail cdn hang");
  WaitForScreen("start");
  OpenCalendar();
  WaitFor("Couldn’t load trophy");
  Do("network off");
  Wait(1.5);
  EXPECT_TRUE(Sees("No connection"));
  EXPECT_THAT(Reported("dc_toast_show", "type"), testing::ElementsAre("error", "offline"));
}

TEST_F(DailyScenario, RepeatedOfflineUpdatesRequestTheServerDateOnce) {
  setup.options = "--offline";
  StartInMenu();
  for (int run = 0; run < 5; ++run) Module().Resources.DownloadContent();
  Do("network on");
  Wait(35);
  const core::Json response = Do("requests");
  const auto isDateRequest = [](const core::Json& request) {
    return request.Get("url").AsText()->ends_with("/current-date");
  };
  EXPECT_EQ(std::ranges::count_if(response.Get("requests").Items(), isDateRequest), 1);
}

TEST_F(DailyScenario, ReportsTheErrorInEachInvalidMonth) {
  StartInMenu();
  Module().Settings.UseLocalVdr = false;
  using Content = DailyChallengeContent;
  const auto makeContent = [](std::string month) {
    return Content{.date = std::move(month), .dc_path = "path", .updated_at = "version", .award_id = 1};
  };
  Content withoutAward = makeContent("5_2024"), withoutVersion = withoutAward, withoutPath = withoutAward;
  withoutAward.award_id = 0;
  withoutVersion.updated_at = "";
  withoutPath.dc_path = "";
  struct Case {
    Content content;
    bool isValid;
    std::string message;
  };
  const Case cases[]{{makeContent("5-2024"), false, "5:date=5-2024"},
                     {makeContent("300_2024"), false, "5:dateParts[0]=300"},
                     {makeContent("13_2024"), false, "5:month=13"},
                     {makeContent("5_10000"), false, "5:year=10000"},
                     {makeContent(std::string(40, 'x')), false, "5:date=xxxxxxxxxxxxxxxxxxxxxxxxx"},
                     {withoutAward, true, "5:award_id=0"},
                     {withoutVersion, false, "5:updated_at="},
                     {withoutPath, false, "5:dc_path="}};
  for (const auto& [content, isValid, message] : cases) {
    TakeEvents();
    EXPECT_EQ(Module().Backend.ValidateContent(content), isValid) << message;
    EXPECT_EQ(TakeEvents("dc_error").at(0).Get("message"), message);
  }
}

TEST_F(DailyScenario, LoseScreenShowsProgressAndLeadsToTheCalendar) {
  StartInMenu();
  bool hasLeft = false;
  DailyChallengeLoseScreenSettings settings;
  settings.Progress = 0.456f;
  settings.OnOpenDailyChallengeCalendar = [&](const auto&) { hasLeft = true; };
  Challenge().WindowsManager().Open<DailyChallengeLoseScreen>(settings);
  Wait(1);
  SaveScreenshot("daily_lose");
  EXPECT_TRUE(Sees("45% solved"));
  Back();
  EXPECT_TRUE(hasLeft);
  const auto closeEvents = TakeEvents("dc_lose_screen_close");
  ASSERT_EQ(closeEvents.size(), 1u);
  EXPECT_EQ(closeEvents[0].Get("action"), "back");
}

}  // namespace

}  // namespace daily
