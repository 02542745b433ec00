// Saves levels of the puzzle of the day separately from other levels, and deletes the saved game when the
// player loses.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {
class ISudokuOfTheDaySaveManager;
}

namespace puzzle_of_the_day {

// Doesn't save or load any levels except the puzzle of the day.
class SudokuOfTheDayStrategy final : public game::BaseGameStrategy {
 public:
  explicit SudokuOfTheDayStrategy(game::ISudokuOfTheDaySaveManager& saves) : _saves(saves) {}

  void OnLevelFailed(const game::LevelData* data, const game::ILevelMetaInfo* info, float progress) override;
  void SaveProgress(const game::ILevelMetaInfo* info, const game::BoardModel& model) override;
  std::optional<game::LevelProgress> LoadLevelProgress(const game::LevelConfig& config,
                                                       const game::ILevelMetaInfo* info) override;
  void ClearProgress(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void AddCompletedLevel(const game::BoardModel&, const game::ILevelMetaInfo*) override {}

 private:
  game::ISudokuOfTheDaySaveManager& _saves;
};

}  // namespace puzzle_of_the_day
