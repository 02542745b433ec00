#include "features/puzzle_of_the_day/clock/web_request_retry_controller.h"

#include <algorithm>

namespace puzzle_of_the_day {
namespace {

constexpr int RetryBaseTime = 2;
constexpr int RetryTimeIncrease = 8;
constexpr int RetryMaxTime = 60;

}  // namespace

void WebRequestRetryController::ScheduleRetry(std::function<void()> action) {
  _waiting.Stop();
  _onRetryAction = std::move(action);
  _waiting = _tasks.Start(RetryAfter(std::min(_retries * RetryTimeIncrease + RetryBaseTime, RetryMaxTime)));
}

engine::Routine WebRequestRetryController::RetryAfter(int seconds) {
  co_await engine::RealSeconds(static_cast<float>(seconds));
  Retry();
}

void WebRequestRetryController::Retry() {
  _waiting.Stop();
  ++_retries;
  // Copy the action, because it may replace itself by calling ScheduleRetry().
  if (const auto action = _onRetryAction) action();
}

}  // namespace puzzle_of_the_day
