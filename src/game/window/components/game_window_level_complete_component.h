// Handles the end of a level. After a win, it waits for the animations on the board and opens the win screen.
// After a loss, it offers a second chance.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/components/lost_level.h"

namespace game {

class GameWindowLevelCompleteComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  base::Signal<> WrongSolution;
  base::Signal<> Win;  // the win screen is open, so the board can be closed
  base::Signal<> WinHideBanner;
  base::Signal<const LostLevel&> OnSecondChance;

 private:
  void OnInitialize() override;
  void OnUnInitialize() override;
  void OnResolved();
  void CompleteAfterAutocomplete();
  void CompleteLevel();
  void CaptureBoard();
  void OnFailed(FailReason reason);
  void RewardedPopupClosed();
  GameOverSettings CreateGameOverSettings(FailReason reason);

  base::Subscription _recordAnimation;
};

}  // namespace game
