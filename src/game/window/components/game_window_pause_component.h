// Pauses the level. If the game is killed during a pause, the level is still paused when it is opened again.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/popups/pause_window.h"

namespace game {

class GameWindowPauseComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  base::Signal<bool> OnPause;

  void PauseButtonClick();
  void PauseBoard();  // doesn't open the pause window
  void ResumeBoard();
  void OnEscape();  // closes an open message or, if there is none, pauses the level
  void SetPauseState(bool isPaused);
  void Subscribe() override;
  void UnSubscribe() override { _pausedPopupClosed.Dispose(); }
  bool IsBannerShowBlocked() const override;

 private:
  void OnInitialize() override;
  void Pause();
  void OpenPauseWindow();
  PauseWindowControllerSettings CreatePauseWindowSettings() const;

  base::Subscription _pausedPopupClosed;
};

}  // namespace game
