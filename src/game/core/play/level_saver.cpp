#include "game/core/play/level_saver.h"

#include <algorithm>
#include <utility>

namespace game {

void LevelSaver::Start(std::shared_ptr<BoardModel> model) {
  _model = std::move(model);
  _unsavedChange = Change::None;
}

void LevelSaver::Stop() {
  Start(nullptr);
}

void LevelSaver::MarkChanged(Change change) {
  if (IsActive()) _unsavedChange = std::max(_unsavedChange, change);
}

void LevelSaver::SaveIfChanged() {
  // Clear this before saving. Otherwise, the game would try again in every frame if saving fails.
  const Change change = _unsavedChange;
  _unsavedChange = Change::None;
  if (change == Change::None) return;
  const auto savedModel = _model;
  _gameTypeController.SaveLevelProgress(*savedModel);
  if (change != Change::Board) return;
  constexpr float MinProgressOfSavedLevel = 0.001f;  // 0 would mean that there is no level to continue
  const float progress = std::max(MinProgressOfSavedLevel, CalculateLevelProgress(*savedModel));
  _gameTypeController.OnLevelProgressChanged(progress);
}

float CalculateLevelProgress(const BoardModel& model) {
  return static_cast<float>(model.Cells().CountCorrectCells()) /
         static_cast<float>(model.Config().CellCount());
}

}  // namespace game
