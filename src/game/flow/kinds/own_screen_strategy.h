// For a kind of game that lands on a screen of its own, whose status bar differs. After a forced return to
// the menu the menu's is right, once.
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
