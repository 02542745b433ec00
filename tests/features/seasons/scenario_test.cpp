// End-to-end tests of the seasonal events.
#include "base/programs.h"
#include "base/text.h"
#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/awards/awards_manager.h"
#include "features/seasons/host/app_state_sender.h"
#include "features/seasons/rules/progress_collection.h"
#include "features/seasons/wire/json_forms.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "platform/services/vard_utils.h"
#include "servers/frame/built_in_servers.h"
#include "tests/features/seasons/screens_scenario.h"
#include "tests/support/made_pack.h"

namespace seasons {
namespace {

using core::ProjectContext;
using test::Day;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Plays seasonal events from start to finish in a running game, as a player would, and checks the
// screens, saved progress and medals that result. A test first changes the setup, then starts the
// game, moves through it with the helpers of this fixture and reads the outcome from the live-ops
// controller, the scene data and the reported events. Kills, restarts and clock changes between
// these steps show what survives on the device. Derived fixtures add steps for paused levels, for
// a sequence of events and for edited server answers. The setup has to be complete before a start,
// and the controller must exist before a helper asks it for the current event.
class SeasonsScenario : public testing::Test, public test::SeasonScreensScenario {
 protected:
  // Uses the same unit as Day and Minute, so it can be added to them when calling StayAwayFor.
  static constexpr double EventDuration = 14 * Day;
  // The first word in the names of the finish popups, which depends on the medals that the player has won.
  static constexpr const char *AllMedals = "all", *SomeMedals = "partially", *NoMedals = "nothing";

  // Tests run with this short list of features unless they call StartWithAllFeatures or replace
  // the list before a start.
  SeasonsScenario() { setup.features = {{"me", "awards", "tutorial", "seasons"}}; }

  // Returns the name of the current event without its round, for example "killer_map".
  static std::string GetCurrentEventName() {
    const std::string id = Controller().CurrentEventAnalyticsId();
    // Cuts at the last underscore, since the name may contain others: "killer_map_3" becomes
    // "killer_map". An id without an underscore would be returned whole.
    return id.substr(0, id.rfind('_'));
  }
  // Counts for the current event, so the number drops to 0 once another event has taken over.
  static int CountCompletedLevels() { return Controller().GetLevelsCount(LiveOpsLevelState::Complete); }
  // Returns a reference into the shared scene data. Copy the value if it has to be compared after
  // another level has started.
  static const game::LevelConfig& GetCurrentPuzzle() {
    return ProjectContext::Get<game::CrossSceneData>().Config;
  }

  void StartWithAllFeatures() {
    // Has to come before Start, because the setup describes the game that is about to be started.
    setup.features.reset();
    Start();
    ToMenu();
  }
  void OpenEventWhenReady() {
    // A tap before the packs are there would lead to the loading screen or an error popup instead
    // of the event.
    WaitUntil("the event", IsEventReady);
    Tap("banner_season");
    GetTo("event_screen");
  }
  void StartLevel(const std::string& button) {
    Tap(button);
    GetTo("st_game");
  }
  // The first stage has seven levels. Six are completed directly and the seventh is opened through
  // the map, so that the test itself can win it.
  void StartLastLevelOfFirstStage() {
    WaitUntil("the event", IsEventReady);
    CompleteLevels(1, 6);
    OpenEventWhenReady();
    StartLevel("level_7");
  }
  void WinAndContinue() {
    Win();
    // Popups can appear on top of the win screen one after another. The condition therefore goes
    // back to the win screen at each check and holds once the button is no longer covered.
    WaitUntil("the win screen without its popups", [this] {
      GetTo("st_win");
      return CanTap("new_game");
    });
    Tap("new_game");
  }
  // Expects the reward popup to open without a tap, and ends on the event screen so that the next
  // level can be started.
  void ClaimReward() {
    WaitForScreen("event_reward_popup");
    Wait(0.5);
    Tap("page_next");
    WaitForScreen("event_screen");
  }
  // Takes one of the three medal constants: "partially" leads to "partially_finished_event_popup".
  // The player must be back on the start screen afterwards.
  void CloseFinishPopup(const std::string& wonMedals) {
    WaitForScreen(wonMedals + "_finished_event_popup");
    Wait(0.5);
    Tap("ok", 2);
    EXPECT_EQ(Screen(), "start");
  }
  // Returns the titles of the medals in the gallery.
  std::vector<std::string> ReadMedalTitles() {
    ToMenu();
    for (const char* button : {"tab_me", "me_awards", "awards_tab_events"}) Tap(button);
    std::vector<std::string> titles;
    for (const auto& award : awards::AwardsManager::Instance()->GetEventsAwards()) {
      // The cells of the gallery are named after the award ids, so the titles come out in the
      // order of the awards manager.
      const std::string cell = "award_" + std::to_string(award.AwardId);
      // The cell may not have its texts yet. Reading the first element of an empty list below
      // would be undefined behavior.
      WaitUntil(cell, [&] { return !Texts(cell).empty(); });
      titles.push_back(Texts(cell)[0]);
    }
    SaveScreenshot("season-medals");
    // Leaves the gallery, so that a test can continue from the menu after reading the medals.
    ToMenu();
    return titles;
  }
};

// --- levels

TEST_F(SeasonsScenario, TutorialIsFollowedByMapOfKillerLevels) {
  StartWithAllFeatures();
  Tap("banner_season");
  WaitForScreen("event_tutorial_popup");
  // GetTo gets past the tutorial popup, which is still open here.
  GetTo("event_screen");
  StartLevel("level_1");
  EXPECT_EQ(GetCurrentPuzzle().Mode, base::GameMode::Killer);
  EXPECT_TRUE(Sees("Lantern Trail"));
  Tap("hint", 1);
  SaveScreenshot("season-level");
}

TEST_F(SeasonsScenario, LevelCanBeContinuedAfterKill) {
  StartWithAllFeatures();
  OpenEventWhenReady();
  StartLevel("playLabel");  // below the first lantern
  // Remembered to prove after the restart that the saved level is continued and not replaced by a
  // new puzzle.
  const int puzzleId = GetCurrentPuzzle().LevelId;
  Tap("hint", 1);
  GetTo("st_game");
  Tap("back");
  GetTo("event_screen");

  KillAndStart(Day);
  ToMenu();
  OpenEventWhenReady();
  // The level has been started before, so this tap opens a sheet with choices instead of the game.
  Tap("level_1");
  SaveScreenshot("season-sheet");
  StartLevel("choices/continue");
  EXPECT_EQ(GetCurrentPuzzle().LevelId, puzzleId);
  WinAndContinue();
  GetTo("event_screen");
  EXPECT_TRUE(CanTap("level_2"));
}

TEST_F(SeasonsScenario, LastLevelOfFirstStageIsMedium) {
  StartWithAllFeatures();
  StartLastLevelOfFirstStage();
  EXPECT_EQ(GetCurrentPuzzle().Difficulty, base::LevelDifficulty::Medium);
}

TEST_F(SeasonsScenario, LastLevelOfStageWinsMedalAndUnlocksNextStage) {
  StartWithAllFeatures();
  StartLastLevelOfFirstStage();
  WinAndContinue();
  ClaimReward();
  // Reaching the game proves that the second stage is open, since level 8 is its first level.
  StartLevel("level_8");
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn"));
}

TEST_F(SeasonsScenario, KillAfterLastMoveKeepsLevelAndMedal) {
  Start();
  StartLastLevelOfFirstStage();
  // Wins without touching the win screen, so the kill comes before the player can continue or
  // claim the medal.
  Do("win");
  KillAndStart();
  ToMenu();
  // Six levels were completed by the helper and the seventh by the last move before the kill.
  EXPECT_EQ(CountCompletedLevels(), 7);
  Tap("banner_season");
  // The unclaimed reward must still be offered after the restart. The second kill then checks that
  // the claimed state was saved too.
  ClaimReward();
  KillAndStart();
  OpenEventWhenReady();
  EXPECT_TRUE(CanTap("level_8"));
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn"));
}

TEST_F(SeasonsScenario, EventContinuesOfflineAfterStartsWithWrongClock) {
  Start();
  OpenEventWhenReady();
  const int eventId = Controller().CurrentEventId();
  CompleteLevels(1, 1);
  Kill();
  // Read before the clock is changed, because Now() follows SetNow.
  const base::DateTime correctTime = Now();
  SetNow(correctTime.AddDays(-150));
  Start();
  KillAndStart();
  ToMenu();
  Kill();
  SetNow(correctTime.AddDays(1));
  // The offline start comes first, so the event has to come from the device. The start with a
  // network then shows that the server's answer doesn't replace the event or its progress.
  for (const char* networkOption : {"--offline", ""}) {
    setup.options = networkOption;
    Start();
    OpenEventWhenReady();
    EXPECT_EQ(Controller().CurrentEventId(), eventId);
    EXPECT_EQ(CountCompletedLevels(), 1);
    Kill();
  }
}

// After a pause of 209 days, the server only lists the old event for players who are still playing it.
TEST_F(SeasonsScenario, OldEventCanBePlayedToItsEndAfterLongPause) {
  Start();
  WaitUntil("the event", IsEventReady);
  Quit();
  // The clock moves while the game isn't running, so the next start finds itself 209 days later at
  // once.
  SetNow(Now().AddDays(209));
  Start();
  OpenEventWhenReady();
  const int eventId = Controller().CurrentEventId();
  StartLevel("play");
  Do("enter right");
  KillAndStart(Day);
  EXPECT_EQ(Controller().CurrentEventId(), eventId);
  CompleteLevels(1, 9);
  KillAndStart(Day);
  EXPECT_EQ(Controller().CurrentEventId(), eventId);
  EXPECT_EQ(CountCompletedLevels(), 9);
  ToMenu();
  // Two restarts have already taken a day each. With these 13 days, 15 have passed, which is more
  // than the 14 days of an event.
  StayAwayFor(13 * Day);
  // Nine completed levels finish the first stage but not all of them, hence one medal and the
  // popup for some medals.
  CloseFinishPopup(SomeMedals);
  EXPECT_NE(Controller().CurrentEventId(), eventId);
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Sail"));
}

TEST_F(SeasonsScenario, EventFromFutureIsReplacedOneDayAfterClockIsCorrected) {
  const base::DateTime correctTime = Now();
  // The event that begins now has a start date far ahead of the corrected clock.
  SetNow(correctTime.AddDays(364));
  Start();
  OpenEventWhenReady();
  const int futureEventId = Controller().CurrentEventId();
  CompleteLevels(1, 1);
  Kill();
  SetNow(correctTime);
  Start();
  // The first start after the correction isn't enough. The event is replaced after another day has
  // passed.
  KillAndStart(Day);
  OpenEventWhenReady();
  EXPECT_NE(Controller().CurrentEventId(), futureEventId);
  EXPECT_EQ(CountCompletedLevels(), 0);
  // The replacement must have begun already, or the player would again hold an event from the
  // future.
  EXPECT_LE(Controller().CurrentEvent()->StartDate().ToDateTime(), Now());
}

TEST_F(SeasonsScenario, ContinueQuestionClosesWhenItsEventEnds) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  KillAndStart();
  OpenEventWhenReady();
  Tap("level_1");
  EXPECT_EQ(Screen(), "client_action_screen");
  // 20 days exceed the 14 days of the event, so the question refers to a level that can't be
  // continued any more.
  StayAwayFor(20 * Day);
  Wait(3);
  EXPECT_THAT(Stack(), ElementsAre("start"));
  EXPECT_EQ(GetCurrentEventName(), "postcard");
}

TEST_F(SeasonsScenario, LostLevelRestartsWithSamePuzzle) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  const int puzzleId = GetCurrentPuzzle().LevelId;
  Tap("cell_0_0");
  // At most one digit is right for the cell, so trying them in turn produces mistakes. The check
  // of the screen ends the loop as soon as the game is lost.
  for (int digit = 1; digit <= 9 && Screen() == "st_game"; ++digit)  // until the third mistake
    Tap("digit_" + std::to_string(digit), 1);
  EXPECT_EQ(TakeEvents("liveops_level_lose").size(), 1U);
  // A lost level must not keep its progress, or the restart would begin with a partly solved
  // puzzle.
  EXPECT_EQ(Controller().GetLevel(1)->Progress, 0);
  StartLevel("Restart");
  EXPECT_EQ(GetCurrentPuzzle().LevelId, puzzleId);
  EXPECT_TRUE(Sees("0/3"));
}

// Interrupts a postcard level by a long stay in the background. The helpers build on each other:
// start the level, return after an hour, then continue it.
class SeasonsPausedLevel : public SeasonsScenario {
 protected:
  void StartFirstPostcardLevel() {
    // This configuration makes the postcards the current event. It has to be chosen before the
    // start.
    setup.config = "holiday";
    Start();
    OpenEventWhenReady();
    // On a postcard, tapping a level only selects it, and a second button starts it. On the map,
    // the tap on a new level starts it directly.
    Tap("level_1");
    StartLevel("play");
  }
  // After an hour in the background, the game leaves the level.
  void ReturnAfterAnHour() {
    StayAwayFor(test::Hour);
    GetTo("event_screen");
  }
  void ContinueLevel() {
    // The level has a saved state, so the play button asks whether to continue it.
    Tap("play");
    StartLevel("choices/continue");
  }
};

TEST_F(SeasonsPausedLevel, ReturnsToEventScreen) {
  StartFirstPostcardLevel();
  EXPECT_EQ(TakeEvents("liveops_level_start").size(), 1u);
  ReturnAfterAnHour();
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  // The event screen needs its light status bar again after the game has been left without a tap
  // on back.
  EXPECT_EQ(ProjectContext::Get<platform::VardUtils>().StatusBar(), platform::StatusBarStyle::Light);
}

TEST_F(SeasonsPausedLevel, ReportsTapOnBackAndOpenedEventScreen) {
  StartFirstPostcardLevel();
  ReturnAfterAnHour();
  ContinueLevel();
  // Drops the earlier events, so that the count below covers just the tap on back and the screen
  // it opens.
  TakeEvents();
  Tap("back");
  GetTo("event_screen");
  constexpr int ReportsOfTap = 1, ReportsOfOpenedScreen = 1;
  EXPECT_THAT(Reported("g_screen", "screen"),
              testing::Contains("liveops_screen").Times(ReportsOfTap + ReportsOfOpenedScreen));
}

TEST_F(SeasonsPausedLevel, IsSavedUntilItIsWon) {
  StartFirstPostcardLevel();
  ReturnAfterAnHour();
  ContinueLevel();
  const int eventId = Controller().CurrentEventId();
  auto& saves = ProjectContext::Get<game::ILiveOpsSaveManager>();
  // Levels are saved under the event id and the level id as text. The same lookup must find
  // nothing after the win.
  EXPECT_TRUE(saves.LoadLiveOpsLevelProgress(eventId, "1"));
  WinAndContinue();
  EXPECT_FALSE(saves.LoadLiveOpsLevelProgress(eventId, "1"));
  EXPECT_THAT(Reported("g_screen_action", "action"), testing::Contains("lo_continue"));
}

TEST_F(SeasonsScenario, AdvertisementWarningCoversMap) {
  setup.overlay = R"({"ads": {"interstitial": true}})";
  Start();
  NewGame();  // the warning isn't shown before the player has seen the rules
  ToMenu();
  OpenEventWhenReady();
  // The short wait ends while the warning is still on the screen.
  Tap("level_1", 0.3);
  EXPECT_THAT(Stack(), testing::Contains("ad_warning_screen"));
  // TryCommand returns the error as text instead of failing the test, which allows a check that
  // the button below the warning can't be reached.
  const std::string errorOfCoveredButton = TryCommand("tap info");
  EXPECT_THAT(errorOfCoveredButton, testing::HasSubstr("'info'"));
  WaitUntil("the level", [this] {
    // The front of the stack is its lowest screen, so this holds when the game has replaced the
    // event screen and not merely covered it.
    if (Stack().front() == "st_game") return true;
    TryCommand("tap close");  // closes the advertisement as soon as this is possible
    return false;
  });
  EXPECT_THAT(Stack(), testing::Not(testing::Contains("event_screen")));
}

TEST_F(SeasonsScenario, WonPostcardLevelAddsPiece) {
  setup.config = "holiday";
  Start();
  OpenEventWhenReady();
  EXPECT_EQ(GetCurrentEventName(), "postcard");
  // Levels of a postcard needn't be played in order: the third one can be opened first.
  Tap("level_3");
  StartLevel("play");
  EXPECT_EQ(GetCurrentPuzzle().Mode, base::GameMode::Classic);
  WinAndContinue();
  GetTo("event_screen");
  // Levels are numbered from 1, so the last level of the first stage is also the number of pieces
  // of the first card.
  EXPECT_TRUE(Sees(base::Format("1 of {0} pieces", GetLastLevelOfStage(1))));
  EXPECT_FALSE(CanTap("level_3"));
}

TEST_F(SeasonsScenario, EachCompletePostcardWinsMedal) {
  setup.config = "holiday";
  Start();
  OpenEventWhenReady();
  for (int card = 1; card <= 3; ++card) {
    // Leaves the last level of the card to be won on the screen. The range starts at 1 in each
    // round and so includes levels that are already complete.
    CompleteLevels(1, GetLastLevelOfStage(card) - 1);
    ToMenu();
    // The levels were completed outside the event screen, which is therefore opened anew before
    // the remaining level is played.
    OpenEventWhenReady();
    StartLevel("play");
    WinAndContinue();
    ClaimReward();
    Wait(1);
  }
  SaveScreenshot("season-last-card");
  EXPECT_EQ(CountCompletedLevels(), GetLastLevelOfStage(3));
  Tap("back");
  CloseFinishPopup(AllMedals);
  EXPECT_EQ(GetCurrentEventName(), "killer_map") << "it follows the postcards";
  EXPECT_THAT(ReadMedalTitles(), UnorderedElementsAre("Bronze Sail", "Silver Whale", "Golden Lighthouse"));
}

// --- end of an event

// Plays the first three events one after another.
class SeasonsSequence : public SeasonsScenario {
 protected:
  // Level 17 completes the second stage, while the third stays open, so the event ends with two of
  // its three medals.
  void WinTwoMedalsOfKillerMap() {
    CompleteLevels(1, 17);
    ToMenu();
    StayAwayFor(14 * Day);
    WaitForScreen("partially_finished_event_popup");
    // The popup is killed before it is closed and has to appear again at the next start.
    KillAndStart();
    CloseFinishPopup(SomeMedals);
  }
  void MissPostcards() {
    EXPECT_EQ(GetCurrentEventName(), "postcard");
    EXPECT_TRUE(Sees("Sea Letters"));
    Quit();
    // The player is away for longer than the 14 days of the event, with the game closed and no
    // level played.
    StayAwayFor(15 * Day);
    Start();
    CloseFinishPopup(NoMedals);
  }
  void WinAllMedalsOfMap() {
    EXPECT_EQ(GetCurrentEventName(), "map");
    OpenEventWhenReady();
    StartLevel("level_1");
    EXPECT_EQ(GetCurrentPuzzle().Mode, base::GameMode::Classic);
    ToMenu();
    // One day less than the length of an event, so the map is still running when its levels are
    // completed.
    StayAwayFor(13 * Day);
    CompleteLevels(1, GetLastLevelOfStage(3));
    // Completing the last stage ends the event at once, without waiting for its end date.
    CloseFinishPopup(AllMedals);
  }
};

TEST_F(SeasonsSequence, RepeatsAndKeepsMedalsButNotOldRecords) {
  Start();
  OpenEventWhenReady();
  const int firstEventId = Controller().CurrentEventId();
  WinTwoMedalsOfKillerMap();
  MissPostcards();
  WinAllMedalsOfMap();
  EXPECT_EQ(GetCurrentEventName(), "killer_map");
  EXPECT_NE(Controller().CurrentEventId(), firstEventId);
  EXPECT_EQ(CountCompletedLevels(), 0);
  // Two medals come from the first killer map and three from the later map. Both award the same
  // titles, so bronze and silver appear twice.
  EXPECT_THAT(ReadMedalTitles(), UnorderedElementsAre("Bronze Acorn", "Silver Leaf", "Bronze Acorn",
                                                      "Silver Leaf", "Golden Lantern"));
  // Only the records of the current and the previous event are kept.
  const SudokuLiveOpsProgressCollection records(ProjectContext::Get<core::IDataProvider>());
  // Four events have been current by now: killer map, postcards, map and the new killer map. The
  // records of the first two must be gone.
  EXPECT_EQ(records.GetAll<LiveOpsEventProgress>().size(), 2u);
  EXPECT_FALSE(records.GetLevels(firstEventId, LiveOpsEventType::map));
}

TEST_F(SeasonsScenario, LevelStartedBeforeEndOfEventStillCounts) {
  Start();
  WaitFor("Lantern Trail");
  // Leaves two minutes of the event, enough to open the level but not to finish it in time.
  StayAwayFor(EventDuration - 2 * test::Minute);
  OpenEventWhenReady();
  StartLevel("level_1");
  Do("clock 300");  // until after the end of the event
  WinAndContinue();
  WaitForScreen("partially_finished_event_popup");
  // Has to be read before the popup is closed, because the count then refers to the next event.
  EXPECT_EQ(CountCompletedLevels(), 1);
  CloseFinishPopup(SomeMedals);
  EXPECT_EQ(GetCurrentEventName(), "postcard") << "the next event has begun";
}

TEST_F(SeasonsScenario, EventScreenAndSavedLevelDisappearTwoDaysAfterEnd) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  Tap("back");
  GetTo("event_screen");
  // Kept for the last check, which looks up the save of this event after the controller has moved
  // on to the next.
  const int eventId = Controller().CurrentEventId();
  auto& saves = ProjectContext::Get<game::ILiveOpsSaveManager>();
  StayAwayFor(Day);
  Wait(2);
  EXPECT_THAT(Stack(), ElementsAre("event_screen")) << "the event is still running";
  EXPECT_TRUE(saves.LoadLiveOpsLevelProgress(eventId, "1"));
  // Together with the day above, 17 days have passed, so the 14 days of the event and the time
  // after it are over.
  StayAwayFor(EventDuration + 2 * Day);
  Wait(3);
  EXPECT_THAT(Stack(), ElementsAre("start"));
  EXPECT_EQ(GetCurrentEventName(), "postcard");
  EXPECT_FALSE(saves.LoadLiveOpsLevelProgress(eventId, "1"));
}

// --- links and reminders

TEST_F(SeasonsScenario, InvitationIsScheduledUntilPlayerOpensEvent) {
  Start();
  ToMenu();
  // Reads the reminders while the game is out of focus, as they matter when the player is away,
  // and then gives the focus back so that the test can continue.
  const auto hasInvitation = [this] {
    Do("focus off");
    const std::string reminders = Do("notifications").ToText();
    Do("focus on");
    return reminders.find("Lantern Trail has begun") != std::string::npos;
  };
  EXPECT_TRUE(hasInvitation());
  OpenEventWhenReady();
  ToMenu();
  EXPECT_FALSE(hasInvitation());
}

TEST_F(SeasonsScenario, LinkToOtherTypeOfEventIsIgnored) {
  Start();
  OpenEventWhenReady();
  ToMenu();
  Do("link vardimontsudoku://liveops?eventtype=themed");
  // Gives the link time to take effect. Without the wait, the check would pass even if the event
  // screen were about to open.
  Wait(1);
  EXPECT_EQ(Screen(), "start") << "the current event is universal";
}

TEST_F(SeasonsScenario, LinkAtStartupOpensDownloadedEventWhichCanBeReopenedFromMenu) {
  // The link is part of the setup and so applies to both starts. The first one downloads the
  // event, and the second one opens it from the link without a tap on the banner.
  setup.overlay = R"({"link": "vardimontsudoku://liveops?eventtype=universal"})";
  Start();
  ToMenu();
  OpenEventWhenReady();
  ToMenu();
  KillAndStart();
  GetTo("event_screen");
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  Tap("back");
  OpenEventWhenReady();
}

TEST_F(SeasonsScenario, StartEventDeterminesSegmentOfNextEvent) {
  setup.overlay = R"({"server": {"seasons": {"startEvent": "map"}}})";
  Start();
  OpenEventWhenReady();
  EXPECT_EQ(GetCurrentEventName(), "start_map");
  ToMenu();
  CompleteLevels(1, GetLastLevelOfStage(3));
  CloseFinishPopup(AllMedals);
  EXPECT_EQ(GetCurrentEventName(), "killer_map");
  EXPECT_EQ(ProjectContext::Get<game::ILiveOpsStartEvent>().StartEventState(), LiveOpsEventState::Won);
  // Takes the latest start event, which belongs to the killer map that followed the start event.
  const std::int64_t segment = TakeEvents("liveops_start").back().Get("segment_id").AsInteger().value();
  // The integer division drops the last digit: a segment of 23 gives 2.
  const std::int64_t resultOfStartEvent = segment / 10;  // the last digit is the player's skill
  constexpr int StartEventWon = 2;
  EXPECT_EQ(resultOfStartEvent, StartEventWon);
}

// --- server errors

TEST_F(SeasonsScenario, EventAppearsOnceServersRespond) {
  // Two servers with five kinds of failure make ten runs. The trace names the pair in the output
  // of a failed check.
  for (const char* server : {"seasons", "cdn"})
    for (const char* failure : {"500", "hang", "cut", "garbage", "slow"}) {
      SCOPED_TRACE(std::string(server) + " " + failure);
      // Each run gets a scenario of its own, so that nothing downloaded in one run can help the
      // next.
      test::Scenario scenario;
      scenario.setup = setup;
      // Launch returns before the start screen is reached, so the failure is in place while the
      // game is loading.
      scenario.Launch();
      scenario.Do(base::Format("fail {0} {1}", server, failure));
      scenario.WaitForScreen("start");
      scenario.Wait(2);
      EXPECT_FALSE(scenario.CanTap("banner_season"));
      scenario.Do("fail all none");
      scenario.WaitUntil("the event", IsEventReady, 45);
      scenario.WaitFor("Lantern Trail");
    }
}

TEST_F(SeasonsScenario, TapOnBannerDownloadsMissingPacks) {
  Launch();
  // Controller() may be used only after the instance exists. The loop below then advances frame by
  // frame, to cut the network as soon as the banner can be shown but before the packs have
  // arrived.
  WaitUntil("the start", [] { return LiveOpsController::Instance() != nullptr; });
  while (!Controller().CurrentEvent() || !Controller().CurrentEvent()->CanShowBanner()) Engine().Frame();
  Do("network off");
  WaitForScreen("start");
  Wait(1);
  Tap("banner_season");
  EXPECT_EQ(Screen(), "no_internet_popup");
  SaveScreenshot("season-offline");
  Back();
  Do("network on");
  // Slows the download down, so that the loading screen stays long enough to be checked.
  Do("fail cdn slow");
  Tap("banner_season");
  EXPECT_EQ(Screen(), "loading_screen");
  SaveScreenshot("season-loading");
  WaitForScreen("event_tutorial_popup", 20);  // a tap retries at once, without the usual pause after an error
  EXPECT_THAT(Stack(), ElementsAre("event_screen", "event_tutorial_popup"));
}

TEST_F(SeasonsScenario, EventCanBePlayedOffline) {
  Start();
  OpenEventWhenReady();
  Quit();
  setup.options = "--offline";
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  WinAndContinue();
  GetTo("event_screen");
  EXPECT_EQ(CountCompletedLevels(), 1);
}

// Lets a test change what the servers send. A test completes the first stage with the normal
// answers, sets the edited list or pack, and then restarts the game twice to download and use it.
class SeasonsWithEditedServers : public SeasonsScenario {
 protected:
  void CompleteFirstStage() {
    Start();
    OpenEventWhenReady();
    CompleteLevels(1, 7);
  }
  // The first start downloads the changes. The second one uses them.
  void RestartUntilServerChangesAreUsed() {
    for (int start = 0; start < 2; ++start) {
      Kill();
      Launch();
      // The transport belongs to the running engine, so it is replaced after each launch, and
      // before the start screen is awaited.
      EditServers();
      WaitForScreen("start");
      Wait(3);
    }
  }
  void ReplaceLevels(const LiveOpsSequence& levels) {
    _newLevelPack = test::CreatePack({{"LiveOpsSequence.json", core::ToJson(levels)}});
    // Points the last entry of the event list to the new pack. The later update time marks the
    // pack as changed, so the game doesn't keep the one it has stored.
    _editEventList = [](const std::string& json) {
      auto config = core::FromJson<LiveOpsConfig>(json).value();
      config.content.back().level_pack->url = "new_levels";
      config.content.back().level_pack->updated_at = "2040-01-01T00:00:00Z";
      return core::ToJson(config);
    };
  }
  // Replaces the levels of the second stage with two others, whose ids are "9" and "10". The level that the
  // player would have played next, "8", no longer exists.
  void ReplaceSecondStage(int difficultyOfFirstLevel) {
    constexpr int FirstStage = 0, SecondStage = 1, Easy = 1;
    // Rewards refer to the position of a level, not to its id. The reward at level 8 belongs to
    // the eighth entry of the list, whose id is "9", and the button "level_8" also stands for that
    // entry.
    LiveOpsSequence levels{
        .Rewards = {{.type = "award", .level = 7, .value = 1}, {.type = "award", .level = 8, .value = 2}}};
    for (int id = 1; id <= 7; ++id)
      levels.Levels.push_back({.S = FirstStage, .D = Easy, .Id = std::to_string(id)});
    levels.Levels.push_back({.S = SecondStage, .D = difficultyOfFirstLevel, .Id = "9"});
    levels.Levels.push_back({.S = SecondStage, .D = Easy, .Id = "10"});
    ReplaceLevels(levels);
  }

  // Leaves the event list as it is until a test sets another function.
  std::function<std::string(const std::string& json)> _editEventList = std::identity();
  base::Bytes _newLevelPack;  // "new_levels" on the CDN

 private:
  void EditServers() {
    const servers::Servers::Settings settings{
        .root = content::BuiltInRoot,
        .stateFolder = Folder() / "../servers",
        .servedFolder = base::ProgramFolder() / "served",
        .serviceSettings = ProjectContext::Get<servers::BuiltInServers>().ServiceSettings()};
    // The transport calls this function after EditServers has returned, so the settings are
    // captured by value. The fixture is captured by pointer and must outlive the transport.
    const auto respond = [this, settings](engine::SentRequest request) {
      // Removes the root, for example leaving "/cdn/new_levels", so that the comparisons below
      // work on paths. The address must begin with the root.
      request.address = request.address.substr(settings.root.size());
      if (request.address == "/cdn/new_levels") return engine::ServerResponse{.body = _newLevelPack};
      servers::Response response = servers::Servers(settings).Serve(request, Now());
      // Compares just the beginning of the address, so parameters after the path don't matter.
      if (request.address.starts_with("/seasons/api/v1/event")) {
        const std::string eventList = _editEventList(std::string(base::AsText(response.body)));
        response.body.assign(eventList.begin(), eventList.end());
      }
      return engine::ServerResponse{.status = response.status,
                                    .headers = response.headers,
                                    .body = response.body,
                                    .file = response.file};
    };
    Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(Engine(), respond));
  }
};

TEST_F(SeasonsWithEditedServers, TruncatedEventListKeepsProgress) {
  CompleteFirstStage();
  // Half of a JSON text can't be parsed. The game has to go on with the list and the progress it
  // already has.
  _editEventList = [](const std::string& json) { return json.substr(0, json.size() / 2); };
  RestartUntilServerChangesAreUsed();
  EXPECT_EQ(CountCompletedLevels(), 7);
}

TEST_F(SeasonsWithEditedServers, InvalidLevelsOpenErrorPopup) {
  CompleteFirstStage();
  const LiveOpsSequence noLevels;
  ReplaceLevels(noLevels);
  RestartUntilServerChangesAreUsed();
  // Taps the banner directly instead of waiting for the event, because a pack without levels can't
  // be opened.
  Tap("banner_season");
  EXPECT_EQ(Screen(), "smth_wrong_popup");
  SaveScreenshot("season-wrong");
  Tap("Contact support");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(SeasonsWithEditedServers, PlayerContinuesIfNextLevelWasRemoved) {
  constexpr int Easy = 1;
  CompleteFirstStage();
  ReplaceSecondStage(Easy);
  RestartUntilServerChangesAreUsed();
  Tap("banner_season");
  // The first stage was completed without its reward popup, so the medal is claimed when the event
  // opens.
  ClaimReward();
  const std::string firstLevelOfSecondStage = "level_8";
  StartLevel(firstLevelOfSecondStage);
  WinAndContinue();
  ClaimReward();
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn", "Silver Leaf"));
}

TEST_F(SeasonsWithEditedServers, LevelWithInvalidDifficultyCannotBeStarted) {
  constexpr int InvalidDifficulty = 8;
  CompleteFirstStage();
  ReplaceSecondStage(InvalidDifficulty);
  RestartUntilServerChangesAreUsed();
  Tap("banner_season");
  ClaimReward();
  // Clears the events, so that the first exception found below comes from the tap on the level.
  TakeEvents();
  Tap("level_8", 2);
  EXPECT_EQ(Screen(), "event_screen");
  // at(0) throws if no exception was reported, so a missing report fails the test.
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason").AsText(), "invalid_difficulty");
}

// --- choice of puzzles

TEST_F(SeasonsScenario, LevelsMatchPlayersSkill) {
  setup.overlay = R"({"server": {"seasons": {"order": ["map"]}}})";
  const auto featuresWithEvent = setup.features;
  const std::vector<std::string> featuresWithoutEvent{"me", "tutorial"};
  // Without the seasons, the three hard games are won before an event begins, and the skill is
  // known when its levels are chosen.
  setup.features = featuresWithoutEvent;
  Start();
  for (int wins = 0; wins < 3; ++wins) PlayAndWin("hard");
  Quit();
  setup.features = featuresWithEvent;
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  EXPECT_EQ(GetCurrentPuzzle().Difficulty, base::LevelDifficulty::Hard);
}

TEST_F(SeasonsScenario, DesignerCanStartAnyPuzzleAsLevel) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  // A copy, because the scene data describes another puzzle once the second level has started.
  const game::LevelConfig firstPuzzle = GetCurrentPuzzle();
  const int otherPuzzleId = firstPuzzle.LevelId + 1;
  // Leaves the running level first, so that reaching the game again below is the result of the
  // request.
  ToMenu();
  EXPECT_TRUE(ProjectContext::Get<SudokuLiveOpsAppStateSender>().RequestLevelStartDebug(
      otherPuzzleId, firstPuzzle.Difficulty));
  GetTo("st_game");
  EXPECT_EQ(GetCurrentPuzzle().LevelId, otherPuzzleId);
}

}  // namespace
}  // namespace seasons
