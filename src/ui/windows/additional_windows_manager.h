// Provides the window manager that survives scene changes. Its windows appear above those of all scenes, for
// example alerts.
#pragma once

#include "ui/windows/windows_manager.h"

namespace ui {

struct AdditionalWindowsManagerProvider {
  base::Ref<ui::WindowsManager> WindowsManager;
};

}  // namespace ui
