// Opens the options during a level. On tablets, they appear on a card over the board, and the level is paused
// while the card is open.
#pragma once

#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowOptionsComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;
  base::Signal<> Opened;
  base::Signal<> Closed;

  void OnOptionsButtonClick();
};

}  // namespace game
