// Alerts that several screens show.
#pragma once

#include "ui/views/vard_popup.h"

namespace ui {

// The reason why a service isn't available at the moment.
enum class ServiceAlert { NoInternet, NoDiskSpace, SomethingWrong };

struct PopupUtils {
  // Only SomethingWrong has a second button, which calls `onSupport`.
  static VardPopupData GetServiceAlert(ServiceAlert alert, Action onOk, Action onSupport = {});
  // For buttons that need an internet connection.
  static void OpenNoInternetPopup(WindowsManager& windows);
};

}  // namespace ui
