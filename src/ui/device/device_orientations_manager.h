// Whether the screen may turn with the device. A phone stays upright; a tablet follows the switch in its own
// settings, and everybody may hold the present orientation for a while.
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
  // `autoRotationIsOn`: the device's own switch; it is asked whenever the game gets the focus.
  DeviceOrientationsManager(engine::Engine& engine, bool isTablet, std::function<bool()> autoRotationIsOn);

  bool IsOrientationLocked() const { return !_holders.empty(); }
  // A holder counts once, however often it locks.
  void LockOrientation(const void* holder);
  void RemoveLockOrientation(const void* holder);
  base::Signal<bool> OnOrientationLockedChanged;

 private:
  void FollowDevice();
  void Refresh();

  engine::Engine& _engine;
  std::function<bool()> _autoRotationIsOn;
  std::vector<const void*> _holders;  // only compared
  base::Subscription _focusChanged;
};

}  // namespace ui
