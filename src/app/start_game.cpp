#include "app/start_game.h"

#include "engine/engine_types.h"
#include "engine/scene/scenes.h"

namespace app {

namespace {
constexpr const char* FirstScene = "GDPR";
}

void RegisterTypes(engine::Types& types) {
  engine::RegisterEngineTypes(types);
}

void StartGame(engine::Engine& engine, const StartOptions&) {
  RegisterTypes(engine.GetTypes());
  engine.GetScenes().Load(FirstScene);
}

}  // namespace app
