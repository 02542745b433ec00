#include "game/core/autocomplete/autocomplete_playback.h"

#include <utility>

#include "base/terms/window_ids.h"
#include "game/core/board/board_controller.h"

namespace game {

namespace {
constexpr std::string_view SkipScreen = "autocomplete_skip";
}  // namespace

std::function<void()> AutocompletePlayback::ForThisRun(void (AutocompletePlayback::*action)()) {
  return [this, action, run = std::weak_ptr(_run)] {
    if (!run.expired()) (this->*action)();
  };
}

void AutocompletePlayback::Forget() {
  _run = nullptr;
  if (_sequence) _input.RemoveInactivityReason(InactivityReason::Autocomplete);
  _sequence.reset();
  _wasEndedByFocusLoss = false;
}

void AutocompletePlayback::Play(const AutocompleteSequence& sequence) {
  IAutocompleteView* view = _board.View().Autocomplete();
  if (!view) return;
  _run = std::make_shared<bool>(true);
  _wasEndedByFocusLoss = false;
  _sequence = sequence;
  _isLast = sequence.IsLast;
  _board.Model()->AddBoardState(BoardState::AutocompleteAnimation);
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  if (sequence.IsLast) _board.SetIsInteractive(false);  // no moves are left: the sequence fills the board
  _window.UpdateAutocompleteInteractions();
  if (sequence.IsLast && sequence.Count() > 1) {
    _reports.SendScreen(SkipScreen, base::WindowsId::GameWindow);
    _board.SetSkipAutocompleteButton(true, ForThisRun(&AutocompletePlayback::OnSkip));
  }
  view->PlayAutocompleteAnimation(*_sequence, ForThisRun(&AutocompletePlayback::OnComplete));
}

void AutocompletePlayback::OnComplete() {
  if (!_sequence) return;
  const int count = std::exchange(_sequence, std::nullopt)->Count();
  Unlock();
  if (count < 2) {
    Finish();
    return;
  }
  _reports.SendScreen("streak", base::WindowsId::GameWindow);
  _window.ShowAutocompleteStreak(count, ForThisRun(&AutocompletePlayback::Finish));
}

void AutocompletePlayback::OnSkip() {
  if (!_sequence) return;
  PlaceRemainingDigits();
  Finish();
  _reports.SendScreenAction(SkipScreen, "button");
}

void AutocompletePlayback::PlaceRemainingDigits() {
  const AutocompleteSequence remaining = *std::exchange(_sequence, std::nullopt);
  _board.View().Autocomplete()->ImmediatelyStopAutocompleteAnimation(remaining);
  Unlock();
}

void AutocompletePlayback::Unlock() {
  _input.RemoveInactivityReason(InactivityReason::Autocomplete);
  _board.SetIsInteractive(true);
  _board.SetSkipAutocompleteButton(false, nullptr);
}

void AutocompletePlayback::Finish() {
  const auto model = _board.Model();
  if (_isLast) _board.AnimateFullBoard({model->Config().Width / 2, model->Config().Height / 2});
  model->RemoveBoardState(BoardState::AutocompleteAnimation);
  _window.UpdateAutocompleteInteractions();
}

void AutocompletePlayback::OnApplicationFocus(bool hasFocus) {
  if (!hasFocus) {
    if (!_sequence) return;
    PlaceRemainingDigits();
    _wasEndedByFocusLoss = true;
  } else if (_wasEndedByFocusLoss && !_input.Paused()) {
    FinishAfterFocusLoss();
  }
}

void AutocompletePlayback::FinishAfterFocusLoss() {
  _wasEndedByFocusLoss = false;
  _board.View().Cells().SelectCurrentCell();
  Finish();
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
