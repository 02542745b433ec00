// The messages over a running level. When the player first sees the board, one of them may tell what lies
// ahead; the timer starts when it is gone, and at once when there is none.
#pragma once

#include "game/core/board/i_game_window.h"
#include "game/window/components/game_window_component.h"

namespace game {

enum class StartMessageType { None = 0, WinRate = 1, CrocoQuest = 2 };

class GameWindowPopupController final : public GameWindowComponentBase {
 public:
  explicit GameWindowPopupController(GameWindowModel& window);

  base::Signal<> StartMessageShown;
  base::Signal<> OnPopupClose;  // also when none was shown at the beginning
  base::Signal<> WrongSolutionPopupShown;
  base::Signal<> WrongSolutionPopupClosed;

  void OnCompleteHide();  // the player sees the board
  void OnStartMessageClosed();
  void ShowInfoMessage(CellPosition cell, bool isConst, ReasonType reason);
  void ShowWrongSolutionPopup();
  // The board may have been filled behind a pause, or by an explained hint that still had to close.
  void ShowWrongSolutionPopupIfDue() {
    if (Level() && std::exchange(_isWrongSolutionDue, false)) Level()->CheckWrongSolution(nullptr);
  }
  bool IsBannerShowBlocked() const override { return _wrongSolutionShown; }

 private:
  void OnUnInitialize() override { _isWrongSolutionDue = false; }
  bool IsStartMessageDue() const;
  void ShowOpening();
  void ShowStartMessage(StartMessageType type, float winRate);
  void ShowDiffProgressPopup();
  float WinRate() const;

  bool _isStartMessage;
  bool _wrongSolutionShown = false;
  bool _isWrongSolutionDue = false;
};

}  // namespace game
