/*
 * Derives complete notes from a solution and its givens, then keeps them in step with placed
 * digits by clearing bits in the peer cells.
 */
#include "game/hints/hint_board.h"

#include "game/hints/candidates.h"

namespace game {

HintBoard::HintBoard(std::span<const int> newSolution, std::span<const int> isGiven) {
  for (int cell = 0; cell < GridCells; ++cell) {
    solution[cell] = newSolution[cell];
    givens[cell] = isGiven[cell] ? newSolution[cell] : 0;
    cells[cell] = givens[cell];
  }
  const TakenDigits takenDigits(cells);
  for (int cell = 0; cell < GridCells; ++cell) {
    const bool isEmpty = cells[cell] == 0;
    notes[cell] = isEmpty ? takenDigits.FindPossibleDigits(cell) : 0;
  }
}

void HintBoard::Place(int cell, int digit) {
  cells[cell] = digit;
  notes[cell] = 0;
  // Placing 3 turns a peer's notes 0b11000 into 0b10000, so 4 stays possible there.
  for (int peer : grid.peers[cell]) notes[peer] &= ~(1 << digit);
}

void HintBoard::SetEditsBits(int cell, int mask) {
  // Bit 10 is the first one above the digit bits 1 to 9.
  constexpr int PlacedByHintBit = 1 << (GridSize + 1);
  cells[cell] = 0;
  notes[cell] = mask | PlacedByHintBit;
}

}  // namespace game
