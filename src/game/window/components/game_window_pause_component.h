// Pauses the level, either with the pause window or while another window is open. Also saves whether the
// level is paused. If the game was killed during a pause, the level is still paused when it opens again. Also
// handles the back key of the window.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/popups/pause_window.h"

namespace game {

class GameWindowPauseComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  base::Signal<bool> OnPause;

  void PauseButtonClick() { Pause(false); }
  void PauseBoard();  // doesn't open the pause window
  void ResumeBoard();
  void OnEscape();  // closes an open message, or pauses the level if there is none
  void SetPauseState(bool isPaused);
  void Subscribe() override;
  void UnSubscribe() override { _pausedPopupClosed.Dispose(); }
  bool IsBannerShowBlocked() const override;

 private:
  void OnInitialize() override;
  void Pause(bool isSilent);
  void OpenPauseWindow();
  PauseWindowControllerSettings DescribeLevel() const;

  base::Subscription _pausedPopupClosed;
};

}  // namespace game
