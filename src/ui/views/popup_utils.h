// Alerts that several screens show.
#pragma once

#include "ui/views/vard_popup.h"

namespace ui {

// Why a service can't be used just now.
enum class ServiceAlert { NoInternet, NoDiskSpace, SomethingWrong };

struct PopupUtils {
  // The second button, which offers the support desk, is only there when something went wrong.
  static VardPopupData GetServiceAlert(ServiceAlert alert, Action onOk, Action onSupport = {});
  // For an entry that needs the network.
  static void OpenNoInternetPopup(WindowsManager& windows);
};

}  // namespace ui
