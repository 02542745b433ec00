#include "game/flow/scenes/scene_helper.h"

#include "base/scope.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "ui/transitions/global_fade.h"

namespace game {

SceneHelper::SceneHelper(engine::Engine& engine)
    : _engine(engine),
      _loadedSubscription(engine.GetScenes().Loaded.Subscribe(
          base::CatchExceptions([this](const std::string&) { OnLoaded(); }))) {}

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> onLoaded) {
  // Unload unused images once the old scene is gone. When going from one level to another, keep them, because
  // the next level needs the same ones.
  const bool keepsImagesForNextLevel = CurrentScene == ProjectScenes::Game && scene == ProjectScenes::Game;
  CurrentScene = scene;
  _onLoaded = [this, keepsImagesForNextLevel, onLoaded = std::move(onLoaded)] {
    if (!keepsImagesForNextLevel) _engine.GetAssets().FreeUnusedMemory();
    if (onLoaded) onLoaded();
  };
  BeforeSceneUnloaded.Invoke();
  // Free memory before the new scene is loaded. The old scene still exists, so its images stay loaded.
  _engine.GetAssets().FreeUnusedMemory();
  _engine.GetScenes().Load(std::string(base::NameOf(scene)));
}

void SceneHelper::ReturnToMenu(std::string previousScreenId) {
  ui::GlobalFade::Instance()->Show([this, previousScreenId = std::move(previousScreenId)] {
    if (!previousScreenId.empty()) core::ProjectContext::Get<CrossSceneData>().From = previousScreenId;
    LoadScene(ProjectScenes::Menu);
  });
}

void SceneHelper::LoadGameScene(const CrossSceneData& level) {
  // The screen stays covered until a new scene has loaded, so load one even after an error.
  const bool isPrepared = engine::RunSafely("SceneHelper.LoadGameScene", [&] {
    core::ProjectContext::Get<GameTypeController>().RequestGameStart(level.Config, level.Data,
                                                                     level.LevelMetaInfo);
  });
  LoadScene(isPrepared ? ProjectScenes::Game : ProjectScenes::Menu);
}

void SceneHelper::OnLoaded() {
  // The callback may request the next scene, so remove it before calling it.
  const std::function<void()> onLoaded = std::move(_onLoaded);
  _onLoaded = nullptr;
  if (onLoaded) onLoaded();
}

}  // namespace game
