// Decides whether the screen may rotate together with the device. Phones always stay in portrait orientation.
// Tablets follow the auto-rotation setting of the system. In addition, any code can lock the current
// orientation temporarily:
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
  // `autoRotationIsOn` returns the system setting. On tablets, it is called at startup and whenever the game
  // gets the focus.
  DeviceOrientationsManager(engine::Engine& engine, bool isTablet, std::function<bool()> autoRotationIsOn);

  bool IsOrientationLocked() const { return !_holders.empty(); }
  // A holder that locks several times needs to unlock only once.
  void LockOrientation(const void* holder);
  void RemoveLockOrientation(const void* holder);
  base::Signal<bool> OnOrientationLockedChanged;

 private:
  void FollowDevice();
  void Refresh();

  engine::Engine& _engine;
  std::function<bool()> _autoRotationIsOn;
  std::vector<const void*> _holders;  // compared, but never dereferenced
  base::Subscription _focusChanged;
};

}  // namespace ui
