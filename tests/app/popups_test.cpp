// Tests which popup opens when several features want to show one. All features are enabled.
#include "tests/features/tournaments/competitor.h"
#include "tests/support/scenario.h"

namespace app {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using PopupIds = std::vector<std::string>;

constexpr auto NewAvatar = "avatars_reward_screen", Unlocked = "unlock_difficulty_popup",
               Promotion = "cross_promo_bramble", RatingQuestion = "rate_us";

class PopupsScenario : public test::ScenarioTest {
 protected:
  // Closes all popups that open by themselves, until only the main menu or a win screen remains. Returns the
  // screen ids of the closed popups.
  PopupIds ClosePopups() {
    PopupIds closedPopups;
    const auto isPopupOpen = [this] {
      return Screen() != "start" && Screen().find("_win") == std::string::npos;
    };
    Wait(6);
    while (isPopupOpen() && closedPopups.size() < 10) {
      closedPopups.push_back(Screen());
      if (CanTap("close"))
        Tap("close");
      else if (CanTap("ok"))
        Tap("ok");
      else
        Back();
      Wait(3);
    }
    return closedPopups;
  }
  PopupIds WinAndClosePopups() {
    GetTo("st_game");
    Win();
    return ClosePopups();
  }
};

struct PopupCase {
  std::string name;
  std::string values;
  std::vector<PopupIds> afterEachWin;
};
void PrintTo(const PopupCase& popupCase, std::ostream* out) {
  *out << popupCase.name;
}

std::string HardOpensAfter(int wins) {
  return R"("difficulty_unlock": {"Enabled": 1, "OpenHardLvl": )" + std::to_string(wins) + "}, ";
}

// The first and the fourth win earn an avatar. If several popups are due after a win, only one opens. The
// others are dropped, except for the rating question, which opens after a later win.
const std::vector<PopupCase> PopupCases{
    {"Shipped", "", {{NewAvatar}, {}}},
    {"RatingBeforeAvatar", R"("rate_us_impression": "1")", {{RatingQuestion}, {}}},
    {"UnlockBeforeRating",
     HardOpensAfter(1) + R"("rate_us_impression": "1")",
     {{Unlocked}, {RatingQuestion}}},
    {"PromotionBeforeAll",
     HardOpensAfter(3) + R"("rate_us_impression": "3", "cross_promo_bramble_enabled": 1)",
     {{NewAvatar}, {}, {Promotion}, {RatingQuestion}}},
};

class PopupsAfterWins : public PopupsScenario, public testing::WithParamInterface<PopupCase> {};

TEST_P(PopupsAfterWins, OnlyTheMostImportantOneOpens) {
  Start({.overlay = R"({"values": {)" + GetParam().values + "}}"});
  NewGame("medium");
  std::vector<PopupIds> popupsAfterEachWin{WinAndClosePopups()};
  while (popupsAfterEachWin.size() < GetParam().afterEachWin.size()) {
    // Start the next level from the win screen. The main menu would show the promotion too early.
    Tap("buttons/new_game");
    Tap("difficulty_medium");
    popupsAfterEachWin.push_back(WinAndClosePopups());
  }
  EXPECT_EQ(popupsAfterEachWin, GetParam().afterEachWin);
}
INSTANTIATE_TEST_SUITE_P(Cases, PopupsAfterWins, testing::ValuesIn(PopupCases),
                         testing::PrintToStringParamName());

TEST_F(PopupsScenario, TheRatingQuestionIsReportedWithThePlacementOfADailyChallenge) {
  Start({.overlay = R"({"values": {"rate_us_impression": "1"}})"});
  ToMenu();
  Tap("tab_me");
  Tap("tab_daily");
  GetTo("dc_calendar");
  Tap("play");
  EXPECT_THAT(WinAndClosePopups(), ElementsAre(RatingQuestion));
  EXPECT_EQ(TakeEvents("rate_us_display").at(0).Get("placement"), "dc");
}

TEST_F(PopupsScenario, ThePromotionOpensAfterTheFirstKillerWinInASeason) {
  Start({.overlay = R"({"values": {"rate_us_impression": "1", "cross_promo_bramble_enabled": 1}})"});
  ToMenu();
  Do("link vardimontsudoku://universal");
  GetTo("event_screen");
  Tap("level_1");
  EXPECT_THAT(WinAndClosePopups(), ElementsAre(Promotion));
}

TEST_F(PopupsScenario, ALinkOpensItsFeatureUnlessAPopupIsOpen) {
  Start();
  WaitForScreen("user_progress_popup");
  Do("link vardimontsudoku://tournaments");
  EXPECT_THAT(ClosePopups(), ElementsAre("user_progress_popup"));
  for (const auto& [link, screen] : {std::pair{"tournaments", "tournaments"},
                                     {"liveops", "event_screen"},
                                     {"universal", "event_screen"}}) {
    ToMenu();
    Do(std::string("link vardimontsudoku://") + link);
    Wait(3);
    EXPECT_THAT(Stack(), testing::Contains(testing::StartsWith(screen))) << link;
  }
}

// A tournament link starts the game twice: first for a new player whose tournament pack is still being
// downloaded, and later on a day when other popups are due.
TEST_F(PopupsScenario, TheLinkThatStartedTheGameOpensBeforeAllPopups) {
  const std::string byLink = R"({"link": "vardimontsudoku://tournaments"})";
  Start({.overlay = byLink});
  Do("fail cdn slow");
  Do("away 1");  // the player leaves the game for a second
  WaitForScreen("tournaments_tutorial_popup", 6);
  EXPECT_THAT(Stack(), ElementsAre("start", "tournaments_calibration", "tournaments_tutorial_popup"));
  test::PageThroughTournamentTutorial(*this);
  Tap("back");
  EXPECT_THAT(ClosePopups(), ElementsAre("user_progress_popup"));

  setup.overlay.clear();
  KillAndStart(13 * test::Day);
  Wait(3);  // the game downloads the data of that week's tournament
  setup.overlay = byLink;
  KillAndStart(test::Day);
  Wait(2);
  EXPECT_THAT(Stack(), ElementsAre("start", "tournaments_calibration"));
  Tap("back");
  EXPECT_THAT(ClosePopups(), ElementsAre("nothing_finished_event_popup"));
}

TEST_F(PopupsScenario, PopupsOpenLaterIfThePlayerDoesNotWaitForTheLink) {
  Start({.overlay = R"({"link": "vardimontsudoku://tournaments"})", .options = "--offline"});
  Wait(1);
  Tap("start", 8);
  EXPECT_EQ(Screen(), "action_screen");
  Back();
  EXPECT_THAT(ClosePopups(), ElementsAre("user_progress_popup"));
}

TEST_F(PopupsScenario, TheMenuShowsAllDuePopupsOnceInAFixedOrder) {
  Start({.overlay = R"({"values": {"userprogress_type": 0}})"});
  ToMenu();
  Tap("banner_season");
  GetTo("event_screen");
  Tap("level_1");
  WinAndClosePopups();
  Tap("buttons/new_game");
  GetTo("event_screen");
  ToMenu();
  Tap("play_today");
  WinAndClosePopups();
  ToMenu();
  test::AddTournamentScore(*this, 900'000);  // enough points for a trophy
  Kill();

  StayAwayFor(14 * test::Day + test::Hour);
  Start({.overlay = R"({"server": {"tournaments": {"has_max_score": false}},)"
                    R"( "values": {"cross_promo_bramble_enabled": 1},)"
                    R"( "groups": {"ab_native_engine_old": "ab_native_engine_old_on"}})",
         .options = "--start classic easy"});
  GetTo("st_game");
  Tap("header/back");
  // The result of the puzzle of the day ("sd_completed_popup") has a higher priority than the tournament
  // popup. It opens later anyway, because the game must check the connection first.
  EXPECT_THAT(ClosePopups(), ElementsAre("new_levels", "tournaments_finish_award", "sd_completed_popup",
                                         "user_progress_popup", Promotion, "partially_finished_event_popup"));
  setup.options = {};
  KillAndStart();
  EXPECT_THAT(ClosePopups(), IsEmpty());
}

}  // namespace
}  // namespace app
