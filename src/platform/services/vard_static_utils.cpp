/*
 * Passes each query or command straight to a native Android module. Nothing is cached here, so
 * repeated calls ask the device again.
 */
#include "platform/services/vard_static_utils.h"

#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule DeviceModule = AndroidModule::VardUtils;
}

std::string VardStaticUtils::GetDeeplink() {
  return AndroidInvoker::CallStatic<std::string>(DeviceModule, "GetDeeplink");
}
void VardStaticUtils::ResetDeeplink() {
  AndroidInvoker::CallStatic(DeviceModule, "ResetDeeplink");
}

bool VardStaticUtils::IsDarkMode() {
  return AndroidInvoker::CallStatic<bool>(DeviceModule, "GetIsDarkMode");
}
float VardStaticUtils::GetDeviceScale() {
  return AndroidInvoker::CallStatic<float>(DeviceModule, "GetDeviceScale");
}
std::string VardStaticUtils::GetLaunchParametersJson() {
  return AndroidInvoker::CallStatic<std::string>(DeviceModule, "GetLaunchParameters");
}
// Text that can't be parsed is replaced by an empty JSON value instead of raising an error. The
// members are copied into the result before the temporary JSON value is destroyed.
core::Json::Object VardStaticUtils::GetLaunchParametersDictionary() {
  return core::Json::Parse(GetLaunchParametersJson()).value_or(core::Json()).Members();
}
bool VardStaticUtils::IsDebugBuild() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::System, "DEBUG");
}

void DeviceHelper::HideApp() {
  // With `true`, Android moves the task to the back even if the current activity isn't the first
  // one in it. The activity isn't finished, so the player can return to it.
  AndroidInvoker::CallStatic(AndroidModule::System, "moveTaskToBack", true);
}

bool InAppUpdate::IsUpdateReadyToInstall() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "IsUpdateReadyToInstall");
}
bool InAppUpdate::TryToInstallUpdate() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "InstallUpdate");
}

}  // namespace platform
