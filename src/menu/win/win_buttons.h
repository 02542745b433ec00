// Sets up the buttons of the win screen that lead to the next level and to the menu.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/controls/vard_button.h"

namespace menu {

void SetUpWinButtons(ui::VardButton& next, ui::VardButton& main, base::GameType gameType);

}  // namespace menu
