// Counts the puzzles of the day that the player has won, for the statistics pages.
#pragma once

#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "features/statistics/rules/page_features.h"

namespace puzzle_of_the_day {

// All functions of this class ignore the game mode.
class SudokuOfTheDayStatisticsProvider final : public statistics::ISudokuOfTheDayStatistics {
 public:
  SudokuOfTheDayStatisticsProvider(SudokuOfTheDaySerializationController& serialization,
                                   const SudokuOfTheDayModel& model)
      : _serialization(serialization), _model(model) {}

  bool IsAvailable() const override { return _model.IsAvailable(); }
  int GetValue(base::LevelDifficulty difficulty, const statistics::DateRange& range) const override;
  // Deletes all wins at `difficulty`. The file also contains the places of the last two wins. Deletes those
  // of the older one, if it had this difficulty.
  void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) override;

  // Currently unused:
  bool IsCommonStatisticsExists(base::GameMode, base::LevelDifficulty difficulty,
                                const statistics::DateRange& range) const {
    return GetValue(difficulty, range) > 0;
  }
  std::optional<statistics::StatisticsData> GetData(base::GameMode, base::LevelDifficulty difficulty,
                                                    const statistics::DateRange& range) const {
    return statistics::StatisticsData{.SudokuOfTheDayWon = GetValue(difficulty, range)};
  }

 private:
  SudokuOfTheDaySerializationController& _serialization;
  const SudokuOfTheDayModel& _model;
};

}  // namespace puzzle_of_the_day
