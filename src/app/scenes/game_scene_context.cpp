#include "app/scenes/game_scene_context.h"

#include "game/flow/cross_scene_data.h"
#include "game/flow/game_type_scenes.h"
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

void GameSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  Services().BindExisting(Windows());
  const auto& level = *ProjectContext::GetInstance<game::CrossSceneData>();
  ProjectContext::GetInstance<game::GameQuitDataSerializationController>()->SetData(
      DescribeLevel(level.LevelMetaInfo.get()));
  ProjectContext::GetInstance<MainCrossPromoController>()->ShowCrossPromo(
      MainCrossPromoController::Placement::Game);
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
