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
    PopupIds seen;
    const auto isFree = [this] { return Screen() == "start" || Screen().find("_win") != std::string::npos; };
    for (Wait(6); !isFree() && seen.size() < 10; Wait(3)) {
      seen.push_back(Screen());
      CanTap("close") ? Tap("close") : CanTap("ok") ? Tap("ok") : Back();
    }
    return seen;
  }
  PopupIds WinAndListen() {
    GetTo("st_game");
    Win();
    return ClosePopups();
  }
};

struct WinSituation {
  std::string name;
  std::string values;
  std::vector<PopupIds> afterEachWin;
};
void PrintTo(const WinSituation& situation, std::ostream* out) {
  *out << situation.name;
}

std::string HardOpensAfter(int wins) {
  return R"("difficulty_unlock": {"Enabled": 1, "OpenHardLvl": )" + std::to_string(wins) + "}, ";
}

// The first and the fourth win earn an avatar. If several popups are due after a win, only one opens. The
// others are dropped, except for the rating question, which opens after a later win.
const std::vector<WinSituation> WinSituations{
    {"Shipped", "", {{NewAvatar}, {}}},
    {"RatingBeforeAvatar", R"("rate_us_impression": "1")", {{RatingQuestion}, {}}},
    {"UnlockBeforeRating",
     HardOpensAfter(1) + R"("rate_us_impression": "1")",
     {{Unlocked}, {RatingQuestion}}},
    {"PromotionBeforeAll",
     HardOpensAfter(3) + R"("rate_us_impression": "3", "cross_promo_bramble_enabled": 1)",
     {{NewAvatar}, {}, {Promotion}, {RatingQuestion}}},
};

class PopupsAfterWins : public PopupsScenario, public testing::WithParamInterface<WinSituation> {};

TEST_P(PopupsAfterWins, OnlyTheMostImportantComes) {
  Start({.overlay = R"({"values": {)" + GetParam().values + "}}"});
  NewGame("medium");
  std::vector<PopupIds> seen{WinAndListen()};
  // Start the next level from the win screen. The main menu would show the promotion too early.
  while (seen.size() < GetParam().afterEachWin.size()) {
    Tap("buttons/new_game");
    Tap("difficulty_medium");
    seen.push_back(WinAndListen());
  }
  EXPECT_EQ(seen, GetParam().afterEachWin);
}
INSTANTIATE_TEST_SUITE_P(Situations, PopupsAfterWins, testing::ValuesIn(WinSituations),
                         testing::PrintToStringParamName());

TEST_F(PopupsScenario, ADailyChallengeHasTheRatingUnderItsOwnName) {
  Start({.overlay = R"({"values": {"rate_us_impression": "1"}})"});
  ToMenu();
  Tap("tab_me");
  Tap("tab_daily");
  GetTo("dc_calendar");
  Tap("play");
  EXPECT_THAT(WinAndListen(), ElementsAre(RatingQuestion));
  EXPECT_EQ(TakeEvents("rate_us_display").at(0).Get("placement"), "dc");
}

TEST_F(PopupsScenario, TheFirstSeasonalKillerWinHasThePromotion) {
  Start({.overlay = R"({"values": {"rate_us_impression": "1", "cross_promo_bramble_enabled": 1}})"});
  ToMenu();
  Do("link vardimontsudoku://universal");
  GetTo("event_screen");
  Tap("level_1");
  EXPECT_THAT(WinAndListen(), ElementsAre(Promotion));
}

TEST_F(PopupsScenario, ALinkLeadsToItsFeatureButNeverPastAPopup) {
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
TEST_F(PopupsScenario, TheMenuLetsTheLinkGoFirstThatStartedTheGame) {
  const std::string byLink = R"({"link": "vardimontsudoku://tournaments"})";
  Start({.overlay = byLink});
  Do("fail cdn slow");
  Do("away 1");
  WaitForScreen("tournaments_tutorial_popup", 6);
  EXPECT_THAT(Stack(), ElementsAre("start", "tournaments_calibration", "tournaments_tutorial_popup"));
  test::PageThroughTournamentTutorial(*this);
  Tap("back");
  EXPECT_THAT(ClosePopups(), ElementsAre("user_progress_popup"));

  setup.overlay.clear();
  KillAndStart(13 * test::Day);  // the game downloads the data of that week's tournament
  Wait(3);
  setup.overlay = byLink;
  KillAndStart(test::Day);
  Wait(2);
  EXPECT_THAT(Stack(), ElementsAre("start", "tournaments_calibration"));
  Tap("back");
  EXPECT_THAT(ClosePopups(), ElementsAre("nothing_finished_event_popup"));
}

TEST_F(PopupsScenario, WhoDoesNotWaitForTheLinkIsToldTheNewsLater) {
  Start({.overlay = R"({"link": "vardimontsudoku://tournaments"})", .options = "--offline"});
  Wait(1);
  Tap("start", 8);
  EXPECT_EQ(Screen(), "action_screen");
  Back();
  EXPECT_THAT(ClosePopups(), ElementsAre("user_progress_popup"));
}

TEST_F(PopupsScenario, TheMenuTellsAllItsNewsInTheirOrderAndOnce) {
  Start({.overlay = R"({"values": {"userprogress_type": 0}})"});
  ToMenu();
  Tap("banner_season");
  GetTo("event_screen");
  Tap("level_1");
  WinAndListen();
  Tap("buttons/new_game");
  GetTo("event_screen");
  ToMenu();
  Tap("play_today");
  WinAndListen();
  ToMenu();
  test::AddTournamentScore(*this, 900'000);  // enough points for a trophy
  Kill();

  Later(14 * test::Day + test::Hour);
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
