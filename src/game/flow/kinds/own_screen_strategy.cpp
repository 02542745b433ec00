/*
 * Picks the status bar for kinds with their own screen: a forced return to the menu sets a flag
 * that the next SetStatusBar() uses up.
 */
#include "game/flow/kinds/own_screen_strategy.h"

#include "base/terms/window_ids.h"

namespace game {

void OwnScreenStrategy::SetStatusBar() {
  const bool isMenuOpening = _isMenuOpeningNext;
  _isMenuOpeningNext = false;
  if (isMenuOpening)
    BaseGameStrategy::SetStatusBar();
  else
    SetOwnStatusBar();
}

void OwnScreenStrategy::LoadMenuAfterForceQuit(ui::WindowsManager& windows) {
  _isMenuOpeningNext = true;
  LoadDefaultMainScreen(windows, std::string(base::WindowsId::ForceQuit));
}

}  // namespace game
