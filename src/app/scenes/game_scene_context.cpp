#include "app/scenes/game_scene_context.h"

#include "base/terms/global_signals.h"
#include "core/profiles.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/flow/are_you_sure_controller.h"
#include "game/flow/cross_scene_data.h"
#include "game/flow/fast_mode.h"
#include "game/flow/game_end_controller.h"
#include "game/flow/game_type_scenes.h"
#include "game/flow/sleep_controller.h"
#include "game/flow/start_level_controller.h"
#include "platform/ad_module_screen_provider.h"
#include "platform/ads_rules.h"

namespace app {

using base::GameType;
using core::ProjectContext;
using platform::MainCrossPromoController;

game::GameData DescribeLevel(const game::ILevelMetaInfo* level) {
  const GameType type = game::GameTypeOf(level);
  game::GameData left;
  // Events go on without the player: their levels are started anew from their own screens.
  left.LoadGameScene = type != GameType::LiveOps && type != GameType::EventsLimited;
  left.IsSudokuOfTheDay = type == GameType::SudokuOfTheDay;
  if (const auto date = level ? level->Date() : std::nullopt) {
    left.IsDcLevel = true;
    left.DcDate = std::to_string(date->Ticks());
  }
  return left;
}

void GameSceneContext::Describe(engine::Fields& fields) {
  BaseSceneContext::Describe(fields);
  fields("gameManager", _gameManager);
}

void GameSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  Services().BindExisting(Windows());
  Services().BindExisting(*_gameManager);
  BindEndOfGames();
  Services().Bind(
      std::make_unique<game::FastModeController>(*ProjectContext::GetInstance<game::FastModeHelper>(),
                                                 *ProjectContext::GetInstance<base::GlobalSignals>()));
  const auto& level = *ProjectContext::GetInstance<game::CrossSceneData>();
  ProjectContext::GetInstance<game::GameQuitDataSerializationController>()->SetData(
      DescribeLevel(level.LevelMetaInfo.get()));
  ProjectContext::GetInstance<MainCrossPromoController>()->ShowCrossPromo(
      MainCrossPromoController::Placement::Game);
}

// The game's window takes `Win` and `Failed` as what follows its level.
void GameSceneContext::BindEndOfGames() {
  auto& end = Services().Bind(std::make_unique<game::GameEndController>(game::GameEndController::Services{
      .GameOver = {Windows(), *ProjectContext::GetInstance<platform::AdModuleScreenProvider>(),
                   *ProjectContext::GetInstance<platform::RewardedManager>(),
                   *ProjectContext::GetInstance<game::StartLevelController>(),
                   *ProjectContext::GetInstance<game::AreYouSureController>()},
      .Input = engine().GetInput(),
      .Profile = *ProjectContext::GetInstance<core::GameProfileManager>(),
      .GameViewShown = ProjectContext::GetInstance<base::GlobalSignals>()->GameViewShown}));
  Listen(ProjectContext::GetInstance<game::SleepController>()->OnLoadMenu, [&end] { end.OnLoadMenu(); });
}

void GameSceneContext::OnStart() {
  const auto& level = *ProjectContext::GetInstance<game::CrossSceneData>();
  if (auto* games = ProjectContext::GetInstance<game::IGameTypeScenes>())
    games->UpdateData(level.Config, level.Data, level.LevelMetaInfo);
}

void GameSceneContext::OnUnload() {
  ProjectContext::GetInstance<game::GameQuitDataSerializationController>()->SetData({});
  BaseSceneContext::OnUnload();
}

}  // namespace app
