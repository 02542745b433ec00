// The buttons under the result: the next game, and the one for the menu. Which there are and what they say
// depends on the kind of game. They stand below each other, on a tablet that lies on its side beside.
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
