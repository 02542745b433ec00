// Tests awards together with all other features, for example avatars, a seasonal event, and the calendar,
// which awards cups.
#include "base/files.h"
#include "tests/features/awards/collector.h"
#include "tests/features/seasons/screens_scenario.h"

namespace awards {
namespace {

using testing::ElementsAre;

// Combines the helpers of the seasons scenario with steps through the me tab, the calendar and the
// daily challenge.
class AwardsWithAllFeatures : public testing::Test, public test::SeasonScreensScenario {
 protected:
  // The tab may still show a page from an earlier visit, which hides the button of the wanted
  // page. In that case it goes back first.
  void OpenPageOfMeTab(const std::string& page) {
    ToMenu();
    Tap("tab_me");
    const bool isOtherPageOpen = !CanTap(page);
    if (isOtherPageOpen) Tap("back");
    Tap(page, 2);
  }
  void OpenMonthOfCup(const std::string& cup) {
    Tap(cup, 2);
    GetTo("dc_calendar");
  }
  void WinDailyChallengeAndSelectAvatar() {
    ToMenu();
    Tap("banner_daily");
    GetTo("st_game");
    Win();
    WaitForScreen("avatars_reward_screen");
    Tap("apply", 1);
    EXPECT_EQ(Screen(), "dc_win_screen");
    EXPECT_TRUE(Sees("0 of 3"));
    Tap("ok", 3);
    GetTo("dc_calendar");
  }
  // Deletes the player's files except for the user id. Keeps the files of the simulated servers, which are in
  // the same folder.
  void DeletePlayerFilesExceptUserId() {
    // The id has to be read before its file is deleted below.
    const base::Path deviceFile = Folder() / "native" / "memory.json";
    const core::Json deviceData = core::Json::Parse(base::ReadText(deviceFile).value()).value();
    const std::string userId = deviceData.Get("euid").ToText();
    // The list is complete before anything is deleted, because it is unspecified whether a
    // directory iterator notices changes made during the iteration.
    const std::vector<base::Path> playerFiles(std::filesystem::directory_iterator(Folder()), {});
    for (const base::Path& file : playerFiles)
      if (file.filename() != "servers") std::filesystem::remove_all(file);
    base::MakeFolder(deviceFile.parent_path());
    // The id is inserted without adding quotes, so ToText() must return it as JSON text.
    ASSERT_TRUE(base::WriteFileSafely(deviceFile, base::AsBytes(R"({"euid": )" + userId + "}")));
  }
};

TEST_F(AwardsWithAllFeatures, TheUserIdRestoresCupsMedalsAndAvatars) {
  Start();
  WinDailyChallengeAndSelectAvatar();
  Tap("tab_main", 2);
  CompleteLevels(1, 7);
  test::SetCupProgress(2026, 2, 28);
  // Gives the game time to upload the new awards, since the servers hold the only copy after the
  // files are deleted.
  Wait(1);
  const std::string medal = "award_" + std::to_string(test::Awards().GetEventsAwards().at(0).AwardId);
  Kill();
  DeletePlayerFilesExceptUserId();
  // After 200 days, the dates below can only be right if the original times were restored instead
  // of the current one.
  StayAwayFor(200 * test::Day);

  Start();
  OpenPageOfMeTab("me_avatars");
  EXPECT_THAT(Texts("avatar_1"), ElementsAre("Received", "03/10/2026"));
  OpenPageOfMeTab("me_awards");
  // The cups of later months precede February, so the list has to scroll to it.
  Do("reveal award_202602");
  Wait(1);
  EXPECT_THAT(Texts("award_202602"), ElementsAre("February", "Completed"));
  SaveScreenshot("restored-cups");
  Tap("awards_tab_events", 2);
  EXPECT_THAT(Texts(medal), ElementsAre("Bronze Acorn", "03/10/2026"));
  SaveScreenshot("restored-medal");
}

TEST_F(AwardsWithAllFeatures, ACupCountsWonDailyChallengesAndOpensItsMonth) {
  Start();
  WinDailyChallengeAndSelectAvatar();
  Tap("tab_me", 2);  // leaves the scene of the level, so that the profile opens over the menu
  Tap("me_awards", 1);
  EXPECT_THAT(Texts("award_202603"), ElementsAre("March", "1 of 31"));
  OpenMonthOfCup("award_202601");
  EXPECT_THAT(Stack(), ElementsAre("dc_calendar")) << "the menu must be closed";
  EXPECT_EQ(Read("month_name"), "January 2026");
}

TEST_F(AwardsWithAllFeatures, ACupInTheAwardsWindowOpensItsMonth) {
  // This configuration opens the awards as a window from the menu, so closing the calendar must
  // lead back to "start" alone.
  const std::string configWithoutMeTab = "returning";
  Start({.config = configWithoutMeTab});
  ToMenu();
  Tap("awards", 1);
  OpenMonthOfCup("award_202602");
  EXPECT_EQ(Read("month_name"), "February 2026");
  Tap("tab_main", 1);
  GetTo("start");
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

TEST_F(AwardsWithAllFeatures, ARunningGameGetsTheCupsOfNewMonths) {
  Start();
  ToMenu();
  // The game is not restarted. The simulated date is March 10, 2026, and 90 days later it is June
  // 8, so a cup for June with 30 days must appear.
  StayAwayFor(90 * test::Day);
  Wait(3);
  OpenPageOfMeTab("me_awards");
  EXPECT_THAT(Texts("award_202606"), ElementsAre("June", "0 of 30"));
}

}  // namespace
}  // namespace awards
