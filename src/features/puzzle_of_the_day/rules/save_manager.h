// Today's unfinished game. One of another day is ignored, until the next is saved over it.
#pragma once

#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "game/levels/level_provider.h"
#include "game/levels/save_managers.h"

namespace puzzle_of_the_day {

class SudokuOfTheDaySaveManager final : public game::ISudokuOfTheDaySaveManager {
 public:
  SudokuOfTheDaySaveManager(SudokuOfTheDaySerializationController& serialization,
                            const SudokuOfTheDayModel& model, game::ILevelProvider& levels)
      : _serialization(serialization), _model(model), _levelProvider(levels) {}

  void SaveLevelProgress(const game::BoardModel& board) override;
  // Without Data when the player's entries can't be read or are of another board: the level then begins
  // afresh.
  std::optional<game::LevelProgress> LoadLevelProgress() override;
  void ClearSavedProgress() override;

 private:
  SudokuOfTheDaySerializationController& _serialization;
  const SudokuOfTheDayModel& _model;
  game::ILevelProvider& _levelProvider;
};

}  // namespace puzzle_of_the_day
