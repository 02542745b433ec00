// Alerts that several screens show.
#pragma once

namespace ui {

class WindowsManager;

struct PopupUtils {
  // For an entry that needs the network.
  static void OpenNoInternetPopup(WindowsManager& windows);
};

}  // namespace ui
