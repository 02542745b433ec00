// Decides whether the screen may rotate with the device. Phones always stay in portrait orientation. Tablets
// follow the system's auto-rotation setting, unless some code locks the orientation:
//
//   orientations.LockOrientation(this);          // while an advertisement is shown
//   orientations.RemoveLockOrientation(this);
#pragma once

#include <functional>
#include <vector>

#include "base/signal.h"

namespace engine {
class Engine;
}

namespace ui {

class DeviceOrientationsManager {
 public:
  // `isAutoRotationOn` returns the system's auto-rotation setting. It is only called on tablets.
  DeviceOrientationsManager(engine::Engine& engine, bool isTablet, std::function<bool()> isAutoRotationOn);

  bool IsOrientationLocked() const { return !_lockOwners.empty(); }
  // An owner that locks the orientation several times only has to unlock it once.
  void LockOrientation(const void* owner);
  void RemoveLockOrientation(const void* owner);
  base::Signal<bool> OnOrientationLockedChanged;

 private:
  void ApplyAutoRotationSetting();
  void UpdateAllowedRotations();

  engine::Engine& _engine;
  std::function<bool()> _isAutoRotationOn;
  std::vector<const void*> _lockOwners;  // compared, but never dereferenced
  base::Subscription _focusSubscription;
};

}  // namespace ui
