#include "core/schedule/start_conditions.h"

#include <algorithm>

namespace core {

StartCondition Never() {
  return [](std::function<void()>) { return base::Subscription(); };
}

LocalTime DaysAfterInstall(LocalTime installed, std::int64_t days) {
  constexpr int StartHour = 7;
  // The number of days comes from a server. Limit it, so that the result is a valid date.
  constexpr std::int64_t Century = 36'525;
  return installed.Date().AddDays(static_cast<double>(std::clamp(days, -Century, Century))) +
         base::TimeSpan::FromHours(StartHour);
}

void StartConditions::Start(const std::vector<StartCondition>& conditions, std::function<void()> reached) {
  if (_isReached) return;
  Abort();
  _isStarted = true;
  _watches.resize(conditions.size());
  for (std::size_t i = 0; i < conditions.size(); ++i) {
    base::Subscription subscription = conditions[i]([this, i] {
      _watches[i].isMet = true;
      _watches[i].subscription = {};
      FinishIfAllAreMet();
    });
    if (!_watches[i].isMet) _watches[i].subscription = std::move(subscription);
  }
  _reached = std::move(reached);
  FinishIfAllAreMet();
}

void StartConditions::Abort() {
  _watches.clear();
  _reached = nullptr;
}

void StartConditions::FinishIfAllAreMet() {
  if (!_reached || !std::ranges::all_of(_watches, &Watch::isMet)) return;
  _isReached = true;
  std::exchange(_reached, nullptr)();
}

}  // namespace core
