// The clock of the puzzle of the day. Uses the server's time, so it doesn't depend on the device's date.
#pragma once

#include "base/date_time.h"
#include "base/scope.h"
#include "game/flow/hooks/feature_scenes.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayConnectionController;

class SudokuOfTheDayTimeManager final : public game::ISudokuOfTheDayTimeManager {
 public:
  explicit SudokuOfTheDayTimeManager(SudokuOfTheDayConnectionController& connection);

  bool TimeIsSet() const override { return _isTimeSet; }
  // Requires TimeIsSet(). Otherwise, reports an error and returns a meaningless value.
  base::DateTime UtcNow() const;
  float SecondsToAdd() const { return SecondsSinceCreation() - _secondsOnSync; }
  base::Signal<> Inited;

 private:
  void OnConnectionEstablished(std::int64_t serverTimestamp);
  float SecondsSinceCreation() const;

  const double _startSeconds;  // subtracted because the clock's values are too large for a float
  float _secondsOnSync = 0;
  base::DateTime _serverTimeOnSync;
  bool _isTimeSet = false;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
