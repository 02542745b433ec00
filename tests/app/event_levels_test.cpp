// Tests event levels in the complete game. The test requests them in the same way as the event features do.
#include "core/services/project_context.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/event_level_start_resolvers.h"
#include "game/levels/unlock_difficulty.h"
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

  static EventLevelRequest Timed(int level, unsigned type = EventsLevelInfo::CrocoQuest) {
    auto info = std::make_shared<EventsLevelInfo>();
    info->EventType = type;
    info->EventId = 12;
    info->LevelId = std::to_string(level);
    return {12, info->LevelId, LevelDifficulty::Hard, level, info, nullptr, type};
  }
  static EventLevelRequest Seasonal(int level) {
    auto info = std::make_shared<LiveOpsLevelInfo>();
    info->EventId = 40;
    info->LOLevelId = std::to_string(level);
    return {40, info->LOLevelId, LevelDifficulty::Medium, level, info};
  }
  // Starts an event level and waits for its board. If the game asks what to do with a saved level, taps the
  // button named `choice`.
  const CrossSceneData& Play(EventLevelStartResolverBase& resolver, const EventLevelRequest& request,
                             const std::string& choice = "") {
    ToMenu();
    EXPECT_TRUE(resolver.RequestLevelStart(request));
    if (!choice.empty()) Tap("sheet/choices/" + choice);
    WaitForScreen("st_game");
    Wait(2);
    return ProjectContext::Get<CrossSceneData>();
  }
  void MakeAMove() {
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
  void OnAppPopupStateChanged(bool isOpen) override { _heard += isOpen ? "open " : "closed "; }
  void OnHideLiveOpsUi() override { _heard += "hide "; }

  std::optional<EventsLevelStartResolver> _events;
  std::optional<LiveOpsLevelStartResolver> _seasons;
  std::string _heard;
};

TEST_F(EventLevels, KeepTheirPuzzleAndTheirGameThroughARestart) {
  const CrossSceneData first = Play(*_events, Timed(1));
  EXPECT_EQ(first.Config.Difficulty, LevelDifficulty::Hard);
  EXPECT_EQ(first.StartingGameWindowId, "events_core_screen");
  MakeAMove();
  EXPECT_NE(Play(*_events, Timed(2)).Config.LevelId, first.Config.LevelId);
  ToMenu();
  Restart();

  EXPECT_GT(Play(*_events, Timed(1), "continue").Data->Statistics.Score, 0);
  const CrossSceneData& again = Play(*_events, Timed(1), "new_game");
  EXPECT_EQ(again.Config.CellsData, first.Config.CellsData);
  EXPECT_TRUE(!again.Data || again.Data->Statistics.Score == 0);

  ToMenu();
  ProjectContext::Get<ILiveOpsSaveManager>().ClearLiveOpsProgress(12);
  EXPECT_EQ(Play(*_events, Timed(1)).Config.LevelId, first.Config.LevelId);
}

TEST_F(EventLevels, AContinuedLevelPassesItsLimitsOnToNoOther) {
  _events->SetTimeLimits(600, 5);
  EXPECT_TRUE(Play(*_events, Timed(1)).LevelMetaInfo->Limited);
  MakeAMove();
  EXPECT_EQ(Play(*_events, Timed(2)).Config.MaxMistakesCount, 5);
  _events->SetTimeLimits(-1, -1);
  EXPECT_EQ(Play(*_events, Timed(1), "continue").Config.TimeLimit, 600);
  EXPECT_FALSE(Play(*_events, Timed(3)).LevelMetaInfo->Limited);
}

TEST_F(EventLevels, AnyLevelIsAnOrdinaryOneThatIsUnlockedOrTheSavedGame) {
  struct OnlyEasy final : IUnlockDifficultyController {
    bool Enabled() const override { return true; }
    bool IsDifficultyUnlocked(LevelDifficulty each) const override { return each == LevelDifficulty::Easy; }
    int LevelsToUnlockedDifficulty(LevelDifficulty) const override { return 1; }
    void SaveUnlockPopupShown(LevelDifficulty) override {}
    void SaveSolvedCount(LevelDifficulty, int) override {}
  };
  ProjectContext::Current()->Services().Bind<IUnlockDifficultyController>(std::make_unique<OnlyEasy>());
  EventLevelRequest any = Timed(0, 101);
  any.UseAnyLevel = true;
  const CrossSceneData first = Play(*_events, any);
  EXPECT_EQ(first.FirstLevelType(), GameType::Default);
  EXPECT_EQ(first.Config.Difficulty, LevelDifficulty::Easy);
  MakeAMove();
  const CrossSceneData& continued = Play(*_events, Timed(0, EventsLevelInfo::TeamRace));
  EXPECT_EQ(continued.Config.LevelId, first.Config.LevelId);
  EXPECT_GT(continued.Data->Statistics.Score, 0);
  EXPECT_EQ(continued.StartingGameWindowId, "events_core_screen");
}

TEST_F(EventLevels, AUniversalSeasonIsKillerAndHearsOfTheSheet) {
  EXPECT_EQ(Play(*_seasons, Seasonal(1)).Config.Mode, base::GameMode::Killer);
  MakeAMove();
  ToMenu();
  _seasons->RequestLevelStart(Seasonal(1));
  Tap("cancel");
  EXPECT_EQ(_heard, "hide open closed ");
  EXPECT_FALSE(ProjectContext::Get<ILastGameResultStore>().Load());

  _seasons->RequestLevelStart(Seasonal(1));
  Tap("sheet/choices/new_game", 0.1);
  EXPECT_EQ(ProjectContext::Get<ILastGameResultStore>().Load(),
            (LastGameResult{GameType::LiveOps, base::GameMode::Killer, LevelDifficulty::Medium, false}));
}

}  // namespace
}  // namespace game
