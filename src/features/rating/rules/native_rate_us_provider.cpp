#include "features/rating/rules/native_rate_us_provider.h"

#include "core/device/application_utils.h"
#include "platform/native/android_invoker.h"
#include "platform/services/vard_utils.h"

namespace rating {

using core::ApplicationUtils;
using platform::AndroidInvoker;
using platform::AndroidModule;

namespace {
constexpr std::string_view OwnPackageId = "com.vardimont.sudoku";

base::TimeSpan ToTimeSpan(std::int64_t seconds) {
  return base::TimeSpan::FromSeconds(seconds == -1 ? 0 : static_cast<double>(seconds));
}
}  // namespace

base::TimeSpan NativeRateUsProviderBase::GetLastAnrDateTime() const {
  return ToTimeSpan(_utils.SecondsFromLastAnr());
}

base::TimeSpan NativeRateUsProviderBase::GetLastCrashDateTime() const {
  return ToTimeSpan(_utils.SecondsFromLastCrash());
}

bool NativeRateUsProviderAndroid::ShowRateDialog(int) {
  if (!ApplicationUtils::IsInternetConnection()) return false;
  AndroidInvoker::CallStatic(AndroidModule::RateUs, "ShowRateUsDialog");
  return true;
}

bool NativeRateUsProviderAndroid::OpenAppInPlayStore() {
  AndroidInvoker::CallStatic(AndroidModule::RateUs, "OpenAppInPlayStore", OwnPackageId);
  return true;
}

bool NativeRateUsProviderIos::ShowRateDialog(int) {
  return ApplicationUtils::IsInternetConnection();
}

bool NativeRateUsProviderIos::OpenAppInPlayStore() {
  return ApplicationUtils::IsInternetConnection();
}

bool NativeRateUsProviderMock::ShowRateDialog(int delayMilliseconds) {
  return _utils.ShowRateDialog(delayMilliseconds);
}

}  // namespace rating
