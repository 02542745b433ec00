// System functions that the rating prompt needs.
#pragma once

#include "base/date_time.h"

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
  virtual bool ShowRateDialog(int delayMilliseconds) = 0;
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
  bool OpenAppInPlayStore() override;
};

class NativeRateUsProviderMock final : public NativeRateUsProviderBase {
 public:
  using NativeRateUsProviderBase::NativeRateUsProviderBase;
  bool ShowRateDialog(int delayMilliseconds) override;
  bool OpenAppInPlayStore() override { return true; }
};

}  // namespace rating
