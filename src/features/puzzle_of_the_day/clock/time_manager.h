// The clock of the puzzle of the day: the server's answer plus the real time since then. The device's own
// date has no say in it.
#pragma once

#include "base/date_time.h"
#include "base/scope.h"
#include "game/flow/hooks/feature_scenes.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayConnectionController;

class SudokuOfTheDayTimeManager final : public game::ISudokuOfTheDayTimeManager {
 public:
  explicit SudokuOfTheDayTimeManager(SudokuOfTheDayConnectionController& connection);

  bool TimeIsSet() const override { return _timeIsSet; }
  base::DateTime UtcNow() const;  // before the time is set it means nothing, which is reported
  float SecondsToAdd() const { return RealTime() - _initialTime; }
  base::Signal<> Inited;

 private:
  void OnConnectionEstablished(std::int64_t serverTimestamp);
  float RealTime() const;

  const double _start;  // the clock's own numbers are too large for a float
  float _initialTime = 0;
  base::DateTime _serverTimeOnSync;
  bool _timeIsSet = false;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
