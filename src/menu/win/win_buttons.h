// Sets up the buttons of the win screen that lead to the next level and to the menu.
#pragma once

#include "base/terms/game_terms.h"
#include "engine/canvas/groups.h"
#include "ui/controls/vard_button.h"
#include "ui/device/device_specific.h"

namespace menu {

void SetUpWinButtons(ui::VardButton& next, ui::VardButton& main, base::GameType gameType);

class WinButtonsPlace final : public ui::DeviceSpecificComponent {
 protected:
  void OnAwake() override;
  void OnOrientationChanged(ui::VardScreenOrientation) override { OnAwake(); }
};

}  // namespace menu
