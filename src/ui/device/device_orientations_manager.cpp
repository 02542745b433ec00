#include "ui/device/device_orientations_manager.h"

#include <algorithm>

#include "base/scope.h"
#include "engine/engine.h"

namespace ui {

DeviceOrientationsManager::DeviceOrientationsManager(engine::Engine& engine, bool isTablet,
                                                     std::function<bool()> autoRotationIsOn)
    : _engine(engine), _autoRotationIsOn(std::move(autoRotationIsOn)) {
  if (!isTablet) {
    _engine.GetDevice().SetOrientation(engine::ScreenOrientation::Portrait);
    LockOrientation(this);
    return;
  }
  _focusChanged = _engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
    if (hasFocus) FollowDevice();
  }));
  Refresh();
  FollowDevice();
}

void DeviceOrientationsManager::FollowDevice() {
  _autoRotationIsOn() ? RemoveLockOrientation(this) : LockOrientation(this);
}

void DeviceOrientationsManager::LockOrientation(const void* holder) {
  if (std::ranges::find(_holders, holder) != _holders.end()) return;
  _holders.push_back(holder);
  if (_holders.size() > 1) return;
  Refresh();
  OnOrientationLockedChanged.Invoke(true);
}

void DeviceOrientationsManager::RemoveLockOrientation(const void* holder) {
  if (std::erase(_holders, holder) == 0 || !_holders.empty()) return;
  Refresh();
  OnOrientationLockedChanged.Invoke(false);
}

void DeviceOrientationsManager::Refresh() {
  const bool mayRotate = !IsOrientationLocked();
  _engine.GetDevice().mayRotateTo = {mayRotate, mayRotate, mayRotate, mayRotate};
}

}  // namespace ui
