#include "core/services/project_context.h"
#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/awards/awards_manager.h"
#include "features/events/public_api.h"
#include "features/team_race/race_event.h"
#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_pieces.h"
#include "servers/frame/built_in_servers.h"
#include "tests/support/live_events.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"
#include "ui/packs/pack.h"

namespace team_race {
namespace {

using core::ProjectContext;
using test::Day;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr int FirstRace = 2931;  // from Monday, 9 March, to Saturday, 14 March 2026, 08:00 UTC

class RaceScenario : public test::ScenarioTest {
 protected:
  RaceScenario() {
    setup.features = {{"me", "awards", "events", "team_race"}};
    SetListedRace(R"({"wins": 0})");
  }
  void SetListedRace(const std::string& listed, const std::string& service = "{}") {
    setup.overlay = R"({"server": {"events": {"croco": null, "book": null, "race": )" + listed +
                    R"(}, "race": )" + service + "}}";
  }
  void StartToBanner() {
    Start();
    ToMenu();
    WaitFor("banner_team_race");
    Wait(1);
  }
  void OpenWithTutorial() {
    Tap("banner_team_race");
    WaitForScreen("tr_tutorial_screen");
    GetTo("tr_event_screen");
  }
  // Starts a level from the race screen and wins it.
  void WinItsLevel() {
    Tap("play");
    GetTo("st_game");
    Win();
    GetTo("st_win");
  }
  static std::shared_ptr<TeamRaceEvent> Race(int round = FirstRace) {
    return test::EventOfRound<TeamRaceEvent>(events::EventCoreType::TeamRace, round);
  }
  static std::uint32_t OwnScore() {
    const RankedPlayers players = RankPlayers(Race()->Response());
    return players.at(static_cast<std::size_t>(FindPlayerIndex(players))).Score;
  }
  // Reports a finished level with `score` points, without playing it.
  void CountLevel(int score) {
    ProjectContext::Get<events::EventsController>().PublicApi().AnyLevelCompleted({.Score = score});
    Wait(0.5);
  }
  static std::vector<std::uint32_t> Medals() {
    std::vector<std::uint32_t> places;
    for (const auto& award : ProjectContext::Get<awards::AwardsManager>().GetEventsAwards())
      if (award.AwardId / 100 == servers::MedalId(servers::MedalKind::TeamRace, FirstRace) / 100)
        places.push_back(award.AwardId % 100);
    std::ranges::sort(places);
    return places;
  }

  void StartInTheLastMinute() {
    Kill();
    SetNow(base::DateTime(2026, 3, 14).AddSeconds(8 * test::Hour - test::Minute));
    StartToBanner();
  }
};

TEST_F(RaceScenario, TheMenuOpensEvenIfTheRaceEndsWhileItsScreenFadesOut) {
  StartToBanner();
  OpenWithTutorial();
  Wait(1);
  Back(0.05);
  EXPECT_FALSE(Sees("tab_me")) << "the menu is still to come";
  Back(0);
  Race()->OnBannerHide();  // ends the race for the player
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(RaceScenario, ClosesItsScreenAndTutorialWhenItIsRetired) {
  StartToBanner();
  OpenWithTutorial();
  WinItsLevel();
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  Tap("info", 1);
  Race()->OnBannerHide();
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  NewGame();
}

TEST_F(RaceScenario, CanBeWonFromTheFirstBannerToTheMedals) {
  setup.features.reset();
  SetListedRace(R"({"wins": 1})");
  Start();
  ToMenu();
  EXPECT_FALSE(Sees("banner_team_race"));
  PlayAndWin();
  ToMenu();
  OpenWithTutorial();
  WinItsLevel();
  EXPECT_GT(OwnScore(), 0u);
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  Tap("back");
  WaitForScreen("st_win");
  ToMenu();

  CountLevel(400'000);
  Kill();
  Later(4 * Day);
  Start();
  GetTo("tr_event_reward");
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
  ToMenu();
  WaitUntil("the race is retired", [] { return !Race(); });
  Tap("tab_me");
  Tap("me_awards");
  Tap("awards_tab_events");
  WaitFor("award_" + std::to_string(servers::MedalId(servers::MedalKind::TeamRace, FirstRace, 1)));

  KillAndStart(2 * Day);
  ToMenu();
  Tap("banner_team_race");
  WaitForScreen("tr_event_screen");
  Wait(1);
  EXPECT_EQ(Screen(), "tr_event_screen") << "the tutorial is shown once";
  EXPECT_TRUE(Race(FirstRace + 1)->IsActive());
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
}

TEST_F(RaceScenario, CountsEachLevelOnceDespiteFailedRequests) {
  StartToBanner();
  std::uint32_t expected = 0;
  for (const char* trouble :
       {"network off", "fail race 500", "fail race hang", "fail race cut", "fail race garbage"}) {
    if (std::string_view(trouble).ends_with("garbage"))
      ExpectError("VardSerializer"), ExpectError("VardSerializer");
    Do(trouble);
    CountLevel(100);
    CountLevel(100);
    expected += 200;
    Kill();
    StartToBanner();
    EXPECT_EQ(OwnScore(), expected) << trouble;
    EXPECT_TRUE(Race()->Progress().CompletedLevels.empty()) << trouble;
  }
}

TEST_F(RaceScenario, TheWidgetWaitsForTheServerAndRetries) {
  StartToBanner();
  Do("fail race 500");
  PlayAndWin();
  WaitFor("race_offline");
  SaveScreenshot("widget-offline");
  Do("fail race slow");
  Tap("race_retry");
  EXPECT_TRUE(Sees("race_loading"));
  WaitFor("race_teams");
  EXPECT_GT(OwnScore(), 0u);
  Tap("race_open");
  WaitForScreen("tr_tutorial_screen");
  GetTo("tr_event_screen");
  Tap("play");
  GetTo("st_game");
}

TEST_F(RaceScenario, OpensOfflineWithSavedStandingsButNotIfTheServerHangs) {
  StartToBanner();
  Do("fail race hang");
  Tap("banner_team_race");
  EXPECT_EQ(Screen(), "vard_loading_screen");
  Wait(6);
  EXPECT_THAT(Reported("lo_screen", "type"), ElementsAre("g_event_no_connection"));
  ToMenu();

  Do("network off");
  Tap("banner_team_race");
  WaitForScreen("tr_tutorial_screen");
  Wait(1);
  for (int page = 0; page < 3; ++page) Tap("page_next");
  Wait(1);
  EXPECT_EQ(Reported("lo_screen", "type").back(), "g_event_no_connection");
  Tap("OK");
  EXPECT_EQ(Screen(), "tr_event_screen");
}

TEST_F(RaceScenario, ThePlayerCanReturnToTheMenuEvenIfTheServerHangs) {
  StartToBanner();
  OpenWithTutorial();
  const auto playAndLeave = [this] {
    Tap("play");
    GetTo("st_game");
    Tap("back", 3);
  };
  playAndLeave();
  ASSERT_EQ(Screen(), "tr_event_screen");
  Back();
  EXPECT_EQ(Screen(), "start");

  Tap("banner_team_race");
  WaitForScreen("tr_event_screen");
  Do("fail race hang");
  playAndLeave();
  Wait(4);
  Tap("OK");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(RaceScenario, ReportsOnboardingStepsOnce) {
  StartToBanner();
  OpenWithTutorial();
  Tap("back");
  Tap("banner_team_race");
  Tap("play");
  EXPECT_THAT(Reported("lo_onboarding", "step"), ElementsAre("1a", "2", "3", "3.1", "3.2", "3.3", "4"));
}

TEST_F(RaceScenario, TheLeaderboardRowMovesOnceFromItsLastSeenPlace) {
  StartToBanner();
  OpenWithTutorial();
  Tap("My team", 2);
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("12", "You", "0"));
  Tap("back");
  CountLevel(50'000);
  Race()->Progress().SeenPlayerRank = 40;  // a place in an earlier, longer leaderboard
  Tap("banner_team_race");
  Tap("My team");
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("12", "You", "50K"));
  Wait(1.6);
  SaveScreenshot("climbed");
  Wait(1);
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("1", "You", "50K"));
  EXPECT_EQ(Race()->Progress().SeenPlayerRank, 0);
}

TEST_F(RaceScenario, ShowsFourTeamsButNoWidget) {
  SetListedRace(R"({"wins": 0})", R"({"teams": 4})");
  StartToBanner();
  OpenWithTutorial();
  EXPECT_TRUE(Sees("lane_4/flight/flyer/rocket/hull"));
  EXPECT_FALSE(Sees("lane_5/flight/flyer/rocket/hull"));
  WinItsLevel();
  Wait(3);
  EXPECT_FALSE(Sees("Team Race"));
}

TEST_F(RaceScenario, ARaceListedBeforeItsStartAppearsOnTime) {
  SetNow(base::DateTime(2026, 3, 16, 5, 0, 0));
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  Later(4 * test::Hour);
  WaitFor("banner_team_race");
}

TEST_F(RaceScenario, ASilentRaceHasNoBanner) {
  SetListedRace(R"({"wins": 0})", R"({"silent": true})");
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  ProjectContext::Get<servers::BuiltInServers>().ServiceSettings() = core::Json();
  CountLevel(1);
  WaitFor("banner_team_race");
}

TEST_F(RaceScenario, KeepsUnsentLevelsIfItIsListedAgain) {
  StartToBanner();
  Do("network off");
  CountLevel(700);
  SetListedRace("null");
  for (int start = 0; start < 2; ++start) KillAndStart(test::Hour), ToMenu(), Wait(1);
  EXPECT_FALSE(Sees("banner_team_race"));
  SetListedRace(R"({"wins": 0})");
  Kill();
  Later(test::Hour);
  StartToBanner();
  EXPECT_EQ(OwnScore(), 700u);
}

TEST_F(RaceScenario, EndsWhileItsScreenIsOpen) {
  StartToBanner();
  StartInTheLastMinute();
  OpenWithTutorial();
  WaitForScreen("tr_event_next_time", 70);
  Wait(1);
  SaveScreenshot("next-time");
  Tap("ok");
  WaitForScreen("start");
  WaitUntil("the race is gone", [&] { return !Race() && !Sees("banner_team_race"); });
  EXPECT_TRUE(Medals().empty());
}

TEST_F(RaceScenario, EndsWhileItsScreenIsOpenOverTheWinScreen) {
  StartToBanner();
  StartInTheLastMinute();
  OpenWithTutorial();
  WinItsLevel();
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  WaitUntil(
      "the result", [] { return Race()->HasResult(); }, 70);
  Wait(1);
  Tap("ok");
  WaitForScreen("st_win");
  ToMenu();
  WaitUntil("the race is gone", [&] { return !Race() && !Sees("banner_team_race"); });
}

TEST_F(RaceScenario, ClosesItsScreenDaysAfterItsEnd) {
  StartToBanner();
  OpenWithTutorial();
  Tap("info");
  Later(6 * Day);
  WaitUntil("the race is gone", [] { return !Race(); });
  WaitForScreen("start");
  NewGame();
}

TEST_F(RaceScenario, ThePlayerCanLeaveTheLoadingScreenAndSwipeBetweenPages) {
  StartToBanner();
  Do("fail race slow");
  Tap("banner_team_race", 1);
  Tap("back", 5);
  EXPECT_EQ(Screen(), "start");
  Do("fail race none");
  OpenWithTutorial();
  TakeEvents();
  Do("drop lane_5 lane_1");
  Wait(2);
  EXPECT_TRUE(Sees("race_row_me"));
  EXPECT_TRUE(TakeEvents("lo_screen").empty());
  Tap("Teams");
  EXPECT_THAT(Reported("lo_screen_action", "action"), ElementsAre("teams"));
  Back();
  EXPECT_EQ(Screen(), "start");
}

TEST_F(RaceScenario, MoveRightEdgeToMovesOnlyTheRightEdge) {
  Start();
  engine::Node& node = Engine().GetScenes().PersistentRoot().AddChild("bar");
  node.SetSize({20, 10});
  MoveRightEdgeTo(node.Add<engine::EmptyGraphic>(), 30.4f, 0.2f, true);
  Wait(0.5);
  EXPECT_EQ(node.UpperRightOffset(), (base::Vec2{30, 5}));
  EXPECT_EQ(node.LowerLeftOffset(), (base::Vec2{-10, -5}));
}

TEST_F(RaceScenario, EndsDuringALevel) {
  StartToBanner();
  CountLevel(400'000);
  StartInTheLastMinute();
  OpenWithTutorial();
  Tap("play");
  GetTo("st_game");
  WaitUntil(
      "the result", [] { return Race()->HasResult(); }, 70);
  EXPECT_EQ(Screen(), "st_game");
  Win();
  GetTo("tr_event_reward");
  Wait(1);
  SaveScreenshot("reward");
  ToMenu();
  WaitUntil("the race is gone", [&] { return !Race() && !Sees("banner_team_race"); });
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
}

TEST_F(RaceScenario, GivesMedalsWhenThePlayerReturnsAfterItsEnd) {
  StartToBanner();
  CountLevel(400'000);
  Later(4 * Day);
  GetTo("tr_event_reward");
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
}

TEST_F(RaceScenario, GivesMedalsWhenALaptopWakesUp) {
  StartToBanner();
  CountLevel(400'000);
  dynamic_cast<base::SimulatedClock&>(*Engine().GetRuntime().clock).Sleep(4 * Day);
  GetTo("tr_event_reward");
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
}

TEST_F(RaceScenario, GivesMedalsWhenTheNetworkReturns) {
  StartToBanner();
  CountLevel(400'000);
  Do("network off");
  Later(4 * Day);
  Wait(3);
  Do("network on");
  GetTo("tr_event_reward");
}

TEST_F(RaceScenario, OneLevelCountsAfterTheEndAndTheResultWaitsForTheServer) {
  StartToBanner();
  StartInTheLastMinute();
  Do("network off");
  WaitFor("Finished", 70);
  CountLevel(70'000);
  CountLevel(400'000);
  Tap("banner_team_race");
  EXPECT_THAT(Reported("lo_screen", "type"), Contains("g_event_no_connection"));

  setup.options = "--offline";
  KillAndStart();
  ToMenu();
  WaitFor("Finished");
  Do("network on");
  GetTo("tr_event_reward");
  EXPECT_EQ(OwnScore(), 70'000u);
  EXPECT_THAT(Medals(), Contains(2));
}

TEST_F(RaceScenario, TappingTheFinishedBannerRequestsTheResult) {
  StartToBanner();
  StartInTheLastMinute();
  Do("fail race 500");
  WaitFor("Finished", 70);
  SaveScreenshot("finished");
  Do("fail race none");
  Tap("banner_team_race");
  WaitForScreen("tr_event_next_time");
  Wait(1);
  Tap("ok");
  WaitUntil("the race is gone", [&] { return !Race() && !Sees("banner_team_race"); });
  Do("requests");
  Later(test::Hour);
  Wait(2);
  EXPECT_THAT(core::ToJson(Do("requests")), testing::Not(HasSubstr("/race/timestamp")));
}

TEST_F(RaceScenario, MedalsSurviveFailedRequestsAndAKill) {
  StartToBanner();
  CountLevel(400'000);
  Kill();
  Later(4 * Day);
  for (const char* trouble : {"fail race 500", "fail race hang", "fail race cut"}) {
    Launch();
    Do(trouble);
    ToMenu();
    Wait(2);
    EXPECT_TRUE(Medals().empty()) << trouble;
    Kill();
  }
  Start();
  GetTo("tr_event_reward");
  KillAndStart();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
}

TEST_F(RaceScenario, GivesMedalsDespiteMissingPacksAndAKillWhileClaiming) {
  StartToBanner();
  Do("clock 31536000");
  Later(5);
  CountLevel(400'000);
  Do("clock -31536000");
  EXPECT_LT(Race()->UiTimeSpan(), base::TimeSpan::FromDays(5));
  const base::Path downloads = FrameworkFolder(ProjectContext::Get<events::EventsController>());
  Kill();
  std::filesystem::remove_all(downloads / "packages-save");
  setup.options = "--offline";
  Later(4 * Day);
  Start();
  ToMenu();

  const base::Path killed = Folder().parent_path() / "killed";
  const auto claiming = ProjectContext::Get<awards::AwardsManager>().AwardsCountChanged.Subscribe([&] {
    std::filesystem::remove_all(killed);
    std::filesystem::copy(Folder(), killed, std::filesystem::copy_options::recursive);
  });
  Do("network on");
  WaitUntil("the medals", [] { return Medals().size() == 2; });
  Kill();
  std::filesystem::remove_all(Folder());
  std::filesystem::rename(killed, Folder());

  setup.options.clear();
  Start();
  WaitUntil("the medals", [] { return Medals().size() == 2; });
  EXPECT_THAT(Medals(), ElementsAre(1, 4));
  KillAndStart();
  ToMenu();
  EXPECT_FALSE(Race());
}

TEST_F(RaceScenario, ClosingTheScreenUnloadsItsPictures) {
  StartToBanner();
  OpenWithTutorial();
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  const std::string moon = Race()->Assets().Find(events::EventPackageType::Resources)->NameOf("moon");
  const auto pivot = [&]() -> base::Vec2& { return Engine().GetAssets().Find<engine::Picture>(moon)->pivot; };
  pivot().x = 0;
  Wait(2);
  EXPECT_EQ(pivot().x, 0);
  Tap("back", 1);
  EXPECT_EQ(pivot().x, 0.5f);
}

TEST_F(RaceScenario, HasRemindersAndADeepLink) {
  StartToBanner();
  std::vector<std::string> reminders;
  for (const auto& each : Race()->Module().GetNotifications()) reminders.push_back(each.Title);
  EXPECT_THAT(reminders, testing::UnorderedElementsAre("The moon is in sight", "On the way to the moon"));
  Do("link vardimontsudoku://teamrace");
  WaitForScreen("tr_event_screen");
  WaitForScreen("tr_tutorial_screen");
  GetTo("tr_event_screen");
  EXPECT_TRUE(Race()->Ui().OpenRewardPopupDebug({}, 5));
  WaitFor("You were one of the best players on your team. This medal is yours to keep!");
}

TEST_F(RaceScenario, IsHiddenWhileTheServerDoesNotKnowIt) {
  StartToBanner();
  Do("fail race 406");
  CountLevel(1);
  NewGame();
  ToMenu();
  Wait(1);
  EXPECT_FALSE(Sees("banner_team_race"));
  Do("fail race none");
  CountLevel(1);
  WaitFor("banner_team_race");
  EXPECT_EQ(OwnScore(), 2u);
}

TEST_F(RaceScenario, DoesNotFloodAServerWhoseClockIsBehind) {
  StartToBanner();
  int raceRequests = 0;
  Engine().GetWeb().SetTransport(
      std::make_unique<engine::InProcessTransport>(Engine(), [&](const engine::SentRequest& request) {
        raceRequests += request.address.ends_with("/race/1.0");
        return engine::ServerResponse{.status = 304,
                                      .headers = {{"X-Vard-Time", "9"}, {"X-Vard-Update-Time", "8"}}};
      }));
  CountLevel(1);
  Wait(30);
  EXPECT_EQ(raceRequests, 1);
}

TEST_F(RaceScenario, RetriesSoonIfTheFirstRequestFails) {
  Launch();
  Do("fail race 502");
  ToMenu();
  Wait(5);
  EXPECT_FALSE(Sees("banner_team_race"));
  Do("fail race none");
  WaitFor("banner_team_race", 360);
}

TEST_F(RaceScenario, RejectsAPackOfAnotherType) {
  SetListedRace(R"({"wins": 0, "packs": {"resources": "events/race/banner.pack"}})");
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  EXPECT_THAT(Reported("game_handled_exception", "message"), Contains("Has no BundleData"));
}

TEST_F(RaceScenario, ItsDeepLinkNeedsAllPacks) {
  SetListedRace(R"({"wins": 0, "packs": {"banner": "events/race/levels.pack"}})");
  Start();
  ToMenu();
  Wait(2);
  Do("network off");
  Do("link vardimontsudoku://teamrace");
  Wait(1);
  EXPECT_EQ(Screen(), "start");
}

class RaceLooks : public RaceScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(RaceLooks, SavesScreenshotsOfAllScreens) {
  const auto saveScreenshot = [&](const char* what) { SaveScreenshot(GetParam().name + "-" + what); };
  setup.player = &GetParam();
  SetNow(base::DateTime(2026, 3, 13));
  StartToBanner();
  CountLevel(9'000);
  saveScreenshot("banner");
  Tap("banner_team_race", 1.5);
  saveScreenshot("tutorial");
  GetTo("tr_event_screen");
  Wait(0.5);
  saveScreenshot("teams");
  Tap(Race()->Assets().Text("um_tr_my_team"), 1.5);
  EXPECT_TRUE(Sees("race_row_me"));
  saveScreenshot("list");
  WinItsLevel();
  WaitFor("race_teams");
  Wait(2);
  saveScreenshot("widget");
}
INSTANTIATE_TEST_SUITE_P(Players, RaceLooks, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace team_race
