// Functions that query the device. They can be used before the services have started.
#pragma once

#include <string>

#include "core/json/json_value.h"

namespace platform {

struct VardStaticUtils {
  // The link that opened the game or brought it back to the foreground. Empty after ResetDeeplink.
  static std::string GetDeeplink();
  static void ResetDeeplink();

  // Currently unused:
  static bool IsDarkMode();
  static float GetDeviceScale();
  static std::string GetLaunchParametersJson();
  static core::Json::Object GetLaunchParametersDictionary();
  static bool IsDebugBuild();
  static bool IsDebugModuleApi() { return IsDebugBuild(); }
};

struct DeviceHelper {
  // Moves the game to the background, as the back key does in the main menu.
  static void HideApp();
};

// An update of the game that the store has downloaded in the background. Currently unused.
struct InAppUpdate {
  static bool IsUpdateReadyToInstall();
  static bool TryToInstallUpdate();
};

}  // namespace platform
