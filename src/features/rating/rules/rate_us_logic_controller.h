// Whether the rating prompt is due: the player has won often enough, has not been failing, and has lately
// seen neither a crash, a freeze nor the prompt. Its counters live in the preferences.
#pragma once

#include "core/saves/data_provider.h"
#include "features/rating/rules/native_rate_us_provider.h"
#include "features/rating/rules/rate_us_analytics.h"
#include "features/rating/rules/rate_us_config.h"

namespace rating {

enum class RateEventType { Success = 0, Failure = 1, ShowingRateUs = 2, ShowingRateUsWithoutModule = 3 };

// Failures since the last win, before that win, and before each of the wins before it.
struct FailedCounter {
  std::vector<int> Array;
};

// The state of an earlier way of asking.
struct RateUsMigrationData {
  int SuccessCounter = 0;
  int ActualImpressionIndex = 0;
  int LastShowSuccess = 0;
  rating::FailedCounter FailedCounter;
  std::int64_t TimeAfterShowingRate = 0;  // a packed date
  bool AlreadyRated = false;
};

class RateUsLogicController {
 public:
  using Reasons = std::vector<RateUsAnalytics::RateFailedReason>;
  struct Services {
    core::IDataProvider& Store;
    const core::IConfigController& Remote;
    const INativeRateUsProvider& Native;
  };
  struct RateUsResponse {
    RateUsConfig Config;
    bool Result = false;
  };
  RateUsLogicController(const Services& services, RateUsConfig defaults)
      : _services(services), _defaults(std::move(defaults)) {}

  RateUsResponse NeedShowRateUs();
  const Reasons& LastFailedReasons() const { return _lastFailedReasons; }  // too few wins is none
  void RegisterEvent(RateEventType eventType);
  RateUsConfig GetConfigFromNative();  // fits the failure counter to it
  void MigrateFromCustomRate(const RateUsMigrationData& data);

  bool AlreadyRated() const;
  void SetAlreadyRated(bool isRated);
  int SuccessCounter() const;
  int ActualImpressionIndex() const;
  int LastShowSuccess() const;

 private:
  Reasons FindObstacles(const RateUsConfig& config) const;
  const int* NextImpression(const RateUsConfig& config) const;  // none when all are used
  bool HasEnoughWins(const RateUsConfig& config) const;
  void CountShowing(const RateUsConfig& config);
  void SaveShowingTime();
  base::TimeSpan TimeSinceShowing() const;  // zero: never
  void SetSuccessCounter(int wins);

  Services _services;
  RateUsConfig _defaults;
  std::optional<FailedCounter> _failed;
  Reasons _lastFailedReasons;
};

}  // namespace rating

template <>
struct core::JsonRecord<rating::FailedCounter> {
  static constexpr std::tuple Fields{JsonField{"Array", &rating::FailedCounter::Array}};
};
