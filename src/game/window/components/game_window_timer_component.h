// Stops the timer while the player can't see the board, for example because another window or an
// advertisement covers it.
#pragma once

#include "game/window/components/game_window_component.h"
#include "platform/ads/ads_sudoku_manager.h"

namespace game {

class GameWindowTimerComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

 private:
  void OnInitialize() override;
  void FreezeWhileCovered();
  void FreezeWithoutFocus();
  void FreezeDuringAds();
  void OnAdStateChanged(platform::AdState state);
};

}  // namespace game
