// Calculates the leaderboards of the puzzle of the day at a given time, based on the player's last win.
#pragma once

#include "features/puzzle_of_the_day/rules/data.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"

namespace puzzle_of_the_day {

struct PlayerCount {
  int Global = 0;
  int Local = 0;  // in the player's country
};

// The player's places. All values are 0 if the player has no result.
struct PlayerPlaces {
  int Global = 0;
  int Local = 0;
  float Rating = 0;  // 1 for the first place in the world, close to 0 for the last one
};

class SudokuOfTheDayLeaderboardGenerator {
 public:
  SudokuOfTheDayLeaderboardGenerator(SudokuOfTheDayData& data, SudokuOfTheDayModel& model,
                                     const SudokuOfTheDaySerializationController& serialization)
      : _data(data), _model(model), _serialization(serialization) {}

  // Updates the leaderboards and the player's places in the model. The leaderboards are empty if the player
  // hasn't won yet, or if the data of the won level is missing.
  void Update(base::DateTime utcTime);
  // Updates the model's PassedLevel and PlayerScoreSegments to the level that the player has won.
  void GeneratePlayerScores();

  // These functions don't change the model.
  void Update(base::DateTime utcTime, LeaderboardData& global, LeaderboardData& local) const;
  PlayerPlaces CalculatePlayerPlaces(base::DateTime utcTime, base::LevelDifficulty difficulty) const;
  PlayerCount GetCurrentPlayerCount(base::DateTime utcTime, base::LevelDifficulty difficulty) const;

 private:
  std::optional<SudokuOfTheDayLevelData> GetPassedLevel() const;  // std::nullopt if its data is missing
  std::vector<float> GetSegmentBoundaries(const SudokuOfTheDayLevelData& level) const;
  float GetCountryShare() const;
  int GetCountryIndex() const;

  SudokuOfTheDayData& _data;
  SudokuOfTheDayModel& _model;
  const SudokuOfTheDaySerializationController& _serialization;
};

}  // namespace puzzle_of_the_day
