// The board as the search for hints sees it. If the player can see which digits are wrong, the search treats
// their cells as empty.
#pragma once

#include <optional>

#include "game/hints/candidates.h"
#include "game/hints/hint_board.h"

namespace game {

class SearchedBoard {
 public:
  // Copies the digits of `board`, which must exist until the next call. Throws std::invalid_argument if the
  // board doesn't have 9 × 9 cells.
  void Read(IHintBoard& board);
  // Treats all cells with wrong digits as empty, and returns those that were not empty before.
  CellSet IgnoreMistakes();

  IHintBoard& Source() const;  // throws std::logic_error if no board was read
  const std::array<int, GridCells>& Digits() const { return _digits; }  // 0 for empty cells
  CellSet EmptyCells() const { return _emptyCells; }
  int SolutionOf(int cell) const { return _solution[cell]; }

  // Returns the digits that each empty cell can contain according to its row, column and box.
  const std::array<int, GridCells>& PossibleDigits();
  // Returns those possible digits that this kind of board allows in the cell.
  int CorrectNotesFor(int cell) { return PossibleDigits()[cell] & Source().AllowedDigits(cell); }
  // Returns the player's notes. A cell whose wrong digit is ignored gets all correct notes instead.
  const Candidates& NotedDigits();

 private:
  IHintBoard* _source = nullptr;
  std::span<const int> _solution;
  std::array<int, GridCells> _digits{};
  CellSet _emptyCells;
  CellSet _ignoredMistakes;
  std::optional<std::array<int, GridCells>> _possibleDigits;  // calculated when first needed
  std::array<int, GridCells> _lastNotes{};  // the notes from which `_notedDigits` was calculated
  Candidates _notedDigits;
};

}  // namespace game
