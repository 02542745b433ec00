#include "base/time_utils.h"
#include "core/saves/db_provider.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_data_builder.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/level_provider.h"
#include "tests/support/game_in_menu.h"

namespace app {
namespace {

class ResumeTest : public test::GameInMenu {
 protected:
  // Saves a classic level, opens the game scene, and switches to another app.
  void SetUp() override {
    GameInMenu::SetUp();
    _level = *Get<game::LevelProviders>().Default.TryGetLevelData(
        base::GameMode::Classic, base::LevelDifficulty::Easy, base::GameType::Default);
    const auto& rules = Get<game::IGameplayRules>();
    const auto state = game::CreateLevelData(_level, nullptr, Get<base::ISettings>(), rules);
    Get<game::IProgressSaveManager>().SaveLevelProgress(game::BoardModel(_level, state, rules));
    GoTo(game::ProjectScenes::Game);
    _engine.SetFocus(false);
  }

  game::LevelConfig _level;
};

TEST_F(ResumeTest, KilledGameOpensAgainUnlessThePlayerWasAwayForLong) {
  for (const auto& [seconds, scene] : {std::pair{60, "Game"}, {901, "Menu"}}) {
    // Each start of the game deletes the information that it was paused, so save it again.
    Get<game::GameQuitDataSerializationController>().SetIsPaused(true);
    engine::EngineSettings settings = _engine.Settings();
    settings.now = _engine.GetRuntime().clock->UtcNow().AddSeconds(seconds);
    engine::Engine next(settings);
    next.GetRenderer().DrawOnlyWhenRead(true);
    test::StartCoreGame(next);
    for (int frame = 0; frame < 120; ++frame) next.Frame();
    EXPECT_EQ(next.GetScenes().All()[0]->Name(), scene);
    const auto& opened = Get<game::CrossSceneData>();
    const bool isGame = scene == std::string("Game");
    EXPECT_EQ(opened.Config == _level, isGame);
    EXPECT_EQ(opened.IsPause, isGame);
  }
}

// Fakes several features that can resume a level. Each of them returns the saved classic level.
struct ResumedFeatures final : game::ISudokuDcAppStateSender,
                               game::ISudokuOfTheDaySaveManager,
                               game::ISudokuOfTheDayTimeManager,
                               game::IMathPuzzleResume {
  std::optional<game::LevelProgress> LoadLevelProgress() override {
    return core::ProjectContext::Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  }
  void SetLevelId(std::string gameId) override { heard += gameId; }
  bool TimeIsSet() const override { return knowsTime; }
  void OpenWindowWithoutFade() override {
    heard += "puzzle over " + core::ProjectContext::Get<ui::WindowsManager>().GetTop()->ScreenId();
  }
  void SaveLevelProgress(const game::BoardModel&) override {}
  void ClearSavedProgress() override {}

  bool knowsTime = true;
  std::string heard;
};

TEST_F(ResumeTest, GamesOfFeaturesOpenAgainWhileTheyStillCan) {
  using base::GameType;
  const base::DateTime now = _engine.GetRuntime().clock->UtcNow();
  const auto dayAt = [&](int days) { return std::to_string(now.Date().AddDays(days).Ticks()); };
  struct Case {
    game::GameData left;
    std::optional<GameType> opened;  // empty if the menu opens
    std::string heard;
    bool knowsTime = true;
  };
  const Case cases[] = {
      {{.LoadGameScene = true, .IsDcLevel = true, .DcDate = dayAt(0)},
       GameType::DailyChallenge,
       game::SudokuAnalytics::GetGameId(_level, GameType::DailyChallenge)},
      {{.LoadGameScene = true, .IsDcLevel = true, .DcDate = dayAt(2)}},
      {{.LoadGameScene = true, .IsDcLevel = true, .DcDate = "today"}},
      {{.LoadGameScene = true, .IsSudokuOfTheDay = true}, GameType::SudokuOfTheDay},
      {{.LoadGameScene = true, .IsSudokuOfTheDay = true}, {}, "", false},
      {{.LoadGameScene = true, .IsMathPuzzle = true}, {}, "puzzle over start"},
  };
  for (const int days : {0, 2})
    Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      command.Execute(
          "INSERT INTO dc_saved_progress (date, config, data, serializer) "
          "SELECT @day, level, data, serializer FROM saved_progress",
          {{"@day", base::ToUnixTimestamp(now.Date().AddDays(days).WithKind(base::DateKind::Local))}});
    });
  auto& record = Get<game::GameQuitDataSerializationController>();
  for (const auto& [left, opened, heard, knowsTime] : cases) {
    record.SetData(left);
    engine::EngineSettings settings = _engine.Settings();
    settings.now = now;
    engine::Engine next(settings);
    next.GetRenderer().DrawOnlyWhenRead(true);
    test::StartCoreGame(next);
    ResumedFeatures& features =
        BindFake<game::ISudokuDcAppStateSender, ResumedFeatures, game::ISudokuOfTheDaySaveManager,
                 game::ISudokuOfTheDayTimeManager, game::IMathPuzzleResume>();
    features.knowsTime = knowsTime;
    const int frames = knowsTime ? 120 : 240;  // the game waits up to three seconds for the server time
    for (int frame = 0; frame < frames; ++frame) next.Frame();
    EXPECT_EQ(next.GetScenes().All()[0]->Name(), opened ? "Game" : "Menu");
    EXPECT_EQ(Get<game::CrossSceneData>().FirstLevelType(), opened.value_or(GameType::Default));
    EXPECT_EQ(features.heard, heard);
  }
}

}  // namespace
}  // namespace app
