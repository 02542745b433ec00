#include "core/schedule/start_conditions.h"

#include <algorithm>

namespace core {

StartCondition Never() {
  return [](std::function<void()>) { return base::Subscription(); };
}

LocalTime DaysAfterInstall(LocalTime installTime, std::int64_t days) {
  constexpr int StartHour = 7;
  // The number of days comes from a server. Limit it, so that the result is a valid date.
  constexpr std::int64_t Century = 36'525;
  return installTime.Date().AddDays(static_cast<double>(std::clamp(days, -Century, Century))) +
         base::TimeSpan::FromHours(StartHour);
}

void StartConditions::Start(const std::vector<StartCondition>& conditions, std::function<void()> onMet) {
  if (_areAllMet) return;
  Abort();
  _isStarted = true;
  _watchedConditions.resize(conditions.size());
  for (std::size_t i = 0; i < conditions.size(); ++i) Watch(conditions[i], _watchedConditions[i]);
  // Set this after the loop. Otherwise, `onMet` could be called inside the loop and destroy this object.
  _onAllMet = std::move(onMet);
  FinishIfAllAreMet();
}

void StartConditions::Watch(const StartCondition& watchCondition, WatchedCondition& watched) {
  base::Subscription subscription = watchCondition([this, &watched] {
    watched.isMet = true;
    watched.subscription = {};
    FinishIfAllAreMet();
  });
  if (!watched.isMet) watched.subscription = std::move(subscription);
}

void StartConditions::Abort() {
  _watchedConditions.clear();
  _onAllMet = nullptr;
}

void StartConditions::FinishIfAllAreMet() {
  if (!_onAllMet || !std::ranges::all_of(_watchedConditions, &WatchedCondition::isMet)) return;
  _areAllMet = true;
  const std::function<void()> onAllMet = std::exchange(_onAllMet, nullptr);
  onAllMet();
}

}  // namespace core
