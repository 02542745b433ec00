// Plays autocomplete sequences on a classic board: moves rest while the player watches; the last sequence of
// a game can be skipped; a game that loses the focus gets all its answers at once.
#pragma once

#include <memory>
#include <optional>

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
  void Forget();  // the game left the board
  bool IsPlaying() const { return _sequence.has_value(); }

 private:
  void OnComplete();
  void OnSkip();
  void PlaceRestAtOnce();
  void Unlock();
  void Finish();
  void FinishAfterFocusLoss();
  // For callbacks that others keep: does nothing once another run has begun, for instance under the message
  // of this one, or the game has left the board.
  std::function<void()> OfThisRun(void (AutocompletePlayback::*action)());

  BoardController& _board;
  IInputController& _input;
  IGameWindow& _window;
  ILevelReports& _reports;
  std::optional<AutocompleteSequence> _sequence;  // while it plays
  bool _isLast = false;                           // the sequence played last ends the board
  bool _wasCutByFocusLoss = false;
  std::shared_ptr<const bool> _run;  // until the next one
};

}  // namespace game
