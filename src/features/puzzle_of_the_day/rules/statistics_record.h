// Lets the statistics screen count and reset the player's wins in the puzzle of the day.
#pragma once

#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "features/statistics/rules/sudoku_of_the_day_statistics_provider.h"

namespace puzzle_of_the_day {

class StatisticsRecord final : public statistics::ISudokuOfTheDayRecord {
 public:
  StatisticsRecord(SudokuOfTheDaySerializationController& serialization, const SudokuOfTheDayModel& model)
      : _serialization(serialization), _model(model) {}

  bool IsEnabled() const override { return _model.IsEnabled(); }
  bool IsAvailable() const override { return _model.IsAvailable(); }
  // Hands out the saved map itself, not a copy: keys are the times of the wins, values their
  // difficulties. Changes through this reference aren't written to the file until SaveData() is
  // called.
  std::map<std::uint64_t, std::uint8_t>& Statistic() override { return _serialization.Data().Statistic; }
  base::LevelDifficulty PrevLevelDifficulty() const override {
    return static_cast<base::LevelDifficulty>(_serialization.Data().PrevLevel.Difficulty);
  }
  // Resets the country and both places but keeps the difficulty, so PrevLevelDifficulty() returns
  // the same value afterwards. It doesn't write the file, so the caller must call SaveData() next.
  void ForgetPrevLevelPlaces() override {
    auto& previous = _serialization.Data().PrevLevel;
    previous.CountryCode.clear();
    previous.GlobalPlace = previous.LocalPlace = 0;
  }
  void SaveData() override { _serialization.SaveData(); }

 private:
  // A reference, so the const methods above can still reach the editable data.
  SudokuOfTheDaySerializationController& _serialization;
  const SudokuOfTheDayModel& _model;
};

}  // namespace puzzle_of_the_day
