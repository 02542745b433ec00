/*
 * Limits the subscriptions of a component to one level, and provides the shared switches for
 * input, the pause state and the timer.
 */
#include "game/window/components/game_window_component.h"

#include "game/screen/bar/in_game_bar_controller.h"

namespace game {

void GameWindowComponentBase::Initialize() {
  _isInitialized = true;
  OnInitialize();
}

void GameWindowComponentBase::UnInitialize() {
  if (!_isInitialized) return;
  _isInitialized = false;
  OnUnInitialize();
  _levelScope.Clear();
}

void GameWindowComponentBase::StopInput() {
  _window.Window.Unsubscribe();
}

void GameWindowComponentBase::ResumeInput() {
  _window.Window.Subscribe();
}

bool GameWindowComponentBase::AcceptsInput() const {
  return _window.Window.IsSubscribed();
}

// Input stops first and resumes last, so the window accepts none while the level and the bar are
// changing their pause state.
void GameWindowComponentBase::LockGame(bool isLocked) {
  if (isLocked) StopInput();
  if (Level()) Level()->MockPauseState(isLocked);
  _window.Bar.Model().Paused.Set(isLocked);
  if (!isLocked) ResumeInput();
}

void SetTimerFrozen(BoardModel& board, TimerFreezeFactors reason, bool isFrozen) {
  // With AdsShown and a second reason set, removing AdsShown leaves the second one in place.
  const TimerFreezeFactors otherReasons = board.TimerFreezeFactors() & ~reason;
  board.SetTimerFreezeFactors(isFrozen ? otherReasons | reason : otherReasons);
}

}  // namespace game
