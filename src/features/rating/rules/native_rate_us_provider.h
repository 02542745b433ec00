// System functions that the rating prompt needs.
#pragma once

#include "base/date_time.h"
#include "features/rating/rules/rate_us_analytics.h"

namespace platform {
class VardUtils;
}

namespace rating {

class INativeRateUsProvider {
 public:
  virtual ~INativeRateUsProvider() = default;
  // Time since the game last froze (an "ANR") or crashed; zero if it never has.
  virtual base::TimeSpan GetLastAnrDateTime() const = 0;
  virtual base::TimeSpan GetLastCrashDateTime() const = 0;
  // Returns false if the dialog can't be shown. Only the mock device waits for `delayMilliseconds`.
  virtual bool ShowRateDialog(int delayMilliseconds) = 0;
  // Returns why ShowRateDialog() fails.
  virtual RateUsAnalytics::RateFailedReason DialogFailureReason() const {
    return RateUsAnalytics::RateFailedReason::other;
  }
  virtual bool OpenAppInPlayStore() = 0;
};

class NativeRateUsProviderBase : public INativeRateUsProvider {
 public:
  explicit NativeRateUsProviderBase(platform::VardUtils& utils) : _utils(utils) {}
  base::TimeSpan GetLastAnrDateTime() const final;
  base::TimeSpan GetLastCrashDateTime() const final;

 protected:
  platform::VardUtils& _utils;
};

class NativeRateUsProviderAndroid final : public NativeRateUsProviderBase {
 public:
  using NativeRateUsProviderBase::NativeRateUsProviderBase;
  bool ShowRateDialog(int delayMilliseconds) override;
  bool OpenAppInPlayStore() override;
};

// On iOS, no dialog is shown. The functions only return whether the device is online.
class NativeRateUsProviderIos final : public NativeRateUsProviderBase {
 public:
  using NativeRateUsProviderBase::NativeRateUsProviderBase;
  bool ShowRateDialog(int delayMilliseconds) override;
  RateUsAnalytics::RateFailedReason DialogFailureReason() const override {
    return RateUsAnalytics::RateFailedReason::no_internet;
  }
  bool OpenAppInPlayStore() override;
};

class NativeRateUsProviderMock final : public NativeRateUsProviderBase {
 public:
  using NativeRateUsProviderBase::NativeRateUsProviderBase;
  bool ShowRateDialog(int delayMilliseconds) override;
  bool OpenAppInPlayStore() override { return true; }
};

}  // namespace rating
