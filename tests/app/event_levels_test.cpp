// Tests event levels in the complete game. The test requests them in the same way as the event features do.
#include "core/services/project_context.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/events_level_start_resolver.h"
#include "game/flow/start/live_ops_level_start_resolver.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace game {
namespace {

using base::GameType;
using base::LevelDifficulty;
using core::ProjectContext;

class EventLevels : public test::ScenarioTest, public ILiveOpsLevelHost {
 protected:
  void SetUp() override {
    setup.features = {{"me", "awards", "seasons", "events"}};
    Restart();
  }
  void TearDown() override { _events.reset(), _seasons.reset(); }
  void Restart() {
    if (_events) TearDown(), Quit();
    Start();
    ToMenu();
    _events.emplace(ProjectContext::Get<EventLevelServices>());
    _seasons.emplace(ProjectContext::Get<EventLevelServices>(), *this);
  }

  static constexpr int EventId = 12, SeasonId = 40;
  static EventLevelRequest CreateEventRequest(int level, unsigned type = EventsLevelInfo::CrocoQuest) {
    auto info = std::make_shared<EventsLevelInfo>();
    info->EventType = type;
    info->EventId = EventId;
    info->LevelId = std::to_string(level);
    return {.EventId = EventId,
            .LevelId = info->LevelId,
            .Difficulty = LevelDifficulty::Hard,
            .LevelNum = level,
            .LevelInfo = info,
            .EventType = type};
  }
  static EventLevelRequest CreateSeasonRequest(int level) {
    auto info = std::make_shared<LiveOpsLevelInfo>();
    info->EventId = SeasonId;
    info->LOLevelId = std::to_string(level);
    return {.EventId = SeasonId,
            .LevelId = info->LOLevelId,
            .Difficulty = LevelDifficulty::Medium,
            .LevelNum = level,
            .LevelInfo = info};
  }
  // Starts an event level and waits for its board. If the game asks what to do with a saved level, taps the
  // button named `choice`.
  const CrossSceneData& StartLevel(EventLevelStartResolverBase& resolver, const EventLevelRequest& request,
                                   const std::string& choice = "") {
    ToMenu();
    EXPECT_TRUE(resolver.RequestLevelStart(request));
    if (!choice.empty()) Tap("sheet/choices/" + choice);
    WaitForScreen("st_game");
    Wait(2);
    return ProjectContext::Get<CrossSceneData>();
  }
  void EnterADigit() {
    const std::vector<int>& given = ProjectContext::Get<CrossSceneData>().Config.CellsVisibilityData;
    const auto cell = std::ranges::find(given, 0) - given.begin();
    Tap("cell_" + std::to_string(cell % 9) + "_" + std::to_string(cell / 9));
    Tap("digit_" + std::to_string(ProjectContext::Get<CrossSceneData>().Config.CellsData[cell]));
  }

  bool IsUniversalEvent() const override { return true; }
  bool IsPostcardEvent() const override { return false; }
  ui::WindowsManager* ClientWindowsManager() const override {
    return ProjectContext::GetInstance<ui::WindowsManager>();
  }
  void OnAppPopupStateChanged(bool isOpen) override { _popupCalls += isOpen ? "open " : "closed "; }
  void OnHideLiveOpsUi() override { _popupCalls += "hide "; }

  std::optional<EventsLevelStartResolver> _events;
  std::optional<LiveOpsLevelStartResolver> _seasons;
  std::string _popupCalls;
};

TEST_F(EventLevels, AreContinuedAfterARestart) {
  const CrossSceneData first = StartLevel(*_events, CreateEventRequest(1));
  EXPECT_EQ(first.Config.Difficulty, LevelDifficulty::Hard);
  EXPECT_EQ(first.StartingGameWindowId, "events_core_screen");
  EnterADigit();
  EXPECT_NE(StartLevel(*_events, CreateEventRequest(2)).Config.LevelId, first.Config.LevelId);
  ToMenu();
  Restart();
  EXPECT_GT(StartLevel(*_events, CreateEventRequest(1), "continue").Data->Statistics.Score, 0);
}

TEST_F(EventLevels, KeepTheirPuzzleWhenTheyAreStartedAgain) {
  const CrossSceneData first = StartLevel(*_events, CreateEventRequest(1));
  EnterADigit();
  const CrossSceneData& restarted = StartLevel(*_events, CreateEventRequest(1), "new_game");
  EXPECT_EQ(restarted.Config.CellsData, first.Config.CellsData);
  const auto score = restarted.Data ? restarted.Data->Statistics.Score : 0;
  EXPECT_EQ(score, 0) << "only the puzzle is kept, not the progress";

  ToMenu();
  ProjectContext::Get<ILiveOpsSaveManager>().ClearLiveOpsProgress(EventId);
  EXPECT_EQ(StartLevel(*_events, CreateEventRequest(1)).Config.LevelId, first.Config.LevelId);
}

TEST_F(EventLevels, AContinuedLevelKeepsItsOwnLimits) {
  const int timeLimit = 600, maxMistakes = 5, noLimit = -1;
  _events->SetTimeLimits(timeLimit, maxMistakes);
  EXPECT_TRUE(StartLevel(*_events, CreateEventRequest(1)).LevelMetaInfo->Limited);
  EnterADigit();
  EXPECT_EQ(StartLevel(*_events, CreateEventRequest(2)).Config.MaxMistakesCount, maxMistakes);
  _events->SetTimeLimits(noLimit, noLimit);
  EXPECT_EQ(StartLevel(*_events, CreateEventRequest(1), "continue").Config.TimeLimit, timeLimit);
  EXPECT_FALSE(StartLevel(*_events, CreateEventRequest(3)).LevelMetaInfo->Limited);
}

struct OnlyEasyIsUnlocked final : IUnlockDifficultyController {
  bool Enabled() const override { return true; }
  bool IsDifficultyUnlocked(LevelDifficulty difficulty) const override {
    return difficulty == LevelDifficulty::Easy;
  }
  int LevelsToUnlockedDifficulty(LevelDifficulty) const override { return 1; }
  void SaveUnlockPopupShown(LevelDifficulty) override {}
  void SaveSolvedCount(LevelDifficulty, int) override {}
};

TEST_F(EventLevels, AnEventForAnyLevelUsesAnOrdinaryUnlockedLevelOrTheSavedOne) {
  ProjectContext::Current()->Services().Bind<IUnlockDifficultyController>(
      std::make_unique<OnlyEasyIsUnlocked>());
  constexpr int NoEventLevel = 0;
  EventLevelRequest requestForAnyLevel = CreateEventRequest(NoEventLevel);
  requestForAnyLevel.UseAnyLevel = true;
  const CrossSceneData ordinaryLevel = StartLevel(*_events, requestForAnyLevel);
  EXPECT_EQ(ordinaryLevel.FirstLevelType(), GameType::Default) << "it isn't one of the event's own levels";
  EXPECT_EQ(ordinaryLevel.Config.Difficulty, LevelDifficulty::Easy) << "the others are locked";
  EnterADigit();
  const EventLevelRequest teamRaceRequest = CreateEventRequest(NoEventLevel, EventsLevelInfo::TeamRace);
  const CrossSceneData& continued = StartLevel(*_events, teamRaceRequest);
  EXPECT_EQ(continued.Config.LevelId, ordinaryLevel.Config.LevelId)
      << "the Team Race always uses ordinary levels, so it continues the saved one";
  EXPECT_GT(continued.Data->Statistics.Score, 0);
  EXPECT_EQ(continued.StartingGameWindowId, "events_core_screen");
}

TEST_F(EventLevels, ASeasonIsNotifiedWhenTheSheetForASavedLevelOpensAndCloses) {
  StartLevel(*_seasons, CreateSeasonRequest(1));
  EnterADigit();
  ToMenu();
  _seasons->RequestLevelStart(CreateSeasonRequest(1));
  Tap("cancel");
  EXPECT_EQ(_popupCalls, "hide open closed ");
}

TEST_F(EventLevels, ASavedKillerLevelOfASeasonIsLostOnlyIfItIsRestarted) {
  EXPECT_EQ(StartLevel(*_seasons, CreateSeasonRequest(1)).Config.Mode, base::GameMode::Killer);
  EnterADigit();
  ToMenu();
  _seasons->RequestLevelStart(CreateSeasonRequest(1));
  Tap("cancel");
  auto& lastResult = ProjectContext::Get<ILastGameResultStore>();
  EXPECT_FALSE(lastResult.Load());

  _seasons->RequestLevelStart(CreateSeasonRequest(1));
  Tap("sheet/choices/new_game", 0.1);
  EXPECT_EQ(lastResult.Load(), (LastGameResult{.GameType = GameType::LiveOps,
                                               .GameMode = base::GameMode::Killer,
                                               .Difficulty = LevelDifficulty::Medium,
                                               .IsWin = false}));
}

}  // namespace
}  // namespace game
