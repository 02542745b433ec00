// The base class for game types that have a screen of their own. While this screen is open, the device's
// status bar has a matching style. If a long absence takes the player to the menu instead, the status bar
// gets the menu's style.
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
