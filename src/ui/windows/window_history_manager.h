// Remembers which screen the player saw before the current one, for analytics.
#pragma once

#include "ui/windows/windows_manager.h"

namespace ui {

class WindowHistoryManager {
 public:
  // Starts a new history. Each scene calls this with its own window manager.
  void Init(WindowsManager& manager) {
    _currentScreenId.clear();
    _previousScreenId.clear();
    _openSubscription = manager.OpenWindow.Subscribe([this](IWindowController& window) {
      _previousScreenId = std::exchange(_currentScreenId, window.ScreenId());
    });
  }
  // Returns the id of the previous screen, or the string "null" if there is none.
  std::string GetPrevWindowPlacement() const {
    return _previousScreenId.empty() ? "null" : _previousScreenId;
  }

 private:
  std::string _currentScreenId;
  std::string _previousScreenId;
  base::Subscription _openSubscription;
};

}  // namespace ui
