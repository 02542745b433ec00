#include "game/flow/scenes/board_scene.h"

#include <algorithm>
#include <stdexcept>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/levels/save_managers.h"
#include "ui/sound/playback_controller.h"

namespace game {

namespace {
template <class T>
T& Need() {
  return core::ProjectContext::Get<T>();
}

template <class T>
T* Find() {
  return core::ProjectContext::GetInstance<T>();
}
}  // namespace

void BoardScene::OnCreate() {
  auto* view = node().GetInChildren<IBoardView>();
  if (!view) throw std::logic_error("this scene has no board view");
  const engine::Device& device = engine().GetDevice();
  _board.emplace(BoardDependencies{
      *view, Need<IInputController>(), Need<IGameWindow>(), Need<IBoardButtonsPanel>(),
      Need<base::GlobalSignals>(), Need<base::ISettings>(), Need<IGameplayRules>(), Need<ILevelReports>(),
      [](base::SoundType sound) { ui::PlaySound(sound); }, device.Profile().isTablet, device.Width()});
  _level.emplace(*_board,
                 LevelServices{Need<base::GlobalSignals>(), Need<base::ISettings>(), Need<IGameplayRules>(),
                               Need<GameTypeController>(), Need<ICommonSaveManager>(),
                               Need<ILastGameResultStore>(), Find<ITrends>(), Need<ILevelReports>(),
                               Need<LevelEventsProvider>(), Need<ScoreHandlersSettings>(),
                               Find<FastModeController>(), Find<IDiffProgressController>()});
  Listen(engine().FrameEnding, [this] { _level->EndFrame(); });
}

void BoardScene::OnUpdate() {
  if (_level) _level->Update();
}

void BoardScene::OnPause(bool isPaused) {
  if (_level) _level->OnApplicationPause(isPaused);
}

void BoardScene::OnFocus(bool hasFocus) {
  if (_level) _level->OnApplicationFocus(hasFocus);
}

void BoardScene::EndLevel() {
  if (!_level) return;
  _level->Unsubscribe();
  _level->Close();
  // Disconnect the board now, because the services that it uses may be destroyed before the board.
  _board->UnInitialize();
}

void BoardScene::Close() {
  EndLevel();
  const auto& scenes = engine().GetScenes().All();
  const auto own =
      std::ranges::find_if(scenes, [this](const auto& scene) { return node().IsInside(scene->Root()); });
  node().SetActive(false);
  if (own != scenes.end()) engine().GetScenes().Unload((*own)->Name());
}

// End the level now, because the view may be destroyed before the members of this class.
void BoardScene::OnDestroy() {
  EndLevel();
  _level.reset();
  _board.reset();
}

}  // namespace game
