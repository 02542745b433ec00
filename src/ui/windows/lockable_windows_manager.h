// A window manager that doesn't rotate its windows while the device orientation is locked.
#pragma once

#include "ui/windows/windows_manager.h"

namespace ui {

class LockableWindowsManager final : public WindowsManager {
 public:
  void OnCreate() override;
  void PauseUpdateOrientations() { _isPaused = true; }
  // If the screen was rotated during the pause, the windows only adapt when the manager's node is next
  // resized.
  void ResumeUpdateOrientation() { _isPaused = false; }

 protected:
  bool FollowsOrientation() const override { return !_isPaused; }

 private:
  void OnLockedChanged(bool isLocked);
  bool _isPaused = false;
};

}  // namespace ui
