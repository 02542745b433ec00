// The interfaces through which BoardController controls the board on the screen.
#pragma once

#include <functional>
#include <optional>

#include "base/signal.h"
#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/board/board_terms.h"

namespace game {

class BoardModel;

// How a cell is highlighted.
enum class CellModifier {
  None = 0,
  Selected = 1,
  NearSelected = 2,
  SameNumber = 3,
  Error = 4,
  Custom = 5,
  Default = 6
};

// Whether a cell stays selected when the highlights are removed.
enum SelectionChange { OnlyRemoveHighlights, DeselectCell };

class IBoardCells {
 public:
  virtual ~IBoardCells() = default;

  base::Signal<CellPosition> CellClick;

  virtual bool IsCellSelected() const = 0;
  virtual void SelectCurrentCell() = 0;
  virtual void ClearSelection(SelectionChange change, CellModifier modifier) = 0;
  virtual bool FindRepeatNumbers(CellPosition position, int number) = 0;
};

// Plays the autocomplete animation, which also writes the digits to the model.
class IAutocompleteView {
 public:
  virtual ~IAutocompleteView() = default;
  virtual void PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                         std::function<void()> onComplete) = 0;
  virtual void PauseAutocompleteAnimation(bool paused) = 0;
  // Places all remaining digits at once. `onComplete` isn't called.
  virtual void ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) = 0;
};

class IBoardView {
 public:
  virtual ~IBoardView() = default;

  virtual IBoardCells& Cells() = 0;
  // Null for variants without autocomplete.
  virtual IAutocompleteView* Autocomplete() { return nullptr; }

  virtual void Initialize(BoardModel& model) = 0;
  virtual void UnInitialize() = 0;

  virtual bool IsInteractive() const = 0;
  virtual void SetIsInteractive(bool value) = 0;
  virtual bool IsPaused() const = 0;
  virtual void SetIsPaused(bool value) = 0;
  // The digit chosen on the number pad, if any. The next tap on a cell enters it.
  virtual std::optional<int> NumberFirstInputNumber() const = 0;
  virtual void SetNumberFirstInputNumber(std::optional<int> number) = 0;

  virtual void ChangeBoardSize() = 0;
  virtual void ShowZoom(CellPosition position) = 0;
  virtual void HideZoom() = 0;
  virtual void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) = 0;
  virtual void AnimateFullBoard(CellPosition start) = 0;
  // Ignores taps as if the game were paused, but keeps the board visible.
  virtual void MockPauseState(bool value) = 0;
};

}  // namespace game
