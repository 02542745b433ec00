// Tells the player that the board is full but wrong, and offers to turn on mistake checking.
#pragma once

#include "ui/windows/windows_manager.h"

namespace game {

void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed);

}  // namespace game
