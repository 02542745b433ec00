// Saves the running level at the end of each frame in which it has changed, and when the game is paused or
// loses focus.
#pragma once

#include <memory>

#include "game/core/play/level_services.h"

namespace game {

class LevelSaver {
 public:
  // `OutsideBoard`: only other data has changed, for example the play time.
  enum class Change { None, OutsideBoard, Board };
  explicit LevelSaver(IGameTypeController& gameTypeController) : _gameTypeController(gameTypeController) {}

  void Start(std::shared_ptr<BoardModel> model);  // starts saving changes of this board
  void Stop();                                    // discards unsaved changes and ignores later ones
  bool IsActive() const { return _model != nullptr; }

  void MarkChanged(Change change);
  void SaveIfChanged();

 private:
  IGameTypeController& _gameTypeController;
  std::shared_ptr<BoardModel> _model;
  Change _unsavedChange = Change::None;
};

// Returns the fraction of cells that are correct, from 0 to 1.
float CalculateLevelProgress(const BoardModel& model);

}  // namespace game
