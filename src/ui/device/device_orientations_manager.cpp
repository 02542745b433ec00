#include "ui/device/device_orientations_manager.h"

#include <algorithm>

#include "base/scope.h"
#include "engine/engine.h"

namespace ui {

DeviceOrientationsManager::DeviceOrientationsManager(engine::Engine& engine, bool isTablet,
                                                     std::function<bool()> isAutoRotationOn)
    : _engine(engine), _isAutoRotationOn(std::move(isAutoRotationOn)) {
  if (!isTablet) {
    _engine.GetDevice().SetOrientation(engine::ScreenOrientation::Portrait);
    LockOrientation(this);
    return;
  }
  _focusSubscription = _engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
    if (hasFocus) ApplyAutoRotationSetting();
  }));
  UpdateAllowedRotations();
  ApplyAutoRotationSetting();
}

void DeviceOrientationsManager::ApplyAutoRotationSetting() {
  if (_isAutoRotationOn())
    RemoveLockOrientation(this);
  else
    LockOrientation(this);
}

void DeviceOrientationsManager::LockOrientation(const void* owner) {
  if (std::ranges::find(_lockOwners, owner) != _lockOwners.end()) return;
  _lockOwners.push_back(owner);
  if (_lockOwners.size() > 1) return;
  UpdateAllowedRotations();
  OnOrientationLockedChanged.Invoke(true);
}

void DeviceOrientationsManager::RemoveLockOrientation(const void* owner) {
  if (std::erase(_lockOwners, owner) == 0 || !_lockOwners.empty()) return;
  UpdateAllowedRotations();
  OnOrientationLockedChanged.Invoke(false);
}

void DeviceOrientationsManager::UpdateAllowedRotations() {
  const bool mayRotate = !IsOrientationLocked();
  _engine.GetDevice().mayRotateTo = {mayRotate, mayRotate, mayRotate, mayRotate};
}

}  // namespace ui
