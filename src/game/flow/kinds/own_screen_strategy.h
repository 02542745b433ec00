// Base class for kinds of levels that have their own main screen, for example a calendar. Adapts the device's
// status bar to this screen.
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
