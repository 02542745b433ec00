// A windows manager that doesn't turn its windows while the device's orientation is locked.
#pragma once

#include "ui/windows/windows_manager.h"

namespace ui {

class LockableWindowsManager final : public WindowsManager {
 public:
  void OnCreate() override;
  void PauseUpdateOrientations() { _isPaused = true; }
  // What changed meanwhile shows with the next new size.
  void ResumeUpdateOrientation() { _isPaused = false; }

 protected:
  bool FollowsOrientation() const override { return !_isPaused; }

 private:
  void OnLockedChanged(bool isLocked);
  bool _isPaused = false;
};

}  // namespace ui
