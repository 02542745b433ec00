#include "platform/services/vard_static_utils.h"

#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule Utils = AndroidModule::VardUtils;
}

bool VardStaticUtils::IsDarkMode() {
  return AndroidInvoker::CallStatic<bool>(Utils, "GetIsDarkMode");
}
float VardStaticUtils::GetDeviceScale() {
  return AndroidInvoker::CallStatic<float>(Utils, "GetDeviceScale");
}
std::string VardStaticUtils::GetLaunchParametersJson() {
  return AndroidInvoker::CallStatic<std::string>(Utils, "GetLaunchParameters");
}
core::Json::Object VardStaticUtils::GetLaunchParametersDictionary() {
  return core::Json::Parse(GetLaunchParametersJson()).value_or(core::Json()).Members();
}
std::string VardStaticUtils::GetDeeplink() {
  return AndroidInvoker::CallStatic<std::string>(Utils, "GetDeeplink");
}
void VardStaticUtils::ResetDeeplink() {
  AndroidInvoker::CallStatic(Utils, "ResetDeeplink");
}
bool VardStaticUtils::IsDebugBuild() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::System, "DEBUG");
}

bool InAppUpdate::IsUpdateReadyToInstall() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "IsUpdateReadyToInstall");
}
bool InAppUpdate::TryToInstallUpdate() {
  return AndroidInvoker::CallStatic<bool>(AndroidModule::AppUpdatePlugin, "InstallUpdate");
}

void DeviceHelper::HideApp() {
  AndroidInvoker::CallStatic(AndroidModule::System, "moveTaskToBack", true);
}

}  // namespace platform
