// What the bar above a running level shows. The kind of game and the parts of the game's window write it, the
// bar only reads. One for each window of a game.
//
// Who sets the switches of timer, score and mistakes keeps that order: the bar lines the later ones up with
// those that it knows already.
#pragma once

#include <functional>
#include <optional>

#include "base/date_time.h"
#include "base/signal.h"
#include "base/terms/game_terms.h"

namespace game {

class InGameBarModel {
 public:
  // `bestScoresAvailable` is asked once, when the title is first needed; none: there are no best scores.
  explicit InGameBarModel(std::function<bool()> bestScoresAvailable = {})
      : _bestScoresAvailable(std::move(bestScoresAvailable)) {}

  base::RxProperty<bool> DateEnabled;
  base::RxProperty<bool> DifficultyEnabled;
  base::RxProperty<bool> ScoreEnabled;
  base::RxProperty<bool> MistakesEnabled;
  base::RxProperty<bool> TimerEnabled;
  base::RxProperty<int> TimeLimit;  // seconds; above 0 the timer counts down
  base::RxProperty<base::DateTime> Date;
  base::RxProperty<base::LevelDifficulty> Difficulty{base::LevelDifficulty::Easy};
  base::RxProperty<int> Score;
  base::RxProperty<int> MaxMistakes;
  base::RxProperty<int> Mistakes;
  base::RxProperty<float> PlayTime;  // seconds
  base::RxProperty<bool> Paused;

  // The same answer for as long as the window is open.
  bool ScoreInsteadOfTitle() const {
    if (!_scoreInsteadOfTitle) _scoreInsteadOfTitle = _bestScoresAvailable && _bestScoresAvailable();
    return *_scoreInsteadOfTitle;
  }

 private:
  std::function<bool()> _bestScoresAvailable;
  mutable std::optional<bool> _scoreInsteadOfTitle;
};

}  // namespace game
