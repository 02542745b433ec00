#include "game/flow/scene_helper.h"

#include "engine/scene/scenes.h"

namespace game {

SceneHelper::SceneHelper(engine::Scenes& scenes)
    : _scenes(scenes), _loaded(scenes.Loaded.Subscribe([this](const std::string&) { OnLoaded(); })) {}

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> completed) {
  CurrentScene = scene;
  _completed = std::move(completed);
  BeforeSceneUnloaded.Invoke();
  _scenes.Load(std::string(base::NameOf(scene)));
}

void SceneHelper::OnLoaded() {
  // Taken out first, for it may ask for the next scene.
  if (const auto completed = std::exchange(_completed, nullptr)) completed();
}

}  // namespace game
