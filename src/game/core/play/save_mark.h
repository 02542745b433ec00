// When the running game is written. A change only marks it; one write at the end of the frame, or at once
// when the player may be leaving, takes all marks together. What is won or lost is never written again.
#pragma once

#include <memory>

#include "game/core/play/level_services.h"

namespace game {

class SaveMark {
 public:
  explicit SaveMark(IGameTypeController& saves) : _saves(saves) {}

  void Open(std::shared_ptr<BoardModel> model);  // from here on its changes count
  void Close();                                  // drops the mark; further ones are ignored
  bool IsOpen() const { return _model != nullptr; }

  void Set(bool onlyTimerChanged);
  void Write();

 private:
  enum class Change { None, Timer, Board };

  IGameTypeController& _saves;
  std::shared_ptr<BoardModel> _model;
  Change _change = Change::None;
};

// The share of cells that hold their right digit, 0 to 1.
float CalculateLevelProgress(const BoardModel& model);

}  // namespace game
