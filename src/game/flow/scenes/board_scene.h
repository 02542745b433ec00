// The root component of a board's scene. Before loading the scene, add these services to the container:
//
//   services.BindExisting<IGameWindow>(*this);            // explains rejected moves
//   services.BindExisting<IInputController>(_input);      // the number pad
//   services.BindExisting<IBoardButtonsPanel>(_buttons);  // undo, erase, notes, hint
#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "game/core/board/board_controller.h"
#include "game/core/play/level_controller.h"

namespace game {

class BoardScene final : public engine::Component {
 public:
  // Null if a required service is missing.
  LevelController* Level() { return _level ? &*_level : nullptr; }
  // Saves the level if it has changed, hides the board and unloads its scene.
  void Close();

  void OnCreate() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;
  void OnFocus(bool hasFocus) override;
  void OnDestroy() override;

 private:
  void CreateBoardController();
  void CreateLevelController();
  void EndLevel();

  std::optional<BoardController> _board;
  std::optional<LevelController> _level;
};

}  // namespace game
