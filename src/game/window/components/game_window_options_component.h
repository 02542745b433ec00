// Opens the options during a level. On tablets, they are shown over the board, and the level is paused.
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
