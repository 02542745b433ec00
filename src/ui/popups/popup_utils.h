// Alert popups that are used by several screens.
#pragma once

#include "ui/popups/vard_popup.h"

namespace ui {

// Why a service isn't available at the moment.
enum class ServiceAlert { NoInternet, NoDiskSpace, SomethingWrong };

struct PopupUtils {
  // Only SomethingWrong has a second button, which calls `onSupport`.
  static VardPopupData GetServiceAlert(ServiceAlert alert, Action onOk, Action onSupport = {});
  // Call this when the device is offline and the player taps a button that needs an internet connection.
  static void OpenNoInternetPopup(WindowsManager& windows);
};

}  // namespace ui
