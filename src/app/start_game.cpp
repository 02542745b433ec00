#include "app/start_game.h"

#include "app/scenes/game_scene_context.h"
#include "app/scenes/menu_scene_context.h"
#include "app/scenes/start_scenes.h"
#include "app/sudoku_project_context.h"
#include "engine/engine_types.h"
#include "engine/scene/scenes.h"
#include "game/flow/flow_types.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/screen/board/board_types.h"
#include "game/screen/pad/pad_types.h"
#include "game/window/window_types.h"
#include "menu/menu_types.h"
#include "platform/platform_types.h"
#include "ui/ui_types.h"

namespace app {

void RegisterTypes(engine::Types& types) {
  engine::RegisterEngineTypes(types);
  platform::RegisterPlatformTypes(types);
  ui::RegisterUiTypes(types);
  game::RegisterFlowTypes(types);
  game::RegisterBoardTypes(types);
  game::RegisterPadTypes(types);
  game::RegisterWindowTypes(types);
  menu::RegisterMenuTypes(types);
  for (const auto wave : {WaveOne(), WaveTwo(), WaveThree()})
    for (const StartStep& step : wave)
      if (step.registerTypes) step.registerTypes(types);
  types.Add<GdprSceneContext>("GdprSceneContext");
  types.Add<BootstrapSceneContext>("BootstrapSceneContext");
  types.Add<MenuSceneContext>("MenuSceneContext");
  types.Add<GameSceneContext>("GameSceneContext");
}

bool StartGame(engine::Engine& engine, const StartOptions& options) {
  RegisterTypes(engine.GetTypes());
  engine::Node& project = engine.GetScenes().PersistentRoot().AddChild("ProjectContext");
  try {
    project.Add<SudokuProjectContext>().Begin(options);
  } catch (const std::runtime_error& failure) {
    base::LogError("StartGame", failure.what());
    return false;
  }
  engine.GetScenes().Load(std::string(base::NameOf(game::ProjectScenes::GDPR)));
  return true;
}

}  // namespace app
