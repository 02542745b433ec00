/*
 * Takes a snapshot of a board's digits and works out what the empty cells can contain. Read must
 * come first. It empties wrong digits at once if the player can see them; otherwise IgnoreMistakes
 * can do so later. Possible digits are calculated from the snapshot and cached, while the notes
 * are fetched from the board again at each request.
 */
#include "game/hints/searched_board.h"

#include <algorithm>
#include <stdexcept>

namespace game {

void SearchedBoard::Read(IHintBoard& board) {
  const std::span<const int> cells = board.Cells();
  for (const std::span<const int> values : {cells, board.Edits(), board.Solution(), board.Givens()})
    if (values.size() != GridCells)
      throw std::invalid_argument("SearchedBoard: the board must have 9×9 cells");
  _source = &board;
  _solution = board.Solution();
  const int maxNumber = board.MaxNumber();
  for (int cell = 0; cell < GridCells; ++cell) {
    const bool isLocked = cells[cell] > maxNumber;
    _digits[cell] = isLocked ? cells[cell] - maxNumber : cells[cell];
  }
  _emptyCells = CellSet::Where([&](int cell) { return _digits[cell] == 0; });
  _ignoredMistakes = {};
  _possibleDigits.reset();
  if (board.ShowsMistakes()) IgnoreMistakes();
}

CellSet SearchedBoard::IgnoreMistakes() {
  const CellSet wrongCells =
      CellSet::Where([&](int cell) { return _digits[cell] != 0 && _digits[cell] != SolutionOf(cell); });
  // Without new mistakes the digits don't change, so the cached possible digits stay valid.
  if (!wrongCells.Any()) return wrongCells;
  for (int cell : wrongCells) _digits[cell] = 0;
  _emptyCells |= wrongCells;
  _ignoredMistakes |= wrongCells;
  // The removed digits no longer block their peers, so the cached possible digits are out of date.
  _possibleDigits.reset();
  return wrongCells;
}

IHintBoard& SearchedBoard::Source() const {
  if (!_source) throw std::logic_error("SearchedBoard: no board was read");
  return *_source;
}

const std::array<int, GridCells>& SearchedBoard::PossibleDigits() {
  if (_possibleDigits) return *_possibleDigits;
  const TakenDigits takenDigits(_digits);
  auto& possibleDigits = _possibleDigits.emplace();
  for (int cell : _emptyCells) possibleDigits[cell] = takenDigits.FindPossibleDigits(cell);
  return possibleDigits;
}

const Candidates& SearchedBoard::NotedDigits() {
  std::array<int, GridCells> notes;
  std::copy_n(Source().Edits().data(), GridCells, notes.begin());
  // This comes before the comparison, so that replaced notes also count as a change.
  for (int cell : _ignoredMistakes) notes[cell] = CorrectNotesFor(cell);
  const bool isUpToDate = notes == _lastNotes;
  if (isUpToDate) return _notedDigits;
  _lastNotes = notes;
  for (int cell = 0; cell < GridCells; ++cell) _notedDigits.masks[cell] = _lastNotes[cell] & AllDigitsMask;
  _notedDigits.UpdatePositions();
  return _notedDigits;
}

}  // namespace game
