#include "features/rating/rules/rate_us_logic_controller.h"

#include <cmath>
#include <limits>
#include <numeric>

#include "base/runtime.h"
#include "base/time_utils.h"

namespace rating {

namespace {
constexpr std::string_view WinsKey = "rate_showing_count";  // stores the number of wins plus one
constexpr std::string_view ImpressionIndexKey = "rate_actual_impression_index";
constexpr std::string_view WinsAtLastShowKey = "rate_last_show_Index";
constexpr std::string_view AlreadyRatedKey = "rate_already_rated";
constexpr std::string_view ShowingTimeKey = "rate_time";
constexpr std::string_view FailuresKey = "rate_actual_level_fail_array";

bool IsWithinDays(base::TimeSpan ago, int days) {
  const bool isNever = std::abs(ago.TotalSeconds()) < 0.1;
  return days > 0 && !isNever && ago.TotalDays() < days;
}
}  // namespace

// --- stored values

bool RateUsLogicController::AlreadyRated() const {
  return _services.Store.GetValue(AlreadyRatedKey, 0) == 1;
}

void RateUsLogicController::SetAlreadyRated(bool isRated) {
  _services.Store.SetValue(AlreadyRatedKey, isRated ? 1 : 0);
  // Save now, because the player is about to leave the game for the app store.
  _services.Store.ForceSave();
}

int RateUsLogicController::SuccessCounter() const {
  return _services.Store.GetCount(WinsKey, 1) - 1;
}

void RateUsLogicController::SetSuccessCounter(int wins) {
  _services.Store.SetValue(WinsKey, wins + 1);
}

int RateUsLogicController::ActualImpressionIndex() const {
  return _services.Store.GetCount(ImpressionIndexKey);
}

int RateUsLogicController::LastShowSuccess() const {
  return _services.Store.GetCount(WinsAtLastShowKey);
}

void RateUsLogicController::SaveShowingTime() {
  _services.Store.SetValue(ShowingTimeKey, base::ToPackedDate(base::Runtime::Current().clock->Now()));
}

base::TimeSpan RateUsLogicController::TimeSinceShowing() const {
  constexpr std::int64_t TickBits = (std::int64_t{1} << 62) - 1;
  const auto packed = base::ParseNumber<std::int64_t>(_services.Store.GetValue<std::string>(ShowingTimeKey));
  if (!packed || (*packed & TickBits) > base::DateTime::MaxTicks) return {};
  return base::Runtime::Current().clock->UtcNow() - base::DateTime(*packed & TickBits);
}

void RateUsLogicController::MigrateFromCustomRate(const RateUsMigrationData& data) {
  SetSuccessCounter(data.SuccessCounter);
  _services.Store.SetValue(ImpressionIndexKey, data.ActualImpressionIndex);
  _services.Store.SetValue(WinsAtLastShowKey, data.LastShowSuccess);
  _services.Store.SetValue(ShowingTimeKey, data.TimeAfterShowingRate);
  if (!data.FailedCounter.Array.empty())
    _services.Store.SetValue(FailuresKey, _failed.emplace(data.FailedCounter));
  SetAlreadyRated(data.AlreadyRated);
}

RateUsConfig RateUsLogicController::GetConfigFromNative() {
  RateUsConfig config = _defaults.With(_services.Remote);
  if (!_failed) _failed = _services.Store.GetValue<FailedCounter>(FailuresKey);
  _failed->Array.resize(static_cast<std::size_t>(config.PrevLevelCounted) + 2);
  _services.Store.SetValue(FailuresKey, *_failed);
  return config;
}

// --- decision

RateUsLogicController::RateUsResponse RateUsLogicController::NeedShowRateUs() {
  _lastFailedReasons.clear();
  const RateUsConfig config = GetConfigFromNative();
  if (!config.IsEnabled || AlreadyRated()) return {config, false};
  _lastFailedReasons = FindObstacles(config);
  return {config, _lastFailedReasons.empty() && HasEnoughWins(config)};
}

RateUsLogicController::Reasons RateUsLogicController::FindObstacles(const RateUsConfig& config) const {
  using enum RateUsAnalytics::RateFailedReason;
  const std::vector<int>& failures = _failed->Array;
  const auto earlier = std::accumulate(failures.begin() + 2, failures.end(), std::int64_t{0});
  Reasons found;
  if (IsWithinDays(_services.Native.GetLastAnrDateTime(), config.DaysAfterAnr)) found.push_back(anr);
  if (IsWithinDays(_services.Native.GetLastCrashDateTime(), config.DaysAfterCrash)) found.push_back(crash);
  if (IsWithinDays(TimeSinceShowing(), config.DaysAfterRate)) found.push_back(days_after_rate);
  if (config.ActualLevelError >= 0 && failures[1] > config.ActualLevelError) found.push_back(level_failed);
  if (config.PrevLevelError >= 0 && earlier > config.PrevLevelError) found.push_back(previous_level_failed);
  return found;
}

const int* RateUsLogicController::NextImpression(const RateUsConfig& config) const {
  const auto index = static_cast<std::size_t>(ActualImpressionIndex());
  return index < config.Impressions.size() ? &config.Impressions[index] : nullptr;
}

bool RateUsLogicController::HasEnoughWins(const RateUsConfig& config) const {
  const int* wanted = NextImpression(config);
  return wanted ? SuccessCounter() >= *wanted : SuccessCounter() - LastShowSuccess() >= config.Interval;
}

// --- counters

void RateUsLogicController::RegisterEvent(RateEventType eventType) {
  const RateUsConfig config = GetConfigFromNative();
  std::vector<int>& failures = _failed->Array;
  switch (eventType) {
    case RateEventType::Success:
      SetSuccessCounter(SuccessCounter() + 1);
      failures.pop_back();
      failures.insert(failures.begin(), 0);
      return _services.Store.SetValue(FailuresKey, *_failed);
    case RateEventType::Failure:
      if (failures.front() < std::numeric_limits<int>::max()) ++failures.front();
      return _services.Store.SetValue(FailuresKey, *_failed);
    case RateEventType::ShowingRateUs:
      return CountShowing(config);
    case RateEventType::ShowingRateUsWithoutModule:
      return SaveShowingTime();
  }
  throw std::out_of_range("eventType");
}

void RateUsLogicController::CountShowing(const RateUsConfig& config) {
  if (!HasEnoughWins(config)) return;
  _services.Store.SetValue(WinsAtLastShowKey, SuccessCounter());
  SaveShowingTime();
  if (NextImpression(config)) _services.Store.SetValue(ImpressionIndexKey, ActualImpressionIndex() + 1);
}

}  // namespace rating
