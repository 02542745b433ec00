#include "base/terms/global_signals.h"
#include "core/services/project_context.h"
#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/awards/awards_manager.h"
#include "features/events/public_api.h"
#include "features/team_race/race_event.h"
#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_medal.h"
#include "features/team_race/screens/race_rocket.h"
#include "features/team_race/screens/race_timer.h"
#include "features/team_race/screens/right_edge_tween.h"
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
// Medal numbers in the result of GetMedals(). Team medals are for the team's place in the race, and personal
// medals for the player's place in the team.
constexpr std::uint32_t FirstTeamMedal = 1, SecondTeamMedal = 2, FirstPersonalMedal = 4;
constexpr int WinningScore = 400'000;      // puts the player and the team in first place
constexpr double MaxSecondsUntilEnd = 70;  // after RestartInLastMinute()

class RaceScenario : public test::ScenarioTest {
 protected:
  // Without this setting, the race is only available after some wins.
  static constexpr const char* AvailableAtOnce = R"({"wins": 0})";

  RaceScenario() {
    setup.features = {{"me", "awards", "events", "team_race"}};
    ConfigureRace(AvailableAtOnce);
  }
  void ConfigureRace(const std::string& eventSettings, const std::string& serviceSettings = "{}") {
    setup.overlay = R"({"server": {"events": {"croco": null, "book": null, "race": )" + eventSettings +
                    R"(}, "race": )" + serviceSettings + "}}";
  }
  void StartAndWaitForBanner() {
    Start();
    ToMenu();
    WaitFor("banner_team_race");
    Wait(1);
  }
  void RepairRaceServer() { Do("fail race none"); }
  void OpenRaceAndItsTutorial() {
    Tap("banner_team_race");
    WaitForScreen("tr_tutorial_screen");
    GetTo("tr_event_screen");
  }
  // Starts a level from the race screen and wins it.
  void WinRaceLevel() {
    Tap("play");
    GetTo("st_game");
    Win();
    GetTo("st_win");
  }
  static std::shared_ptr<TeamRaceEvent> FindRace(int round = FirstRace) {
    return test::EventOfRound<TeamRaceEvent>(events::EventCoreType::TeamRace, round);
  }
  static std::uint32_t GetPlayerScore() {
    const RankedPlayers players = RankPlayers(FindRace()->Response());
    return players.at(static_cast<std::size_t>(FindPlayerIndex(players))).Score;
  }
  // Reports a won level with `score` points, without playing it. The game then sends a request to the server.
  void ReportLevel(int score) {
    ProjectContext::Get<events::EventsController>().PublicApi().AnyLevelCompleted({.Score = score});
    Wait(0.5);
  }
  // Returns which medals the player has won in the first race, for example FirstTeamMedal.
  static std::vector<std::uint32_t> GetMedals() {
    constexpr std::uint32_t IdsPerRound = 100;
    const std::uint32_t raceId = servers::MedalId(servers::MedalKind::TeamRace, FirstRace) / IdsPerRound;
    std::vector<std::uint32_t> medals;
    for (const auto& award : ProjectContext::Get<awards::AwardsManager>().GetEventsAwards())
      if (award.AwardId / IdsPerRound == raceId) medals.push_back(award.AwardId % IdsPerRound);
    std::ranges::sort(medals);
    return medals;
  }
  void WaitForTwoMedals() {
    WaitUntil("the medals", [] { return GetMedals().size() == 2; });
  }
  static void EndRace() { FindRace()->OnBannerHide(); }
  void ExpectUsableMenu() {
    EXPECT_EQ(Screen(), "start");
    NewGame();
  }
  void WaitUntilRaceIsGone() {
    WaitUntil("the race is gone", [this] { return !FindRace() && !Sees("banner_team_race"); });
  }
  void WaitForResultAtRaceEnd() {
    WaitUntil(
        "the result", [] { return FindRace()->HasResult(); }, MaxSecondsUntilEnd);
  }
  void PlayAndLeaveRaceLevel() {
    Tap("play");
    GetTo("st_game");
    Tap("back", 3);
  }

  void RestartInLastMinute() {
    Kill();
    const base::DateTime raceEnd = base::DateTime(2026, 3, 14).AddSeconds(8 * test::Hour);
    SetNow(raceEnd.AddSeconds(-test::Minute));
    StartAndWaitForBanner();
  }
};

TEST_F(RaceScenario, MenuOpensEvenIfRaceEndsWhileItsScreenFadesOut) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  Wait(1);
  Back(0.05);
  EXPECT_FALSE(Sees("tab_me")) << "the menu isn't open yet";
  Back(0);  // an impatient player presses the key again
  EndRace();
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(RaceScenario, EndOfRaceClosesItsScreenAndTutorial) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  WinRaceLevel();
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  Tap("info", 1);
  EndRace();
  Wait(1);
  ExpectUsableMenu();
}

TEST_F(RaceScenario, AppearsAfterFirstWinAndCanBePlayed) {
  setup.features.reset();
  ConfigureRace(R"({"wins": 1})");
  Start();
  ToMenu();
  EXPECT_FALSE(Sees("banner_team_race"));
  PlayAndWin();
  ToMenu();
  OpenRaceAndItsTutorial();
  WinRaceLevel();
  EXPECT_GT(GetPlayerScore(), 0u);
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  Tap("back");
  WaitForScreen("st_win");
}

TEST_F(RaceScenario, MedalsAreListedAmongAwards) {
  setup.features.reset();
  StartAndWaitForBanner();
  PlayAndWin();
  ToMenu();
  ReportLevel(WinningScore);
  KillAndStart(4 * Day);
  GetTo("tr_event_reward");
  ToMenu();
  WaitUntilRaceIsGone();
  Tap("tab_me");
  Tap("me_awards");
  Tap("awards_tab_events");
  const std::uint32_t firstTeamMedalId = servers::MedalId(servers::MedalKind::TeamRace, FirstRace);
  WaitFor("award_" + std::to_string(firstTeamMedalId));
}

TEST_F(RaceScenario, NextRaceKeepsMedalsAndDoesNotRepeatTutorial) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  ToMenu();
  ReportLevel(WinningScore);
  KillAndStart(4 * Day);
  GetTo("tr_event_reward");
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
  ToMenu();
  WaitUntilRaceIsGone();

  KillAndStart(2 * Day);
  ToMenu();
  Tap("banner_team_race");
  WaitForScreen("tr_event_screen");
  Wait(1);
  EXPECT_EQ(Screen(), "tr_event_screen") << "the tutorial is shown once";
  EXPECT_TRUE(FindRace(FirstRace + 1)->IsActive());
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceScenario, CountsEachLevelOnceDespiteFailedRequests) {
  StartAndWaitForBanner();
  std::uint32_t expectedScore = 0;
  for (const std::string failure :
       {"network off", "fail race 500", "fail race hang", "fail race cut", "fail race garbage"}) {
    if (failure == "fail race garbage") {  // each of the two levels causes an unreadable response
      ExpectError("VardSerializer");
      ExpectError("VardSerializer");
    }
    Do(failure);
    ReportLevel(100);
    ReportLevel(100);
    expectedScore += 200;
    Kill();
    StartAndWaitForBanner();
    EXPECT_EQ(GetPlayerScore(), expectedScore) << failure;
    EXPECT_TRUE(FindRace()->Progress().CompletedLevels.empty()) << failure;
  }
}

TEST_F(RaceScenario, WinScreenShowsLevelThatWasWonDuringRequest) {
  StartAndWaitForBanner();
  Do("fail race slow");
  // Sends a request immediately before the race is notified of the won level.
  const auto subscription = ProjectContext::Get<base::GlobalSignals>().PreLevelResolved.Subscribe(
      [] { FindRace()->Backend().RequestData(); });
  PlayAndWin();
  WaitFor("race_teams");
  EXPECT_GT(GetPlayerScore(), 0u);
}

TEST_F(RaceScenario, WinScreenOffersToRetryFailedRequest) {
  StartAndWaitForBanner();
  Do("fail race 500");
  PlayAndWin();
  WaitFor("race_offline");
  SaveScreenshot("widget-offline");
  Do("fail race slow");
  Tap("race_retry");
  EXPECT_TRUE(Sees("race_loading"));
  WaitFor("race_teams");
  EXPECT_GT(GetPlayerScore(), 0u);
}

TEST_F(RaceScenario, PlayerContinuesFromWinScreenWithRaceLevel) {
  StartAndWaitForBanner();
  PlayAndWin();
  WaitFor("race_teams");
  Tap("race_open");
  WaitForScreen("tr_tutorial_screen");
  GetTo("tr_event_screen");
  Tap("play");
  GetTo("st_game");
}

TEST_F(RaceScenario, ReportsNoConnectionIfServerHangs) {
  StartAndWaitForBanner();
  Do("fail race hang");
  Tap("banner_team_race");
  EXPECT_EQ(Screen(), "vard_loading_screen");
  Wait(6);
  EXPECT_THAT(Reported("lo_screen", "type"), ElementsAre("g_event_no_connection"));
  ToMenu();
}

TEST_F(RaceScenario, OpensOfflineWithSavedStandings) {
  constexpr int TutorialPages = 3;
  StartAndWaitForBanner();
  Do("network off");
  Tap("banner_team_race");
  WaitForScreen("tr_tutorial_screen");
  Wait(1);
  for (int page = 0; page < TutorialPages; ++page) Tap("page_next");
  Wait(1);
  EXPECT_EQ(Reported("lo_screen", "type").back(), "g_event_no_connection");
  Tap("OK");
  EXPECT_EQ(Screen(), "tr_event_screen");
}

TEST_F(RaceScenario, PlayerReturnsFromLevelToRaceAndMenu) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  PlayAndLeaveRaceLevel();
  ASSERT_EQ(Screen(), "tr_event_screen");
  Back();
  EXPECT_EQ(Screen(), "start");
}

TEST_F(RaceScenario, PlayerReturnsFromLevelToMenuIfServerHangs) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  Do("fail race hang");
  PlayAndLeaveRaceLevel();
  Wait(4);
  Tap("OK");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(RaceScenario, ReportsOnboardingStepsOnce) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  Tap("back");
  Tap("banner_team_race");
  Tap("play");
  EXPECT_THAT(Reported("lo_onboarding", "step"), ElementsAre("1a", "2", "3", "3.1", "3.2", "3.3", "4"));
}

TEST_F(RaceScenario, LeaderboardMovesPlayerOnceFromLastSeenPlace) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  Tap("My team", 2);
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("12", "You", "0"));
  Tap("back");
  ReportLevel(50'000);
  constexpr int RankInLongerLeaderboard = 40;
  FindRace()->Progress().SeenPlayerRank = RankInLongerLeaderboard;
  Tap("banner_team_race");
  Tap("My team");
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("12", "You", "50K"));
  Wait(1.6);
  SaveScreenshot("climbed");
  Wait(1);
  EXPECT_THAT(Texts("race_row_me"), ElementsAre("1", "You", "50K"));
  constexpr int FirstPlace = 0;
  EXPECT_EQ(FindRace()->Progress().SeenPlayerRank, FirstPlace);
}

class RaceWithFourTeams : public RaceScenario {
 protected:
  void StartAndOpenRace() {
    ConfigureRace(AvailableAtOnce, R"({"teams": 4})");
    StartAndWaitForBanner();
    OpenRaceAndItsTutorial();
  }
};

TEST_F(RaceWithFourTeams, HasFourLanes) {
  StartAndOpenRace();
  EXPECT_TRUE(Sees("lane_4/flight/flyer/rocket/hull"));
  EXPECT_FALSE(Sees("lane_5/flight/flyer/rocket/hull"));
}

TEST_F(RaceWithFourTeams, HasNoWidgetOnWinScreen) {
  StartAndOpenRace();
  WinRaceLevel();
  Wait(3);
  EXPECT_FALSE(Sees("Team Race"));
}

TEST_F(RaceScenario, RaceListedBeforeItsStartAppearsOnTime) {
  SetNow(base::DateTime(2026, 3, 16, 5, 0, 0));
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  StayAwayFor(4 * test::Hour);
  WaitFor("banner_team_race");
}

TEST_F(RaceScenario, SilentRaceHasNoBannerUntilServerPublishesIt) {
  ConfigureRace(AvailableAtOnce, R"({"silent": true})");
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  core::Json& serviceSettings = ProjectContext::Get<servers::BuiltInServers>().ServiceSettings();
  serviceSettings = core::Json();  // the race is no longer silent
  ReportLevel(1);
  WaitFor("banner_team_race");
}

TEST_F(RaceScenario, KeepsUnsentLevelsUntilItIsListedAgain) {
  constexpr int UnsentScore = 700;
  const std::string notListed = "null";
  StartAndWaitForBanner();
  Do("network off");
  ReportLevel(UnsentScore);
  ConfigureRace(notListed);
  for (int restart = 0; restart < 2; ++restart) {
    KillAndStart(test::Hour);  // the device is online again
    ToMenu();
    Wait(1);
  }
  EXPECT_FALSE(Sees("banner_team_race"));
  ConfigureRace(AvailableAtOnce);
  Kill();
  StayAwayFor(test::Hour);
  StartAndWaitForBanner();
  EXPECT_EQ(GetPlayerScore(), std::uint32_t{UnsentScore});
}

TEST_F(RaceScenario, EndsWhileItsScreenIsOpen) {
  StartAndWaitForBanner();
  RestartInLastMinute();
  OpenRaceAndItsTutorial();
  WaitForScreen("tr_event_next_time", MaxSecondsUntilEnd);
  Wait(1);
  SaveScreenshot("next-time");
  Tap("ok");
  WaitForScreen("start");
  WaitUntilRaceIsGone();
  EXPECT_TRUE(GetMedals().empty());
}

TEST_F(RaceScenario, EndsWhileItsScreenIsOpenOverTheWinScreen) {
  StartAndWaitForBanner();
  RestartInLastMinute();
  OpenRaceAndItsTutorial();
  WinRaceLevel();
  Tap("race_open");
  WaitForScreen("tr_event_screen");
  WaitForResultAtRaceEnd();
  Wait(1);
  Tap("ok");
  WaitForScreen("st_win");
  ToMenu();
  WaitUntilRaceIsGone();
}

TEST_F(RaceScenario, ClosesItsScreenIfPlayerReturnsDaysAfterItsEnd) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  Tap("info");
  StayAwayFor(6 * Day);
  WaitUntilRaceIsGone();
  WaitForScreen("start");
  ExpectUsableMenu();
}

TEST_F(RaceScenario, LoadingScreenCanBeLeft) {
  StartAndWaitForBanner();
  Do("fail race slow");
  Tap("banner_team_race", 1);
  Tap("back", 5);
  EXPECT_EQ(Screen(), "start");
}

TEST_F(RaceScenario, ReportsTappedTabsButNotSwipes) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  TakeEvents();
  Do("drop lane_5 lane_1");  // swipes from the teams to the members of the player's team
  Wait(2);
  EXPECT_TRUE(Sees("race_row_me"));
  const auto isScreenReport = [](const test::Event& event) { return event.name.starts_with("lo_screen"); };
  EXPECT_TRUE(std::ranges::none_of(TakeEvents(), isScreenReport));
  Tap("Teams");
  EXPECT_THAT(Reported("lo_screen_action", "action"), ElementsAre("teams"));
}

TEST_F(RaceScenario, MoveRightEdgeToMovesOnlyRightEdge) {
  Start();
  engine::Node& bar = Engine().GetScenes().PersistentRoot().AddChild("bar");
  bar.SetSize({20, 10});
  constexpr float NewOffset = 30.4f, Seconds = 0.2f;
  const bool snapsToUnits = true;
  MoveRightEdgeTo(bar.Add<engine::EmptyGraphic>(), NewOffset, Seconds, snapsToUnits);
  Wait(0.5);
  EXPECT_EQ(bar.UpperRightOffset(), (base::Vec2{30, 5}));
  EXPECT_EQ(bar.LowerLeftOffset(), (base::Vec2{-10, -5}));
}

TEST_F(RaceScenario, GivesMedalsAfterLevelDuringWhichItEnds) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  RestartInLastMinute();
  OpenRaceAndItsTutorial();
  Tap("play");
  GetTo("st_game");
  WaitForResultAtRaceEnd();
  EXPECT_EQ(Screen(), "st_game");
  Win();
  GetTo("tr_event_reward");
  Wait(1);
  SaveScreenshot("reward");
  ToMenu();
  WaitUntilRaceIsGone();
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceScenario, ResultStaysOpenIfLevelWasWonDuringLastRequest) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  RestartInLastMinute();
  Do("fail race slow");
  WaitUntil(
      "the request for the result", [] { return FindRace()->Backend().RequestInProgress(); },
      MaxSecondsUntilEnd);
  ReportLevel(100);
  GetTo("tr_event_reward");
  Wait(5);
  EXPECT_EQ(Screen(), "tr_event_reward");
}

TEST_F(RaceScenario, GivesMedalsWhenPlayerReturnsAfterItsEnd) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  StayAwayFor(4 * Day);
  GetTo("tr_event_reward");
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceScenario, GivesMedalsWhenLaptopWakesUpAfterItsEnd) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  dynamic_cast<base::SimulatedClock&>(*Engine().GetRuntime().clock).Sleep(4 * Day);
  GetTo("tr_event_reward");
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceScenario, ShowsRewardWhenNetworkReturnsAfterItsEnd) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  Do("network off");
  StayAwayFor(4 * Day);
  Wait(3);
  Do("network on");
  GetTo("tr_event_reward");
}

TEST_F(RaceScenario, CountsOnlyFirstLevelAfterEndOfRace) {
  constexpr int FirstLateScore = 70'000;
  StartAndWaitForBanner();
  RestartInLastMinute();
  Do("network off");
  WaitFor("Finished", MaxSecondsUntilEnd);
  ReportLevel(FirstLateScore);
  ReportLevel(WinningScore);
  Do("network on");
  GetTo("tr_event_reward");
  EXPECT_EQ(GetPlayerScore(), std::uint32_t{FirstLateScore});
  EXPECT_THAT(GetMedals(), Contains(SecondTeamMedal));
}

TEST_F(RaceScenario, WaitsForResultIfDeviceIsOfflineAtEndOfRace) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  RestartInLastMinute();
  Do("network off");
  WaitFor("Finished", MaxSecondsUntilEnd);
  Tap("banner_team_race");
  EXPECT_THAT(Reported("lo_screen", "type"), Contains("g_event_no_connection"));

  setup.options = "--offline";
  KillAndStart();
  ToMenu();
  WaitFor("Finished");
  Do("network on");
  GetTo("tr_event_reward");
}

TEST_F(RaceScenario, TapOnFinishedBannerShowsResultAndEndsRequests) {
  StartAndWaitForBanner();
  RestartInLastMinute();
  Do("fail race 500");
  WaitFor("Finished", MaxSecondsUntilEnd);
  SaveScreenshot("finished");
  RepairRaceServer();
  Tap("banner_team_race");
  WaitForScreen("tr_event_next_time");
  Wait(1);
  Tap("ok");
  WaitUntilRaceIsGone();
  Do("requests");  // discards the earlier ones
  StayAwayFor(test::Hour);
  Wait(2);
  const std::string requestsAfterResult = core::ToJson(Do("requests"));
  EXPECT_THAT(requestsAfterResult, testing::Not(HasSubstr("/race/timestamp")));
}

TEST_F(RaceScenario, MedalsSurviveFailedRequestsAndRestarts) {
  StartAndWaitForBanner();
  ReportLevel(WinningScore);
  Kill();
  StayAwayFor(4 * Day);
  for (const std::string failure : {"fail race 500", "fail race hang", "fail race cut"}) {
    Launch();
    Do(failure);
    ToMenu();
    Wait(2);
    EXPECT_TRUE(GetMedals().empty()) << failure;
    Kill();
  }
  Start();
  GetTo("tr_event_reward");
  KillAndStart();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceScenario, CountsLevelWonWhileClockIsYearAhead) {
  StartAndWaitForBanner();
  const std::string yearInSeconds = "31536000";
  Do("clock " + yearInSeconds);
  StayAwayFor(5);
  ReportLevel(WinningScore);
  Do("clock -" + yearInSeconds);
  EXPECT_LT(FindRace()->UiTimeSpan(), base::TimeSpan::FromDays(5));

  KillAndStart(4 * Day);
  ToMenu();
  WaitForTwoMedals();
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

class RaceWithoutPacks : public RaceScenario {
 protected:
  // The player wins two medals, but the device is offline when the race ends, and its packs are missing.
  void StartOfflineAfterRace() {
    StartAndWaitForBanner();
    ReportLevel(WinningScore);
    const base::Path downloads = FrameworkFolder(ProjectContext::Get<events::EventsController>());
    Kill();
    std::filesystem::remove_all(downloads / "packages-save");
    setup.options = "--offline";
    StayAwayFor(4 * Day);
    Start();
    ToMenu();
  }
};

TEST_F(RaceWithoutPacks, GivesMedals) {
  StartOfflineAfterRace();
  Do("network on");
  WaitForTwoMedals();
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
}

TEST_F(RaceWithoutPacks, GivesMedalsDespiteKillWhileClaimingThem) {
  StartOfflineAfterRace();
  const auto subscription = ProjectContext::Get<awards::AwardsManager>().AwardsCountChanged.Subscribe(
      [this] { BackUpFilesToRestoreOnKill(); });
  Do("network on");
  WaitForTwoMedals();
  Kill();

  setup.options.clear();
  Start();
  WaitForTwoMedals();
  EXPECT_THAT(GetMedals(), ElementsAre(FirstTeamMedal, FirstPersonalMedal));
  KillAndStart();
  ToMenu();
  EXPECT_FALSE(FindRace());
}

TEST_F(RaceScenario, ClosingScreenUnloadsItsPictures) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  // Mark the picture by changing its pivot. The mark is gone if the picture was unloaded and loaded again. A
  // `Ref` can't be used, because it would keep the picture loaded.
  constexpr float LoadedPivotX = 0.5f, ChangedPivotX = 0;
  const std::string moon = FindRace()->Assets().Find(events::EventPackageType::Resources)->NameOf("moon");
  const auto findMoon = [&] { return Engine().GetAssets().Find<engine::Picture>(moon); };
  findMoon()->pivot.x = ChangedPivotX;
  Wait(2);
  EXPECT_EQ(findMoon()->pivot.x, ChangedPivotX);
  Tap("back", 1);
  EXPECT_EQ(findMoon()->pivot.x, LoadedPivotX);
}

TEST_F(RaceScenario, HasTwoReminders) {
  StartAndWaitForBanner();
  std::vector<std::string> titles;
  for (const auto& notification : FindRace()->Module().GetNotifications())
    titles.push_back(notification.Title);
  EXPECT_THAT(titles, testing::UnorderedElementsAre("The moon is in sight", "On the way to the moon"));
}

TEST_F(RaceScenario, DeepLinkOpensItsScreen) {
  StartAndWaitForBanner();
  Do("link vardimontsudoku://teamrace");
  WaitForScreen("tr_event_screen");
  WaitForScreen("tr_tutorial_screen");
  GetTo("tr_event_screen");
}

TEST_F(RaceScenario, DebugRewardPopupStartsWithGivenPage) {
  StartAndWaitForBanner();
  OpenRaceAndItsTutorial();
  constexpr int PageOfThirdPersonalMedal = 5;
  EXPECT_TRUE(FindRace()->Ui().OpenRewardPopupDebug({}, PageOfThirdPersonalMedal));
  WaitFor("You were one of the best players on your team. This medal is yours to keep!");
}

TEST_F(RaceScenario, IsHiddenWhileServerDoesNotKnowIt) {
  StartAndWaitForBanner();
  Do("fail race 406");
  ReportLevel(1);
  NewGame();
  ToMenu();
  Wait(1);
  EXPECT_FALSE(Sees("banner_team_race"));
  RepairRaceServer();
  ReportLevel(1);
  WaitFor("banner_team_race");
  EXPECT_EQ(GetPlayerScore(), 2u);
}

TEST_F(RaceScenario, SendsOneRequestToServerWhoseClockIsBehind) {
  StartAndWaitForBanner();
  constexpr int NotModified = 304;
  int raceRequests = 0;
  Engine().GetWeb().SetTransport(
      std::make_unique<engine::InProcessTransport>(Engine(), [&](const engine::SentRequest& request) {
        if (request.address.ends_with("/race/1.0")) ++raceRequests;
        return engine::ServerResponse{.status = NotModified,
                                      .headers = {{"X-Vard-Time", "9"}, {"X-Vard-Update-Time", "8"}}};
      }));
  ReportLevel(1);
  Wait(30);
  EXPECT_EQ(raceRequests, 1);
}

TEST_F(RaceScenario, AppearsWithinMinutesIfFirstRequestFails) {
  Launch();
  Do("fail race 502");
  ToMenu();
  Wait(5);
  EXPECT_FALSE(Sees("banner_team_race"));
  RepairRaceServer();
  WaitFor("banner_team_race", 6 * test::Minute);
}

TEST_F(RaceScenario, RejectsPackOfAnotherType) {
  ConfigureRace(R"({"wins": 0, "packs": {"resources": "events/race/banner.pack"}})");
  Start();
  ToMenu();
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  EXPECT_THAT(Reported("game_handled_exception", "message"), Contains("Has no BundleData"));
}

TEST_F(RaceScenario, DeepLinkDoesNothingWhilePacksAreMissing) {
  ConfigureRace(R"({"wins": 0, "packs": {"banner": "events/race/levels.pack"}})");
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
  const auto saveScreenshot = [&](const char* screen) { SaveScreenshot(GetParam().name + "-" + screen); };
  setup.player = &GetParam();
  SetNow(base::DateTime(2026, 3, 13));
  StartAndWaitForBanner();
  ReportLevel(9'000);
  saveScreenshot("banner");
  Tap("banner_team_race", 1.5);
  saveScreenshot("tutorial");
  GetTo("tr_event_screen");
  Wait(0.5);
  saveScreenshot("teams");
  Tap(FindRace()->Assets().Text("um_tr_my_team"), 1.5);
  EXPECT_TRUE(Sees("race_row_me"));
  saveScreenshot("list");
  WinRaceLevel();
  WaitFor("race_teams");
  Wait(2);
  saveScreenshot("widget");
}
INSTANTIATE_TEST_SUITE_P(Players, RaceLooks, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace team_race
