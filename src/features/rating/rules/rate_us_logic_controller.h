// Decides whether to ask the player for a rating, based on recent wins, lost levels, crashes and prompts.
#pragma once

#include "core/saves/data_provider.h"
#include "features/rating/rules/native_rate_us_provider.h"
#include "features/rating/rules/rate_us_analytics.h"
#include "features/rating/rules/rate_us_config.h"

namespace rating {

enum class RateEventType { Success = 0, Failure = 1, ShowingRateUs = 2, ShowingRateUsWithoutModule = 3 };

// How many levels the player has lost before each win: Array[0] since the last win, Array[1] between the last
// two wins, and so on.
struct FailedCounter {
  std::vector<int> Array;
};

// The counters of an earlier implementation of the rating prompt.
struct RateUsMigrationData {
  int SuccessCounter = 0;
  int ActualImpressionIndex = 0;
  int LastShowSuccess = 0;
  rating::FailedCounter FailedCounter;
  std::int64_t TimeAfterShowingRate = 0;  // see base::ToPackedDate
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
  // Returns the obstacles that NeedShowRateUs() last found, such as a recent crash. This list may be empty
  // even if no prompt is due, for example if the player hasn't won enough levels yet.
  const Reasons& LastFailedReasons() const { return _lastFailedReasons; }
  void RegisterEvent(RateEventType eventType);
  RateUsConfig GetConfigFromNative();  // also resizes the stored list of lost levels
  void MigrateFromCustomRate(const RateUsMigrationData& data);

  bool AlreadyRated() const;
  void SetAlreadyRated(bool isRated);
  int SuccessCounter() const;
  int ActualImpressionIndex() const;
  int LastShowSuccess() const;

 private:
  Reasons FindObstacles(const RateUsConfig& config) const;
  const int* NextImpression(const RateUsConfig& config) const;  // null after the last one
  bool HasEnoughWins(const RateUsConfig& config) const;
  void CountWin(const RateUsConfig& config);
  void CountLoss(const RateUsConfig& config);
  // Returns the numbers of levels that were lost before recent wins. `config` determines how many wins are
  // taken into account.
  FailedCounter LoadLosses(const RateUsConfig& config) const;
  void OnPromptShown(const RateUsConfig& config);
  void SaveShowingTime();
  base::TimeSpan TimeSinceShowing() const;  // zero if it was never shown
  void SetSuccessCounter(int wins);

  Services _services;
  RateUsConfig _defaults;
  Reasons _lastFailedReasons;
};

}  // namespace rating

template <>
struct core::JsonRecord<rating::FailedCounter> {
  static constexpr std::tuple Fields{JsonField{"Array", &rating::FailedCounter::Array}};
};
