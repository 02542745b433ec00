// Tests the seasonal events by playing the complete game.
#include "base/programs.h"
#include "base/text.h"
#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/awards/awards_manager.h"
#include "features/seasons/game/app_state_sender.h"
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

class SeasonsScenario : public testing::Test, public test::SeasonScreensScenario {
 protected:
  SeasonsScenario() { setup.features = {{"me", "awards", "tutorial", "seasons"}}; }

  static bool IsReady() {
    return Controller().CurrentEvent() && Controller().CurrentEvent()->CanShowFullUi();
  }
  // Returns the name of the current event without its round, for example "killer_map".
  static std::string CurrentEventName() {
    const std::string id = Controller().CurrentEventAnalyticsId();
    return id.substr(0, id.rfind('_'));
  }
  static int CompletedLevelCount() { return Controller().GetLevelsCount(LiveOpsLevelState::Complete); }
  static const game::LevelConfig& CurrentPuzzle() {
    return ProjectContext::Get<game::CrossSceneData>().Config;
  }

  void OpenEventWhenReady() {
    WaitUntil("the event", IsReady);
    Tap("banner_season");
    GetTo("event_screen");
  }
  void StartLevel(const std::string& button) {
    Tap(button);
    GetTo("st_game");
  }
  void WinAndContinue() {
    Win();
    WaitUntil("the win screen without its popups", [this] { return GetTo("st_win"), CanTap("new_game"); });
    Tap("new_game");
  }
  void ClaimReward() {
    WaitForScreen("event_reward_popup");
    Wait(0.5);
    Tap("page_next");
    WaitForScreen("event_screen");
  }
  void CloseFinishPopup(const std::string& result) {
    WaitForScreen(result + "_finished_event_popup");
    Wait(0.5);
    Tap("ok", 2);
    EXPECT_EQ(Screen(), "start");
  }
  // Returns the titles of the medals in the gallery.
  std::vector<std::string> ReadMedalTitles() {
    ToMenu();
    for (const char* name : {"tab_me", "me_awards", "awards_tab_events"}) Tap(name);
    std::vector<std::string> titles;
    for (const auto& award : awards::AwardsManager::Instance()->GetEventsAwards()) {
      const std::string cell = "award_" + std::to_string(award.AwardId);
      WaitUntil(cell, [&] { return !Texts(cell).empty(); });
      titles.push_back(Texts(cell)[0]);
    }
    SaveScreenshot("season-medals");
    ToMenu();
    return titles;
  }

  // Starts the game with changed servers: `editEventList` changes the list of events, and `newLevels` is an
  // additional pack on the CDN.
  void StartWithEditedServers() {
    Launch();
    const servers::Servers::Settings settings{
        content::BuiltInRoot, Folder() / "../servers", base::ProgramFolder() / "served",
        ProjectContext::Get<servers::BuiltInServers>().ServiceSettings()};
    Engine().GetWeb().SetTransport(
        std::make_unique<engine::InProcessTransport>(Engine(), [this, settings](engine::SentRequest request) {
          const std::string address = request.address = request.address.substr(settings.root.size());
          if (address == "/cdn/new_levels") return engine::ServerResponse{.body = newLevels};
          servers::Response answer = servers::Servers(settings).Serve(request, Now());
          if (address.starts_with("/seasons/api/v1/event")) {
            const std::string text = editEventList(std::string(base::AsText(answer.body)));
            answer.body.assign(text.begin(), text.end());
          }
          return engine::ServerResponse{answer.status, answer.headers, answer.body, answer.file};
        }));
    WaitForScreen("start");
    Wait(3);
  }
  void ReplaceLevels(const std::string& sequence, const char* version) {
    newLevels = test::CreatePack({{"LiveOpsSequence.json", sequence}});
    editEventList = [version](const std::string& text) {
      auto config = core::FromJson<LiveOpsConfig>(text).value();
      config.content.back().level_pack->url = "new_levels";
      config.content.back().level_pack->updated_at = version;
      return core::ToJson(config);
    };
  }
  std::function<std::string(const std::string&)> editEventList = std::identity();
  base::Bytes newLevels;
};

TEST_F(SeasonsScenario, PlaysAKillerMapUntilTheFirstMedal) {
  setup.features.reset();
  Start();
  ToMenu();
  Tap("banner_season");
  WaitForScreen("event_tutorial_popup");
  GetTo("event_screen");
  StartLevel("level_1");
  EXPECT_EQ(CurrentPuzzle().Mode, base::GameMode::Killer);
  EXPECT_TRUE(Sees("Lantern Trail"));
  const int puzzle = CurrentPuzzle().LevelId;
  Tap("hint", 1);
  SaveScreenshot("season-level");

  // Leave the level. After a kill, the game must offer to continue it.
  GetTo("st_game");
  Tap("back");
  GetTo("event_screen");
  KillAndStart(Day);
  ToMenu();
  OpenEventWhenReady();
  Tap("level_1");
  SaveScreenshot("season-sheet");
  StartLevel("choices/continue");
  EXPECT_EQ(CurrentPuzzle().LevelId, puzzle);
  WinAndContinue();
  GetTo("event_screen");
  EXPECT_TRUE(CanTap("level_2"));

  CompleteLevels(2, 6);
  ToMenu();
  OpenEventWhenReady();
  StartLevel("level_7");
  EXPECT_EQ(CurrentPuzzle().Difficulty, base::LevelDifficulty::Medium);
  WinAndContinue();
  ClaimReward();
  StartLevel("level_8");
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn"));
}

TEST_F(SeasonsScenario, KillingTheGameAfterTheLastMoveKeepsLevelAndMedal) {
  Start();
  WaitUntil("the event", IsReady);
  CompleteLevels(1, 6);
  OpenEventWhenReady();
  StartLevel("level_7");
  Do("win");
  KillAndStart();
  ToMenu();
  EXPECT_EQ(CompletedLevelCount(), 7);
  Tap("banner_season");
  ClaimReward();
  KillAndStart();
  OpenEventWhenReady();
  EXPECT_TRUE(CanTap("level_8"));
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn"));
}

TEST_F(SeasonsScenario, TheEventContinuesAfterAKillWithAWrongClockAndOffline) {
  Start();
  OpenEventWhenReady();
  const int event = Controller().CurrentEventId();
  CompleteLevels(1, 1);
  Kill();
  const base::DateTime now = Now();
  SetNow(now.AddDays(-150));
  Start();
  KillAndStart();
  ToMenu();
  Kill();
  SetNow(now.AddDays(1));
  for (const char* network : {"--offline", ""}) {
    setup.options = network;
    Start();
    OpenEventWhenReady();
    EXPECT_EQ(Controller().CurrentEventId(), event);
    EXPECT_EQ(CompletedLevelCount(), 1);
    Kill();
  }
}

TEST_F(SeasonsScenario, AnOldEventCanBePlayedToItsEndAfterALongPause) {
  Start();
  WaitUntil("the event", IsReady);
  Quit();
  SetNow(Now().AddDays(209));
  Start();
  OpenEventWhenReady();
  const int event = Controller().CurrentEventId();
  StartLevel("play");
  Do("enter right");
  KillAndStart(Day);
  EXPECT_EQ(Controller().CurrentEventId(), event);
  CompleteLevels(1, 9);
  KillAndStart(Day);
  EXPECT_EQ(Controller().CurrentEventId(), event);
  EXPECT_EQ(CompletedLevelCount(), 9);
  ToMenu();
  Later(13 * Day);
  CloseFinishPopup("partially");
  EXPECT_NE(Controller().CurrentEventId(), event);
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Sail"));
}

TEST_F(SeasonsScenario, AnEventFromTheFutureIsSuspendedOnceTheClockIsCorrected) {
  const base::DateTime now = Now();
  SetNow(now.AddDays(364));
  Start();
  OpenEventWhenReady();
  CompleteLevels(1, 1);
  Kill();
  SetNow(now);
  Start();
  KillAndStart(Day);
  OpenEventWhenReady();
  EXPECT_EQ(CompletedLevelCount(), 0);
  EXPECT_LE(Controller().CurrentEvent()->StartDate().ToDateTime(), Now());
}

TEST_F(SeasonsScenario, TheContinueQuestionClosesWhenItsEventEnds) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  KillAndStart();
  OpenEventWhenReady();
  Tap("level_1");
  EXPECT_EQ(Screen(), "client_action_screen");
  Later(20 * Day);
  Wait(3);
  EXPECT_THAT(Stack(), ElementsAre("start"));
  EXPECT_EQ(CurrentEventName(), "postcard");
}

TEST_F(SeasonsScenario, ALostLevelRestartsWithTheSamePuzzle) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  const int puzzle = CurrentPuzzle().LevelId;
  Tap("cell_0_0");
  for (int digit = 1; digit <= 9 && Screen() == "st_game"; ++digit) Tap("digit_" + std::to_string(digit), 1);
  EXPECT_EQ(TakeEvents("liveops_level_lose").size(), 1U);
  EXPECT_EQ(Controller().GetLevel(1)->Progress, 0);
  StartLevel("Restart");
  EXPECT_EQ(CurrentPuzzle().LevelId, puzzle);
  EXPECT_TRUE(Sees("0/3"));
}

TEST_F(SeasonsScenario, LevelsReportToTheEventAndReturnToItsScreen) {
  setup.config = "holiday";
  Start();
  OpenEventWhenReady();
  Tap("level_1");
  StartLevel("play");
  const int event = Controller().CurrentEventId();
  EXPECT_EQ(TakeEvents("liveops_level_start").size(), 1u);
  Later(test::Hour);
  GetTo("event_screen");
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  EXPECT_EQ(ProjectContext::Get<platform::VardUtils>().StatusBar(), platform::StatusBarStyle::Light);

  Tap("play");
  StartLevel("choices/continue");
  TakeEvents();
  Tap("back");
  GetTo("event_screen");
  EXPECT_THAT(Reported("g_screen", "screen"), testing::Contains("liveops_screen").Times(2));
  Tap("play");
  StartLevel("choices/continue");
  EXPECT_TRUE(ProjectContext::Get<game::ILiveOpsSaveManager>().LoadLiveOpsLevelProgress(event, "1"));
  WinAndContinue();
  EXPECT_FALSE(ProjectContext::Get<game::ILiveOpsSaveManager>().LoadLiveOpsLevelProgress(event, "1"));
  EXPECT_THAT(Reported("g_screen_action", "action"), testing::Contains("lo_continue"));
}

TEST_F(SeasonsScenario, TheAdvertisementWarningCoversTheMap) {
  setup.overlay = R"({"ads": {"interstitial": true}})";
  Start();
  NewGame();  // the warning isn't shown before the player has seen the rules
  ToMenu();
  OpenEventWhenReady();
  Tap("level_1", 0.3);
  EXPECT_THAT(Stack(), testing::Contains("ad_warning_screen"));
  EXPECT_THAT(TryCommand("tap info"), testing::HasSubstr("'info'"));
  WaitUntil("the level", [this] { return Stack().front() == "st_game" || (TryCommand("tap close"), false); });
  EXPECT_THAT(Stack(), testing::Not(testing::Contains("event_screen")));
}

TEST_F(SeasonsScenario, PlaysAllPostcards) {
  setup.config = "holiday";
  Start();
  OpenEventWhenReady();
  EXPECT_EQ(CurrentEventName(), "postcard");
  Tap("level_3");
  StartLevel("play");
  EXPECT_EQ(CurrentPuzzle().Mode, base::GameMode::Classic);
  WinAndContinue();
  GetTo("event_screen");
  EXPECT_TRUE(Sees(base::Format("1 of {0} pieces", LastLevelOfStage(1))));
  EXPECT_FALSE(CanTap("level_3"));
  for (int card = 1; card <= 3; ++card) {
    CompleteLevels(1, LastLevelOfStage(card) - 1);
    ToMenu();
    OpenEventWhenReady();
    StartLevel("play");
    WinAndContinue();
    ClaimReward();
    Wait(1);
  }
  SaveScreenshot("season-last-card");
  EXPECT_EQ(CompletedLevelCount(), LastLevelOfStage(3));
  Tap("back");
  CloseFinishPopup("all");
  EXPECT_EQ(CurrentEventName(), "killer_map");
  EXPECT_THAT(ReadMedalTitles(), UnorderedElementsAre("Bronze Sail", "Silver Whale", "Golden Lighthouse"));
}

TEST_F(SeasonsScenario, EventsEndWithSomeNoOrAllMedalsAndRepeat) {
  Start();
  OpenEventWhenReady();
  const int first = Controller().CurrentEventId();
  CompleteLevels(1, 17);
  ToMenu();
  Later(14 * Day);
  WaitForScreen("partially_finished_event_popup");
  KillAndStart();
  CloseFinishPopup("partially");
  EXPECT_EQ(CurrentEventName(), "postcard");
  EXPECT_TRUE(Sees("Sea Letters"));

  Quit();
  Later(15 * Day);
  Start();
  CloseFinishPopup("nothing");
  EXPECT_EQ(CurrentEventName(), "map");
  OpenEventWhenReady();
  StartLevel("level_1");
  EXPECT_EQ(CurrentPuzzle().Mode, base::GameMode::Classic);
  ToMenu();
  Later(13 * Day);
  CompleteLevels(1, LastLevelOfStage(3));
  CloseFinishPopup("all");

  EXPECT_EQ(CurrentEventName(), "killer_map");
  EXPECT_NE(Controller().CurrentEventId(), first);
  EXPECT_EQ(CompletedLevelCount(), 0);
  EXPECT_THAT(ReadMedalTitles(), UnorderedElementsAre("Bronze Acorn", "Silver Leaf", "Bronze Acorn",
                                                      "Silver Leaf", "Golden Lantern"));
  // Only the records of the current and the previous event are kept.
  const SudokuLiveOpsProgressCollection records(ProjectContext::Get<core::IDataProvider>());
  EXPECT_EQ(records.GetAll<LiveOpsEventProgress>().size(), 2u);
  EXPECT_FALSE(records.GetLevels(first, LiveOpsEventType::map));
}

TEST_F(SeasonsScenario, ALevelStartedInTimeStillCounts) {
  Start();
  WaitFor("Lantern Trail");
  Later(14 * Day - 120);
  OpenEventWhenReady();
  StartLevel("level_1");
  Do("clock 300");
  WinAndContinue();
  WaitForScreen("partially_finished_event_popup");
  EXPECT_EQ(CompletedLevelCount(), 1);
  CloseFinishPopup("partially");
  EXPECT_EQ(CurrentEventName(), "postcard");
}

TEST_F(SeasonsScenario, TheEventScreenStaysOpenUntilTwoDaysAfterTheEnd) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  Tap("back");
  GetTo("event_screen");
  const int event = Controller().CurrentEventId();
  auto& saves = ProjectContext::Get<game::ILiveOpsSaveManager>();
  Later(Day);
  Wait(2);
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  EXPECT_TRUE(saves.LoadLiveOpsLevelProgress(event, "1"));
  Later(16 * Day);
  Wait(3);
  EXPECT_THAT(Stack(), ElementsAre("start"));
  EXPECT_EQ(CurrentEventName(), "postcard");
  EXPECT_FALSE(saves.LoadLiveOpsLevelProgress(event, "1"));
}

TEST_F(SeasonsScenario, ALinkOpensTheEventAndRemindersAreScheduled) {
  setup.overlay = R"({"link": "vardimontsudoku://liveops?eventtype=universal"})";
  Start();
  ToMenu();
  const auto hasInvitation = [this] {
    Do("focus off");
    const std::string scheduled = Do("notifications").ToText();
    Do("focus on");
    return scheduled.find("Lantern Trail has begun") != std::string::npos;
  };
  EXPECT_TRUE(hasInvitation());
  OpenEventWhenReady();
  ToMenu();
  EXPECT_FALSE(hasInvitation()) << "the player has been there";
  Do("link vardimontsudoku://liveops?eventtype=themed");
  Wait(1);
  EXPECT_EQ(Screen(), "start");
  KillAndStart();
  GetTo("event_screen");
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  Tap("back");
  OpenEventWhenReady();
}

TEST_F(SeasonsScenario, TheStartEventDeterminesTheSegmentOfTheNextEvent) {
  setup.overlay = R"({"server": {"seasons": {"startEvent": "map"}}})";
  Start();
  OpenEventWhenReady();
  EXPECT_EQ(CurrentEventName(), "start_map");
  ToMenu();
  CompleteLevels(1, LastLevelOfStage(3));
  CloseFinishPopup("all");
  EXPECT_EQ(CurrentEventName(), "killer_map");
  EXPECT_EQ(ProjectContext::Get<game::ILiveOpsStartEvent>().StartEventState(), LiveOpsEventState::Won);
  EXPECT_EQ(TakeEvents("liveops_start").back().Get("segment_id").AsInteger().value() / 10, 2);
}

// --- server errors

TEST_F(SeasonsScenario, AppearsOnceTheServersRespond) {
  for (const char* service : {"seasons", "cdn"})
    for (const char* how : {"500", "hang", "cut", "garbage", "slow"}) {
      SCOPED_TRACE(std::string(service) + " " + how);
      test::Scenario scenario;
      scenario.setup = setup;
      scenario.Launch();
      scenario.Do(base::Format("fail {0} {1}", service, how));
      scenario.WaitForScreen("start");
      scenario.Wait(2);
      EXPECT_FALSE(scenario.CanTap("banner_season"));
      scenario.Do("fail all none");
      scenario.WaitUntil("the event", IsReady, 45);
      scenario.WaitFor("Lantern Trail");
    }
}

TEST_F(SeasonsScenario, TheBannerWaitsForAllPacksAndTheEventWorksOffline) {
  Launch();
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
  Do("fail cdn slow");
  Tap("banner_season");
  EXPECT_EQ(Screen(), "loading_screen");
  SaveScreenshot("season-loading");
  WaitForScreen("event_tutorial_popup", 20);  // a tap retries at once, without the usual pause after an error
  EXPECT_THAT(Stack(), ElementsAre("event_screen", "event_tutorial_popup"));

  Quit();
  setup.options = "--offline";
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  WinAndContinue();
  GetTo("event_screen");
  EXPECT_EQ(CompletedLevelCount(), 1);
}

TEST_F(SeasonsScenario, InvalidServerResponsesKeepTheProgress) {
  Start();
  OpenEventWhenReady();
  CompleteLevels(1, 7);
  const auto startTwice = [this] {
    for (int starts = 0; starts < 2; ++starts) Kill(), StartWithEditedServers();
  };
  editEventList = [](const std::string& text) { return text.substr(0, text.size() / 2); };
  startTwice();
  EXPECT_EQ(CompletedLevelCount(), 7);

  ReplaceLevels(R"({"Levels": [], "Rewards": []})", "2040-01-01T00:00:00Z");
  startTwice();
  Tap("banner_season");
  EXPECT_EQ(Screen(), "smth_wrong_popup");
  SaveScreenshot("season-wrong");
  Tap("Contact support");
  EXPECT_EQ(Screen(), "start");

  // The new list lacks the next level, which has the id 8. The level with the id 10 can't be played.
  LiveOpsSequence shorter{.Rewards = {{"award", 7, 1}, {"award", 8, 2}}};
  for (const int id : {1, 2, 3, 4, 5, 6, 7, 9, 10})
    shorter.Levels.push_back({id > 7, id == 10 ? 8 : 1, std::to_string(id)});
  ReplaceLevels(core::ToJson(shorter), "2040-01-02T00:00:00Z");
  startTwice();
  Tap("banner_season");
  ClaimReward();
  StartLevel("level_8");
  WinAndContinue();
  ClaimReward();
  TakeEvents();
  Tap("level_9", 2);
  EXPECT_EQ(Screen(), "event_screen");
  EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("reason").AsText(), "invalid_difficulty");
  EXPECT_THAT(ReadMedalTitles(), ElementsAre("Bronze Acorn", "Silver Leaf"));
}

TEST_F(SeasonsScenario, LevelsMatchThePlayersSkill) {
  setup.overlay = R"({"server": {"seasons": {"order": ["map"]}}})";
  const auto features = std::exchange(setup.features, {{"me", "tutorial"}});
  Start();
  for (int wins = 0; wins < 3; ++wins) PlayAndWin("hard");
  Quit();
  setup.features = features;
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  EXPECT_EQ(CurrentPuzzle().Difficulty, base::LevelDifficulty::Hard);
}

TEST_F(SeasonsScenario, ADesignerStartsAnyPuzzleAsALevel) {
  Start();
  OpenEventWhenReady();
  StartLevel("level_1");
  const game::LevelConfig played = CurrentPuzzle();
  ToMenu();
  EXPECT_TRUE(ProjectContext::Get<SudokuLiveOpsAppStateSender>().RequestLevelStartDebug(played.LevelId + 1,
                                                                                        played.Difficulty));
  GetTo("st_game");
  EXPECT_EQ(CurrentPuzzle().LevelId, played.LevelId + 1);
}

}  // namespace
}  // namespace seasons
