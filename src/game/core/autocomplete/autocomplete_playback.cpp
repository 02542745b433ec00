/*
 * Runs one autocomplete animation at a time and keeps the board locked until it ends. Play() locks
 * the board, and the animation then ends by completing, by a tap on the skip button, or by a loss
 * of focus. In all three cases the sequence is reset first, then the board is unlocked, and
 * FinishAutocomplete() removes the board state last, possibly much later. Cancel() drops
 * everything without finishing.
 */
#include "game/core/autocomplete/autocomplete_playback.h"

#include "base/terms/window_ids.h"
#include "game/core/board/board_controller.h"

namespace game {

namespace {
constexpr std::string_view SkipScreenName = "autocomplete_skip";
}  // namespace

void AutocompletePlayback::Cancel() {
  _callbacks.Clear();
  // Without a sequence, UnlockBoard() has already removed this reason.
  if (_sequence) _input.RemoveInactivityReason(InactivityReason::Autocomplete);
  _sequence.reset();
  _wasEndedByFocusLoss = false;
}

void AutocompletePlayback::Play(const AutocompleteSequence& sequence) {
  IAutocompleteView* view = _board.View().Autocomplete();
  if (!view) return;
  _callbacks.Clear();
  _wasEndedByFocusLoss = false;
  // Keep a copy, because the caller reuses its sequence for the next search.
  _sequence = sequence;
  // Set this before LockBoard(), which reads it.
  _completesBoard = sequence.IsLast;
  LockBoard();
  // Five cells that complete the board can be skipped. A single last cell can't, nor can five
  // cells that leave others open.
  const bool canBeSkipped = _completesBoard && sequence.Count() > 1;
  if (canBeSkipped) ShowSkipButton();
  view->PlayAutocompleteAnimation(*_sequence, _callbacks.WhileAlive([this] { OnAnimationComplete(); }));
}

void AutocompletePlayback::OnAnimationComplete() {
  // The digits were already placed by a skip or a loss of focus.
  if (!_sequence) return;
  const int filledCellCount = _sequence->Count();
  _sequence.reset();
  UnlockBoard();
  constexpr int MinStreakLength = 2;
  if (filledCellCount < MinStreakLength) {
    FinishAutocomplete();
    return;
  }
  _reports.SendScreen("streak", base::WindowsId::GameWindow);
  // The board state stays set until the window calls back, so a streak finishes later than a
  // single cell.
  _window.ShowAutocompleteStreak(filledCellCount, _callbacks.WhileAlive([this] { FinishAutocomplete(); }));
}

void AutocompletePlayback::OnSkip() {
  if (!_sequence) return;
  PlaceRemainingDigits();
  FinishAutocomplete();
  _reports.SendScreenAction(SkipScreenName, "button");
}

void AutocompletePlayback::PlaceRemainingDigits() {
  const AutocompleteSequence remaining = *_sequence;
  // Reset the sequence before stopping the animation. If stopping it reports completion,
  // OnAnimationComplete() then returns early.
  _sequence.reset();
  _board.View().Autocomplete()->ImmediatelyStopAutocompleteAnimation(remaining);
  UnlockBoard();
}

void AutocompletePlayback::LockBoard() {
  _board.Model()->AddBoardState(BoardState::AutocompleteAnimation);
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  if (_completesBoard) _board.SetIsInteractive(false);
  _window.UpdateAutocompleteInteractions();
}

void AutocompletePlayback::ShowSkipButton() {
  _reports.SendScreen(SkipScreenName, base::WindowsId::GameWindow);
  constexpr bool IsShown = true;
  _board.SetSkipAutocompleteButton(IsShown, _callbacks.WhileAlive([this] { OnSkip(); }));
}

void AutocompletePlayback::UnlockBoard() {
  _input.RemoveInactivityReason(InactivityReason::Autocomplete);
  _board.SetIsInteractive(true);
  constexpr bool IsSkipButtonShown = false;
  _board.SetSkipAutocompleteButton(IsSkipButtonShown, nullptr);
}

void AutocompletePlayback::FinishAutocomplete() {
  const auto model = _board.Model();
  // The animation starts in the middle: on a 9x9 board, 9 / 2 = 4 gives the cell (4, 4).
  if (_completesBoard) _board.AnimateFullBoard({model->Config().Width / 2, model->Config().Height / 2});
  model->RemoveBoardState(BoardState::AutocompleteAnimation);
  _window.UpdateAutocompleteInteractions();
}

void AutocompletePlayback::OnApplicationFocus(bool hasFocus) {
  if (hasFocus) {
    if (!_wasEndedByFocusLoss) return;
    // If the game is still paused when focus returns, OnResume() finishes instead.
    const bool finishesOnResume = _input.Paused();
    if (!finishesOnResume) FinishAfterFocusLoss();
  } else if (_sequence) {
    PlaceRemainingDigits();
    _wasEndedByFocusLoss = true;
  }
}

void AutocompletePlayback::FinishAfterFocusLoss() {
  // Clear the flag first, so that focus and resume can't both finish the same sequence.
  _wasEndedByFocusLoss = false;
  _board.View().Cells().SelectCurrentCell();
  FinishAutocomplete();
}

void AutocompletePlayback::OnPause() {
  if (_sequence) _board.View().Autocomplete()->PauseAutocompleteAnimation(true);
}

void AutocompletePlayback::OnResume() {
  if (_wasEndedByFocusLoss) {
    FinishAfterFocusLoss();
  } else if (_sequence) {
    _board.View().Autocomplete()->PauseAutocompleteAnimation(false);
  }
}

}  // namespace game
