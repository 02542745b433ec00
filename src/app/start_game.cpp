#include "app/start_game.h"

#include "engine/engine_types.h"
#include "engine/scene/scenes.h"
#include "platform/platform_types.h"
#include "ui/ui_types.h"

namespace app {

namespace {
constexpr const char* FirstScene = "GDPR";
}

void RegisterTypes(engine::Types& types) {
  engine::RegisterEngineTypes(types);
  platform::RegisterPlatformTypes(types);
  ui::RegisterUiTypes(types);
}

void StartGame(engine::Engine& engine, const StartOptions&) {
  RegisterTypes(engine.GetTypes());
  engine.GetScenes().Load(FirstScene);
}

}  // namespace app
