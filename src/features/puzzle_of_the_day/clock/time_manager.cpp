#include "features/puzzle_of_the_day/clock/time_manager.h"

#include <cmath>
#include <ctime>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"
#include "features/puzzle_of_the_day/clock/connection_controller.h"

namespace puzzle_of_the_day {

double SecondsAsleep() {
  const auto read = [](clockid_t clock) {
    std::timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
  };
  return std::round(read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC));
}

SudokuOfTheDayTimeManager::SudokuOfTheDayTimeManager(SudokuOfTheDayConnectionController& connection,
                                                     std::function<double()> secondsAsleep)
    : _secondsAsleep(std::move(secondsAsleep)), _start(RealClock()) {
  if (connection.IsConnectionEstablished())
    OnConnectionEstablished(connection.ServerUtcTimestamp());
  else
    _scope.Listen(connection.Established, [this](std::int64_t seconds) { OnConnectionEstablished(seconds); });
}

void SudokuOfTheDayTimeManager::OnConnectionEstablished(std::int64_t serverTimestamp) {
  _serverTimeOnSync = base::TimestampToDateTime(serverTimestamp, /*utc*/ true);
  _initialTime = RealTime();
  _timeIsSet = true;
  Inited.Invoke();
}

double SudokuOfTheDayTimeManager::RealClock() const {
  return base::Runtime::Current().clock->Monotonic() + _secondsAsleep();
}

float SudokuOfTheDayTimeManager::RealTime() const {
  return static_cast<float>(RealClock() - _start);
}

base::DateTime SudokuOfTheDayTimeManager::UtcNow() const {
  using core::HandleError;
  if (!_timeIsSet)
    core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                              HandleError::ReasonType::logic_error, "Accessing UtcNow before its inited"});
  const std::int64_t milliseconds = std::llround(SecondsToAdd() * 1000.0);
  return _serverTimeOnSync + base::TimeSpan{milliseconds * (base::TimeSpan::PerSecond / 1000)};
}

}  // namespace puzzle_of_the_day
