/*
 * Runs the latest action given to ScheduleRetry() once its delay has passed.
 */
#include "features/puzzle_of_the_day/clock/web_request_retry_controller.h"

#include <algorithm>

namespace puzzle_of_the_day {
namespace {

constexpr int FirstDelaySeconds = 2;
constexpr int DelayIncreaseSeconds = 8;
constexpr int MaxDelaySeconds = 60;

}  // namespace

void WebRequestRetryController::ScheduleRetry(std::function<void()> action) {
  _scheduledRetry.Stop();
  _onRetryAction = std::move(action);
  // _retries counts the retries that ran, not the calls, and is never reset. After 7 retries the
  // delay is 2 + 7 * 8 = 58 seconds, and after 8 it is capped at 60.
  const int delaySeconds = std::min(FirstDelaySeconds + _retries * DelayIncreaseSeconds, MaxDelaySeconds);
  _scheduledRetry = _tasks.Start(RetryAfterDelay(delaySeconds));
}

engine::Routine WebRequestRetryController::RetryAfterDelay(int seconds) {
  co_await engine::RealSeconds(static_cast<float>(seconds));
  Retry();
}

void WebRequestRetryController::Retry() {
  // Needed if Retry() is called directly, so that the waiting retry doesn't run as well.
  _scheduledRetry.Stop();
  ++_retries;
  // Copy the action, because it may replace itself by calling ScheduleRetry().
  if (const auto action = _onRetryAction) action();
}

}  // namespace puzzle_of_the_day
