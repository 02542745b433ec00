// Saves and loads today's unfinished puzzle. Ignores a saved puzzle from another day.
#pragma once

#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "game/levels/saves/save_managers.h"
#include "game/levels/selection/level_provider.h"

namespace puzzle_of_the_day {

class SudokuOfTheDaySaveManager final : public game::ISudokuOfTheDaySaveManager {
 public:
  SudokuOfTheDaySaveManager(SudokuOfTheDaySerializationController& serialization,
                            const SudokuOfTheDayModel& model, game::ILevelProvider& levels)
      : _serialization(serialization), _model(model), _levelProvider(levels) {}

  void SaveLevelProgress(const game::BoardModel& board) override;
  // If the saved board can't be used, the result has no `Data`, and the level starts from the beginning.
  std::optional<game::LevelProgress> LoadLevelProgress() override;
  void ClearSavedProgress() override;

 private:
  SudokuOfTheDaySerializationController& _serialization;
  const SudokuOfTheDayModel& _model;
  game::ILevelProvider& _levelProvider;
};

}  // namespace puzzle_of_the_day
