// Shows messages over a running level. Some levels start with a message. The timer then starts when the
// message has closed.
#pragma once

#include "game/core/board/i_game_window.h"
#include "game/window/components/game_window_component.h"

namespace game {

enum class StartMessageType { None = 0, WinRate = 1, CrocoQuest = 2 };

class GameWindowPopupController final : public GameWindowComponentBase {
 public:
  explicit GameWindowPopupController(GameWindowModel& window);

  base::Signal<> StartMessageShown;
  base::Signal<> OnPopupClose;  // raised even if a level starts without a message
  base::Signal<> WrongSolutionPopupShown;
  base::Signal<> WrongSolutionPopupClosed;

  void OnCompleteHide();  // called when the board is visible to the player
  void OnStartMessageClosed();
  void ShowInfoMessage(CellPosition cell, bool isUnchangeable, ReasonType reason);
  void ShowWrongSolutionPopup();
  // Shows the popup about a wrong solution if it had to wait, for example for the end of a pause.
  void ShowWrongSolutionPopupIfDue();
  bool IsBannerShowBlocked() const override { return _wrongSolutionShown; }

 private:
  void OnUnInitialize() override { _isWrongSolutionPending = false; }
  bool IsStartMessageDue() const;
  void ShowStartMessageOfLevel();
  void ShowStartMessage(StartMessageType type, float winRate);
  void OnStartMessageShown(float winRate);
  void ShowDiffProgressPopup();
  float WinRate() const;

  bool _isStartMessage;
  bool _wrongSolutionShown = false;
  bool _isWrongSolutionPending = false;  // the popup opens when the window accepts input again
};

}  // namespace game
