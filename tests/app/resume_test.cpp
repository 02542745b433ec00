#include "base/time_utils.h"
#include "core/saves/db_provider.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_data_builder.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/selection/level_provider.h"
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

  // Starts a second game with the same files, as if the first one had been killed.
  std::unique_ptr<engine::Engine> StartAgain(base::DateTime now) {
    engine::EngineSettings settings = _engine.Settings();
    settings.now = now;
    auto restartedGame = std::make_unique<engine::Engine>(settings);
    restartedGame->GetRenderer().DrawOnlyForScreenshots(true);
    test::StartCoreGame(*restartedGame);
    return restartedGame;
  }
  base::DateTime Now() const { return _engine.GetRuntime().clock->UtcNow(); }
  static void RunFramesOf(engine::Engine& game, int count) {
    for (int frame = 0; frame < count; ++frame) game.Frame();
  }

  game::LevelConfig _level;
};

TEST_F(ResumeTest, AKilledGameReopensItsLevelUnlessThePlayerWasAwayForLong) {
  for (const auto& [secondsAway, scene] : {std::pair{60, "Game"}, {901, "Menu"}}) {
    // Starting the game clears this flag, so set it again.
    Get<game::GameQuitDataSerializationController>().SetIsPaused(true);
    const auto restartedGame = StartAgain(Now().AddSeconds(secondsAway));
    RunFramesOf(*restartedGame, 120);
    EXPECT_EQ(restartedGame->GetScenes().All()[0]->Name(), scene);
    const auto& openedLevel = Get<game::CrossSceneData>();
    const bool isLevelOpen = scene == std::string("Game");
    EXPECT_EQ(openedLevel.Config == _level, isLevelOpen);
    EXPECT_EQ(openedLevel.IsPause, isLevelOpen);
  }
}

// Fakes several features that can resume a level. The puzzle of the day resumes the saved classic level.
struct ResumedFeatures final : game::IDailyChallengeAnalytics,
                               game::ISudokuOfTheDaySaveManager,
                               game::ISudokuOfTheDayTimeManager,
                               game::IMathPuzzleResume {
  std::optional<game::LevelProgress> LoadLevelProgress() override {
    return core::ProjectContext::Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  }
  void SetLevelId(std::string gameId) override { calls += gameId; }
  bool TimeIsSet() const override { return knowsTime; }
  void OpenWindowWithoutFade() override {
    calls += "puzzle over " + core::ProjectContext::Get<ui::WindowsManager>().GetTop()->ScreenId();
  }
  void SaveLevelProgress(const game::BoardModel&) override {}
  void ClearSavedProgress() override {}

  bool knowsTime = true;
  std::string calls;
};

class ResumeFeatureTest : public ResumeTest {
 protected:
  // Copies the saved classic level to the saved daily challenges.
  static void SaveDailyChallenge(base::DateTime date) {
    Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      command.Execute(
          "INSERT INTO dc_saved_progress (date, config, data, serializer) "
          "SELECT @day, level, data, serializer FROM saved_progress",
          {{"@day", base::ToUnixTimestamp(date.WithKind(base::DateKind::Local))}});
    });
  }
  // Restarts the game after the player has left it in the state `left`, and waits until a scene has opened.
  void RestartAndExpect(const game::GameData& left, std::optional<base::GameType> openedLevel,
                        const std::string& featureCalls, bool knowsServerTime = true) {
    Get<game::GameQuitDataSerializationController>().SetData(left);
    const auto restartedGame = StartAgain(Now());
    ResumedFeatures& features =
        BindFake<game::IDailyChallengeAnalytics, ResumedFeatures, game::ISudokuOfTheDaySaveManager,
                 game::ISudokuOfTheDayTimeManager, game::IMathPuzzleResume>();
    features.knowsTime = knowsServerTime;
    const int frames = knowsServerTime ? 120 : 240;  // the game waits up to three seconds for the server time
    RunFramesOf(*restartedGame, frames);
    EXPECT_EQ(restartedGame->GetScenes().All()[0]->Name(), openedLevel ? "Game" : "Menu");
    EXPECT_EQ(Get<game::CrossSceneData>().FirstLevelType(), openedLevel.value_or(base::GameType::Default));
    EXPECT_EQ(features.calls, featureCalls);
  }
};

TEST_F(ResumeFeatureTest, ReopensOnlyTheDailyChallengeOfToday) {
  const base::DateTime today = Now().Date(), inTwoDays = today.AddDays(2);
  SaveDailyChallenge(today);
  SaveDailyChallenge(inTwoDays);
  const std::string levelId = game::SudokuAnalytics::GetGameId(_level, base::GameType::DailyChallenge);
  const std::string todayText = std::to_string(today.Ticks()), laterText = std::to_string(inTwoDays.Ticks());
  RestartAndExpect({.LoadGameScene = true, .IsDcLevel = true, .DcDate = todayText},
                   base::GameType::DailyChallenge, levelId);
  RestartAndExpect({.LoadGameScene = true, .IsDcLevel = true, .DcDate = laterText}, std::nullopt, "");
  RestartAndExpect({.LoadGameScene = true, .IsDcLevel = true, .DcDate = "invalid"}, std::nullopt, "");
}

TEST_F(ResumeFeatureTest, ReopensThePuzzleOfTheDayIfTheServerTimeIsKnown) {
  const game::GameData puzzleOfTheDay{.LoadGameScene = true, .IsSudokuOfTheDay = true};
  RestartAndExpect(puzzleOfTheDay, base::GameType::SudokuOfTheDay, "");
  const bool knowsServerTime = false;
  RestartAndExpect(puzzleOfTheDay, std::nullopt, "", knowsServerTime);
}

TEST_F(ResumeFeatureTest, ReopensAMathPuzzleOverTheMenu) {
  RestartAndExpect({.LoadGameScene = true, .IsMathPuzzle = true}, std::nullopt, "puzzle over start");
}

}  // namespace
}  // namespace app
