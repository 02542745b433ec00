// Opens the options from a level. On a tablet they are a card over the board, which pauses meanwhile.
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
