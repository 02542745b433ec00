#include "app/scenes/menu_scene_context.h"

#include "game/flow/kinds/game_strategies.h"
#include "game/flow/kinds/game_type_scenes.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "platform/ads/ads_rules.h"
#include "ui/views/global_fade.h"

namespace app {

using platform::MainCrossPromoController;

void MenuSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  Services().BindExisting(Windows());
  const auto& level = Get<game::CrossSceneData>();
  Get<game::IGameTypeScenes>().LoadMainScreen(Windows(), level.From, level.LevelMetaInfo);
  game::TellCachedFail();
  ui::GlobalFade::Instance()->Hide();
  Get<MainCrossPromoController>().ShowCrossPromo(MainCrossPromoController::Placement::Menu);
}

void MenuSceneContext::OnUnload() {
  BaseSceneContext::OnUnload();
  Get<game::IGameTypeScenes>().OnUnloadMainScreen();
}

}  // namespace app
