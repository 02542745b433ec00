/*
 * Computes the current time as the server's timestamp plus the seconds that a monotonic clock has
 * counted since this class received it. The timestamp is taken over once, either in the
 * constructor or when the connection reports it.
 */
#include "features/puzzle_of_the_day/clock/time_manager.h"

#include <cmath>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"
#include "features/puzzle_of_the_day/clock/connection_controller.h"

namespace puzzle_of_the_day {

namespace {
double MonotonicSeconds() {
  return base::Runtime::Current().clock->MonotonicWithSleep();
}
}  // namespace

SudokuOfTheDayTimeManager::SudokuOfTheDayTimeManager(SudokuOfTheDayConnectionController& connection)
    : _startSeconds(MonotonicSeconds()) {
  // Established is raised only once, so a manager created after that has to read the stored
  // timestamp.
  if (connection.IsConnectionEstablished())
    OnConnectionEstablished(connection.ServerUtcTimestamp());
  else
    _scope.Listen(connection.Established, [this](std::int64_t seconds) { OnConnectionEstablished(seconds); });
}

void SudokuOfTheDayTimeManager::OnConnectionEstablished(std::int64_t serverTimestamp) {
  _serverTimeOnSync = base::TimestampToDateTime(serverTimestamp, base::DateKind::Utc);
  _secondsOnSync = SecondsSinceCreation();
  // Set before Inited is raised, so that its listeners can call UtcNow().
  _isTimeSet = true;
  Inited.Invoke();
}

float SudokuOfTheDayTimeManager::SecondsSinceCreation() const {
  return static_cast<float>(MonotonicSeconds() - _startSeconds);
}

base::DateTime SudokuOfTheDayTimeManager::UtcNow() const {
  using core::HandleError;
  if (!_isTimeSet)
    core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                              HandleError::ReasonType::logic_error, "Accessing UtcNow before its inited"});
  constexpr std::int64_t TicksPerMillisecond = base::TimeSpan::PerSecond / 1000;
  const float secondsSinceSync = SecondsToAdd();
  // If the sync came 2 s after creation and it is now 5.5 s after creation, this gives 3500 ms,
  // which are added to the server's time as ticks.
  const std::int64_t millisecondsSinceSync = std::llround(secondsSinceSync * 1000.0);
  return _serverTimeOnSync + base::TimeSpan{millisecondsSinceSync * TicksPerMillisecond};
}

}  // namespace puzzle_of_the_day
