#include "game/flow/scenes/game_manager.h"

#include <stdexcept>

#include "base/runtime.h"
#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/scenes/board_scene.h"

namespace game {

using base::GameMode;
using core::ProjectContext;

std::string_view GetSceneNameByGameMode(GameMode mode) {
  constexpr std::string_view Scenes[] = {"ClassicGameScene",  "KillerGameScene", "JigsawGameScene",
                                         "MoreLessGameScene", "KakuroGameScene", "EvenOddGameScene"};
  const auto index = static_cast<std::size_t>(mode);
  if (index >= std::size(Scenes)) throw std::out_of_range("this mode has no board");
  return Scenes[index];
}

void GameManager::OnCreate() {
  if (auto* sleep = ProjectContext::GetInstance<SleepController>())
    Listen(sleep->OnLoadMenu, [this] { _loadRoutine.Stop(); });
}

void GameManager::NewGame(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo,
                          Callback onLevelReady) {
  ProjectContext::Get<base::GlobalSignals>().NewGameStarted.Invoke();
  LoadBoard(config.Mode, [config, metaInfo, onLevelReady](LevelController& level) {
    level.Initialize(config, metaInfo);
    onLevelReady(level);
  });
}

void GameManager::Continue(LevelConfig config, std::shared_ptr<LevelData> data,
                           std::shared_ptr<ILevelMetaInfo> metaInfo, Callback onLevelReady) {
  LoadBoard(config.Mode, [config, data, metaInfo, onLevelReady](LevelController& level) {
    level.Initialize(config, data, metaInfo);
    onLevelReady(level);
  });
}

// Close the old board before loading the new one, because both scenes may have the same name.
void GameManager::LoadBoard(GameMode mode, Callback startLevel) {
  const std::string sceneName(GetSceneNameByGameMode(mode));
  _loadRoutine.Stop();
  Close();
  engine().GetScenes().Load(sceneName, engine::Scenes::Mode::Add);
  _loadRoutine = Start(LoadGameplayScene(sceneName, std::move(startLevel)));
}

engine::Routine GameManager::LoadGameplayScene(std::string sceneName, Callback startLevel) {
  // Scenes are loaded at the end of a frame, so the new one may take two frames to appear.
  constexpr int MaxFrames = 2;
  _board = nullptr;
  for (int frame = 0; frame < MaxFrames && !_board; ++frame) {
    co_await engine::NextFrame();
    const engine::Scene* scene = engine().GetScenes().Find(sceneName);
    if (scene) _board = scene->Root().GetInChildren<BoardScene>(engine::NodeFilter::OnlyActive);
  }
  LevelController* level = _board ? _board->Level() : nullptr;
  if (!level) {
    base::LogError("GameManager.LoadGameplayScene",
                   "Cannot found level controller in scene \"" + sceneName + "\"");
    ProjectContext::Get<SceneHelper>().ReturnToMenu();
    co_return;
  }
  const bool hasStarted = engine::RunSafely("GameManager.LoadGameplayScene", [&] { startLevel(*level); });
  if (!hasStarted) ProjectContext::Get<SceneHelper>().ReturnToMenu();
}

void GameManager::Close() {
  if (_board) _board->Close();
}

void GameManager::Unsubscribe() {
  if (LevelController* level = _board ? _board->Level() : nullptr) level->Unsubscribe();
}

}  // namespace game
