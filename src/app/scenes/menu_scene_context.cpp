#include "app/scenes/menu_scene_context.h"

#include "game/flow/cross_scene_data.h"
#include "game/flow/game_type_scenes.h"
#include "platform/ads_rules.h"
#include "ui/views/global_fade.h"

namespace app {

using core::ProjectContext;
using platform::MainCrossPromoController;

void MenuSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  Services().BindExisting(Windows());
  const auto& level = *ProjectContext::GetInstance<game::CrossSceneData>();
  if (auto* games = ProjectContext::GetInstance<game::IGameTypeScenes>())
    games->LoadMainScreen(Windows(), level.From, level.LevelMetaInfo);
  ui::GlobalFade::Instance()->Hide();
  ProjectContext::GetInstance<MainCrossPromoController>()->ShowCrossPromo(
      MainCrossPromoController::Placement::Menu);
}

void MenuSceneContext::OnUnload() {
  BaseSceneContext::OnUnload();
  if (auto* games = ProjectContext::GetInstance<game::IGameTypeScenes>()) games->OnUnloadMainScreen();
}

}  // namespace app
