/*
 * Pauses the window manager's orientation updates while the device orientation is locked, and
 * catches up when it is unlocked.
 */
#include "ui/windows/lockable_windows_manager.h"

#include "core/services/project_context.h"
#include "ui/device/device_orientations_manager.h"

namespace ui {

void LockableWindowsManager::OnCreate() {
  WindowsManager::OnCreate();
  auto* orientations = core::ProjectContext::GetInstance<DeviceOrientationsManager>();
  if (!orientations) return;
  Listen(orientations->OnOrientationLockedChanged, [this](bool isLocked) { OnLockedChanged(isLocked); });
  // The orientation may already be locked, so apply the current state too.
  OnLockedChanged(orientations->IsOrientationLocked());
}

void LockableWindowsManager::OnLockedChanged(bool isLocked) {
  // Set this before updating, so that FollowsOrientation() already returns true.
  _isPaused = isLocked;
  if (!isLocked) UpdateOrientation();
}

}  // namespace ui
