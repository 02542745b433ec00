// Fills cells one after another, with an animation. The player can't make moves during the animation. If the
// game loses focus, all remaining digits are placed at once.
#pragma once

#include <optional>

#include "base/scope.h"
#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/board/i_game_window.h"
#include "game/core/board/i_input_controller.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

class AutocompletePlayback {
 public:
  AutocompletePlayback(BoardController& board, IInputController& input, IGameWindow& window,
                       ILevelReports& reports)
      : _board(board), _input(input), _window(window), _reports(reports) {}

  void Play(const AutocompleteSequence& sequence);
  void OnPause();
  void OnResume();
  void OnApplicationFocus(bool hasFocus);
  void Cancel();  // called when the board is closed or shows the next level
  bool IsPlaying() const { return _sequence.has_value(); }

 private:
  void OnAnimationComplete();
  void OnSkip();
  void PlaceRemainingDigits();
  void LockBoard();
  void ShowSkipButton();
  void UnlockBoard();
  void FinishAutocomplete();
  void FinishAfterFocusLoss();

  BoardController& _board;
  IInputController& _input;
  IGameWindow& _window;
  ILevelReports& _reports;
  std::optional<AutocompleteSequence> _sequence;  // set while its animation is playing
  bool _completesBoard = false;                   // the animation fills the last cells of the board
  bool _wasEndedByFocusLoss = false;
  base::Scope _callbacks;  // callbacks of the current animation; cleared when the next one starts
};

}  // namespace game
