#include "game/core/play/save_mark.h"

#include <algorithm>
#include <utility>

namespace game {

void SaveMark::Open(std::shared_ptr<BoardModel> model) {
  _model = std::move(model);
  _change = Change::None;
}

void SaveMark::Close() {
  Open(nullptr);
}

void SaveMark::Set(bool onlyTimerChanged) {
  if (IsOpen()) _change = std::max(_change, onlyTimerChanged ? Change::Timer : Change::Board);
}

void SaveMark::Write() {
  // Clear the mark first. If saving fails, the next change or timer tick triggers another attempt. If the
  // mark were still set, the game would try again in every frame.
  const Change change = std::exchange(_change, Change::None);
  if (change == Change::None) return;
  const auto model = _model;
  _saves.SaveLevelProgress(*model);
  if (change == Change::Board)
    _saves.OnLevelProgressChanged(std::clamp(CalculateLevelProgress(*model), 0.001f, 1.0f));
}

float CalculateLevelProgress(const BoardModel& model) {
  return static_cast<float>(model.Cells().CountCorrectCells()) /
         static_cast<float>(model.Config().CellCount());
}

}  // namespace game
