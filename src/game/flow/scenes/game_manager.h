// Loads the board of a level as a scene on top of the game scene. Each kind of Sudoku has its own board
// scene.
#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/scene/component.h"
#include "game/core/level/level_config.h"
#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

class BoardScene;
class LevelController;

// Throws an exception if this game mode isn't played on a board.
std::string_view GetSceneNameByGameMode(base::GameMode mode);

class GameManager final : public engine::Component {
 public:
  // Called when the level is ready. If the level can't be loaded, the game returns to the menu instead.
  using Callback = std::function<void(LevelController&)>;

  void NewGame(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo, Callback onLevelReady);
  void Continue(LevelConfig config, std::shared_ptr<LevelData> data, std::shared_ptr<ILevelMetaInfo> metaInfo,
                Callback onLevelReady);
  // Disconnects features from the level, but keeps its board.
  void Unsubscribe();
  // Saves the level and removes its board.
  void Close();

  void OnCreate() override;
  void OnDestroy() override { Unsubscribe(); }

 private:
  void LoadBoard(base::GameMode mode, Callback startLevel);
  engine::Routine LoadGameplayScene(std::string sceneName, Callback startLevel);

  base::Ref<BoardScene> _board;
  engine::RoutineHandle _loadRoutine;
};

}  // namespace game
