// The base class for game types with their own screen, which has its own style for the device's status bar.
// If players are taken to the menu after a long absence, the menu's style is used once instead.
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
  bool _isMenuNext = false;
};

}  // namespace game
