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

bool IsWithinDays(base::TimeSpan timeSinceEvent, int days) {
  const bool isNever = std::abs(timeSinceEvent.TotalSeconds()) < 0.1;
  return days > 0 && !isNever && timeSinceEvent.TotalDays() < days;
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
  const auto packedDate =
      base::ParseNumber<std::int64_t>(_services.Store.GetValue<std::string>(ShowingTimeKey));
  if (!packedDate || (*packedDate & TickBits) > base::DateTime::MaxTicks) return {};
  return base::Runtime::Current().clock->UtcNow() - base::DateTime(*packedDate & TickBits);
}

void RateUsLogicController::MigrateFromCustomRate(const RateUsMigrationData& data) {
  SetSuccessCounter(data.SuccessCounter);
  _services.Store.SetValue(ImpressionIndexKey, data.ActualImpressionIndex);
  _services.Store.SetValue(WinsAtLastShowKey, data.LastShowSuccess);
  _services.Store.SetValue(ShowingTimeKey, data.TimeAfterShowingRate);
  if (!data.FailedCounter.Array.empty()) _services.Store.SetValue(FailuresKey, data.FailedCounter);
  SetAlreadyRated(data.AlreadyRated);
}

RateUsConfig RateUsLogicController::GetConfigFromNative() {
  RateUsConfig config = _defaults.MergeRemoteValues(_services.Remote);
  _services.Store.SetValue(FailuresKey, LoadLosses(config));
  return config;
}

FailedCounter RateUsLogicController::LoadLosses(const RateUsConfig& config) const {
  auto losses = _services.Store.GetValue<FailedCounter>(FailuresKey);
  losses.Array.resize(static_cast<std::size_t>(config.PrevLevelCounted) + 2);
  return losses;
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
  const std::vector<int> lossesBetweenWins = LoadLosses(config).Array;
  constexpr int BeforeLastWin = 1, BeforeEarlierWins = 2;  // index 0 contains the losses since the last win
  const int lossesBeforeLastWin = lossesBetweenWins[BeforeLastWin];
  const auto earlierLosses = std::accumulate(lossesBetweenWins.begin() + BeforeEarlierWins,
                                             lossesBetweenWins.end(), std::int64_t{0});
  const auto hasTooManyLosses = [](std::int64_t losses, int maxLosses) {
    return maxLosses >= 0 && losses > maxLosses;
  };
  Reasons obstacles;
  if (IsWithinDays(_services.Native.GetLastAnrDateTime(), config.DaysAfterAnr)) obstacles.push_back(anr);
  if (IsWithinDays(_services.Native.GetLastCrashDateTime(), config.DaysAfterCrash))
    obstacles.push_back(crash);
  if (IsWithinDays(TimeSinceShowing(), config.DaysAfterRate)) obstacles.push_back(days_after_rate);
  if (hasTooManyLosses(lossesBeforeLastWin, config.ActualLevelError)) obstacles.push_back(level_failed);
  if (hasTooManyLosses(earlierLosses, config.PrevLevelError)) obstacles.push_back(previous_level_failed);
  return obstacles;
}

const int* RateUsLogicController::NextImpression(const RateUsConfig& config) const {
  const auto index = static_cast<std::size_t>(ActualImpressionIndex());
  return index < config.Impressions.size() ? &config.Impressions[index] : nullptr;
}

bool RateUsLogicController::HasEnoughWins(const RateUsConfig& config) const {
  const int* requiredWins = NextImpression(config);
  return requiredWins ? SuccessCounter() >= *requiredWins
                      : SuccessCounter() - LastShowSuccess() >= config.Interval;
}

// --- counters

void RateUsLogicController::RegisterEvent(RateEventType eventType) {
  const RateUsConfig config = GetConfigFromNative();
  switch (eventType) {
    case RateEventType::Success:
      return CountWin(config);
    case RateEventType::Failure:
      return CountLoss(config);
    case RateEventType::ShowingRateUs:
      return OnPromptShown(config);
    case RateEventType::ShowingRateUsWithoutModule:
      return SaveShowingTime();
  }
  throw std::out_of_range("eventType");
}

void RateUsLogicController::CountWin(const RateUsConfig& config) {
  SetSuccessCounter(SuccessCounter() + 1);
  FailedCounter losses = LoadLosses(config);
  const int lossesSinceThisWin = 0;
  losses.Array.pop_back();
  losses.Array.insert(losses.Array.begin(), lossesSinceThisWin);
  _services.Store.SetValue(FailuresKey, losses);
}

void RateUsLogicController::CountLoss(const RateUsConfig& config) {
  FailedCounter losses = LoadLosses(config);
  int& lossesSinceLastWin = losses.Array.front();
  if (lossesSinceLastWin < std::numeric_limits<int>::max()) ++lossesSinceLastWin;
  _services.Store.SetValue(FailuresKey, losses);
}

void RateUsLogicController::OnPromptShown(const RateUsConfig& config) {
  if (!HasEnoughWins(config)) return;
  _services.Store.SetValue(WinsAtLastShowKey, SuccessCounter());
  SaveShowingTime();
  if (NextImpression(config)) _services.Store.SetValue(ImpressionIndexKey, ActualImpressionIndex() + 1);
}

}  // namespace rating
