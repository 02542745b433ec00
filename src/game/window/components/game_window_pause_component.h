// Pauses the level, with the pause window or behind another one, and remembers that it is paused: a game that
// was killed meanwhile opens paused again. It also answers the back key of the window.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/popups/pause_window.h"

namespace game {

class GameWindowPauseComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  base::Signal<bool> OnPause;

  void PauseButtonClick() { Pause(false); }
  void PauseBoard();  // without the pause window
  void ResumeBoard();
  void OnEscape();  // closes the small thing that is open, else pauses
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
