#include "app/start_game.h"

#include "engine/engine_types.h"
#include "engine/scene/scenes.h"

namespace app {

namespace {
constexpr const char* FirstScene = "GDPR";
}

void StartGame(engine::Engine& engine, const StartOptions&) {
  engine::RegisterEngineTypes(engine.GetTypes());
  engine.GetScenes().Load(FirstScene);
}

}  // namespace app
