#include "game/flow/scenes/board_scene.h"

#include <algorithm>
#include <stdexcept>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/levels/saves/save_managers.h"
#include "ui/sound/playback_controller.h"

namespace game {

namespace {
template <class T>
T& GetService() {
  return core::ProjectContext::Get<T>();
}

template <class T>
T* FindService() {
  return core::ProjectContext::GetInstance<T>();
}
}  // namespace

void BoardScene::OnCreate() {
  CreateBoardController();
  CreateLevelController();
  Listen(engine().FrameEnding, [this] { _level->EndFrame(); });
}

void BoardScene::CreateBoardController() {
  auto* view = node().GetInChildren<IBoardView>();
  if (!view) throw std::logic_error("this scene has no board view");
  const engine::Device& device = engine().GetDevice();
  _board.emplace(BoardDependencies{.View = *view,
                                   .Input = GetService<IInputController>(),
                                   .Window = GetService<IGameWindow>(),
                                   .Buttons = GetService<IBoardButtonsPanel>(),
                                   .Signals = GetService<base::GlobalSignals>(),
                                   .Settings = GetService<base::ISettings>(),
                                   .Rules = GetService<IGameplayRules>(),
                                   .Reports = GetService<ILevelReports>(),
                                   .PlaySound = [](base::SoundType sound) { ui::PlaySound(sound); },
                                   .IsTablet = device.Profile().isTablet,
                                   .ScreenWidth = device.Width()});
}

void BoardScene::CreateLevelController() {
  _level.emplace(*_board, LevelServices{.Signals = GetService<base::GlobalSignals>(),
                                        .Settings = GetService<base::ISettings>(),
                                        .Rules = GetService<IGameplayRules>(),
                                        .GameTypeController = GetService<GameTypeController>(),
                                        .StartedLevels = GetService<ICommonSaveManager>(),
                                        .LastGameResult = GetService<ILastGameResultStore>(),
                                        .Trends = FindService<ITrends>(),
                                        .Reports = GetService<ILevelReports>(),
                                        .Events = GetService<LevelEventsProvider>(),
                                        .ScoreSettings = GetService<ScoreHandlersSettings>(),
                                        .FastMode = FindService<FastModeController>(),
                                        .DiffProgress = FindService<IDifficultyProgressController>()});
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
  // Disconnect the board now, because the services that it uses may be destroyed first.
  _board->UnInitialize();
}

void BoardScene::Close() {
  EndLevel();
  const auto& scenes = engine().GetScenes().All();
  const auto containsBoard = [this](const auto& scene) { return node().IsInside(scene->Root()); };
  const auto ownScene = std::ranges::find_if(scenes, containsBoard);
  node().SetActive(false);
  if (ownScene != scenes.end()) engine().GetScenes().Unload((*ownScene)->Name());
}

// End the level now, because the view may be destroyed before the members of this class.
void BoardScene::OnDestroy() {
  EndLevel();
  _level.reset();
  _board.reset();
}

}  // namespace game
