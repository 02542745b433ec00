// Questions to the device that need no service: they may be asked before anything has started.
#pragma once

#include <string>

#include "core/json/json_value.h"

namespace platform {

struct VardStaticUtils {
  static bool IsDarkMode();
  static float GetDeviceScale();
  static std::string GetLaunchParametersJson();
  static core::Json::Object GetLaunchParametersDictionary();
  // The link that the game was opened with or came back by; empty once it has been reset.
  static std::string GetDeeplink();
  static void ResetDeeplink();
  static bool IsDebugBuild();
  static bool IsDebugModuleApi() { return IsDebugBuild(); }
};

// An update that the store has downloaded while the game ran.
struct InAppUpdate {
  static bool IsUpdateReadyToInstall();
  static bool TryToInstallUpdate();
};

struct DeviceHelper {
  // To the background, as the back key does on a first screen.
  static void HideApp();
};

}  // namespace platform
