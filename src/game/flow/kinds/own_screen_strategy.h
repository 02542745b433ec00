// Base class of the strategies for game types that have their own screen. It adapts the device's status bar
// to this screen.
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
