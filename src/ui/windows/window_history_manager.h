// Which screen the player came from.
#pragma once

#include "ui/windows/windows_manager.h"

namespace ui {

class WindowHistoryManager {
 public:
  // Every scene begins a new history with its own manager.
  void Init(WindowsManager& manager) {
    _currentScreenId.clear();
    _previousScreenId.clear();
    _opened = manager.OpenWindow.Subscribe([this](IWindowController& window) {
      _previousScreenId = std::exchange(_currentScreenId, window.ScreenId());
    });
  }
  // "null" when there is none: so analytics knows it.
  std::string GetPrevWindowPlacement() const {
    return _previousScreenId.empty() ? "null" : _previousScreenId;
  }

 private:
  std::string _currentScreenId;
  std::string _previousScreenId;
  base::Subscription _opened;
};

// The manager that lives through all scenes, for features that show their windows over any of them.
struct AdditionalWindowsManagerProvider {
  base::Ref<ui::WindowsManager> WindowsManager;
};

}  // namespace ui
