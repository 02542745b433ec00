// Base class for game types that have their own screen. While that screen is open, the device's status bar
// matches it. If the player is taken to the menu after a long absence, the status bar gets the menu's style.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {

class OwnScreenStrategy : public BaseGameStrategy {
 public:
  void SetStatusBar() override;

 protected:
  virtual void SetOwnStatusBar() = 0;
  void LoadMenuAfterForceQuit(ui::WindowsManager& windows);

 private:
  bool _isMenuOpeningNext = false;
};

}  // namespace game
