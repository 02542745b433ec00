// The data shown in the bar above a running level.
#pragma once

#include <algorithm>
#include <functional>
#include <optional>

#include "base/date_time.h"
#include "base/signal.h"
#include "base/terms/game_terms.h"
#include "base/time_utils.h"

namespace game {

class InGameBarModel {
 public:
  // If `bestScoresAvailable` returns true, the bar shows the score instead of the title. It is called only
  // once, and may be empty.
  explicit InGameBarModel(std::function<bool()> bestScoresAvailable = {})
      : _bestScoresAvailable(std::move(bestScoresAvailable)) {}

  base::RxProperty<bool> DateEnabled;
  base::RxProperty<bool> DifficultyEnabled;
  base::RxProperty<bool> ScoreEnabled;
  base::RxProperty<bool> MistakesEnabled;
  base::RxProperty<bool> TimerEnabled;
  base::RxProperty<int> TimeLimit;  // seconds; if greater than 0, the timer counts down
  base::RxProperty<base::DateTime> Date;
  base::RxProperty<base::LevelDifficulty> Difficulty{base::LevelDifficulty::Easy};
  base::RxProperty<int> Score;
  base::RxProperty<int> MaxMistakes;
  base::RxProperty<int> Mistakes;
  base::RxProperty<float> PlayTime;  // seconds
  base::RxProperty<bool> Paused;

  // Returns the remaining time if the level has a time limit, otherwise the play time.
  int SecondsOnTimer() const {
    const int playedSeconds = base::RoundToSeconds(PlayTime.Value());
    const bool hasTimeLimit = TimeLimit.Value() > 0;
    return hasTimeLimit ? std::max(TimeLimit.Value() - playedSeconds, 0) : playedSeconds;
  }

  bool ScoreInsteadOfTitle() const {
    if (!_scoreInsteadOfTitle) _scoreInsteadOfTitle = _bestScoresAvailable && _bestScoresAvailable();
    return *_scoreInsteadOfTitle;
  }

 private:
  std::function<bool()> _bestScoresAvailable;
  mutable std::optional<bool> _scoreInsteadOfTitle;
};

}  // namespace game
