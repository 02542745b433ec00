// Decides whether the screen may rotate with the device. Phones always stay in portrait orientation. Tablets
// follow the system's auto-rotation setting. In addition, any code can temporarily lock the current
// orientation:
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
  // `isAutoRotationOn` returns the system's auto-rotation setting. On tablets, it is called at startup and
  // whenever the game gains focus.
  DeviceOrientationsManager(engine::Engine& engine, bool isTablet, std::function<bool()> isAutoRotationOn);

  bool IsOrientationLocked() const { return !_lockOwners.empty(); }
  // Locks aren't counted: an owner that locks the orientation several times only has to unlock it once.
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
