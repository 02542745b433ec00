// On the root of a board's scene: gives the board view its rules and the level its life. Whoever shows the
// level binds what plays along before the scene is loaded:
//
//   services.BindExisting<IGameWindow>(*this);            // explains refused moves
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
  // None when something that it needs is missing.
  LevelController* Level() { return _level ? &*_level : nullptr; }
  // Writes what is not saved yet, hides the board and unloads its scene.
  void Close();

  void OnCreate() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;
  void OnFocus(bool hasFocus) override;
  void OnDestroy() override;

 private:
  void EndLevel();

  std::optional<BoardController> _board;
  std::optional<LevelController> _level;
};

}  // namespace game
