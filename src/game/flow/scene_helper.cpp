#include "game/flow/scene_helper.h"

#include "core/project_context.h"
#include "engine/scene/scenes.h"
#include "game/flow/cross_scene_data.h"
#include "game/flow/game_type_scenes.h"

namespace game {

SceneHelper::SceneHelper(engine::Scenes& scenes)
    : _scenes(scenes), _loaded(scenes.Loaded.Subscribe([this](const std::string&) { OnLoaded(); })) {}

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> completed) {
  CurrentScene = scene;
  _completed = std::move(completed);
  BeforeSceneUnloaded.Invoke();
  _scenes.Load(std::string(base::NameOf(scene)));
}

void SceneHelper::LoadGameScene(const CrossSceneData& level) {
  if (auto* games = core::ProjectContext::GetInstance<IGameTypeScenes>())
    games->RequestGameStart(level.Config, level.Data, level.LevelMetaInfo);
  LoadScene(ProjectScenes::Game);
}

void SceneHelper::OnLoaded() {
  // Taken out first, for it may ask for the next scene.
  if (const auto completed = std::exchange(_completed, nullptr)) completed();
}

}  // namespace game
