// The boards and places of the player's last win at a certain time: hands the tables and the model's result
// to leaderboard_simulation.h.
#pragma once

#include "features/puzzle_of_the_day/rules/data.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"

namespace puzzle_of_the_day {

struct PlayerCount {
  int World = 0;
  int Country = 0;
};

// All 0: no result.
struct PlayerPlaces {
  int Global = 0;
  int Local = 0;
  float Rating = 0;  // 1 for the world's first, towards 0 for its last
};

class SudokuOfTheDayLeaderboardGenerator {
 public:
  SudokuOfTheDayLeaderboardGenerator(SudokuOfTheDayData& data, SudokuOfTheDayModel& model,
                                     const SudokuOfTheDaySerializationController& serialization)
      : _data(data), _model(model), _serialization(serialization) {}

  // The model's boards and last places. Boards stay empty when the won level is not in the table.
  void Update(base::DateTime utc);
  void Update(base::DateTime utc, LeaderboardData& global, LeaderboardData& local);
  // On boards of its own.
  PlayerPlaces CalculatePlayerPlaces(base::DateTime utc, base::LevelDifficulty difficulty);

  PlayerCount GetCurrentPlayerCount(base::DateTime utc, base::LevelDifficulty difficulty);
  void GeneratePlayerScores();  // the model's segments, for its passed level

 private:
  void RestorePassedLevel();
  float CountryShare();
  int CountryIndex();

  SudokuOfTheDayData& _data;
  SudokuOfTheDayModel& _model;
  const SudokuOfTheDaySerializationController& _serialization;
};

}  // namespace puzzle_of_the_day
