#include "game/core/board_model.h"
#include "game/core/level_data_builder.h"
#include "game/flow/cross_scene_data.h"
#include "game/flow/game_quit_data.h"
#include "game/levels/level_provider.h"
#include "tests/app/game_in_menu.h"

namespace app {
namespace {

class ResumeTest : public test::GameInMenu {
 protected:
  // An ordinary game is saved, and the player leaves it.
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
    Get<game::GameQuitDataSerializationController>().SetIsPaused(true);  // the starts below use the record up
    engine::EngineSettings settings = _engine.Settings();
    settings.now = _engine.GetRuntime().clock->UtcNow().AddSeconds(seconds);
    engine::Engine next(settings);
    next.GetRenderer().DrawOnlyWhenRead(true);
    StartGame(next, {});
    for (int frame = 0; frame < 120; ++frame) next.Frame();
    EXPECT_EQ(next.GetScenes().All()[0]->Name(), scene);
    const auto& opened = Get<game::CrossSceneData>();
    const bool isGame = scene == std::string("Game");
    EXPECT_EQ(opened.Config == _level, isGame);
    EXPECT_EQ(opened.IsPause, isGame);
  }
}

}  // namespace
}  // namespace app
