#include "game/hints/hint_board.h"

namespace game {

void HintBoard::Start(std::span<const int> newSolution, std::span<const int> newGivens) {
  for (int cell = 0; cell < GridCells; ++cell) {
    solution[cell] = newSolution[cell];
    givens[cell] = newGivens[cell] ? newSolution[cell] : 0;
    cells[cell] = givens[cell];
  }
  std::array<int, 27> takenDigits{};
  for (int cell = 0; cell < GridCells; ++cell)
    for (int zoneIndex : grid.zonesOfCell[cell]) takenDigits[zoneIndex] |= 1 << cells[cell];
  for (int cell = 0; cell < GridCells; ++cell) {
    const auto& [box, column, row] = grid.zonesOfCell[cell];
    edits[cell] =
        cells[cell] ? 0 : AllDigitsMask & ~(takenDigits[box] | takenDigits[column] | takenDigits[row]);
  }
}

void HintBoard::Place(int cell, int digit) {
  cells[cell] = digit;
  edits[cell] = 0;
  for (int peer : grid.peers[cell]) edits[peer] &= ~(1 << digit);
}

void HintBoard::SetEditsBits(int cell, int mask) {
  cells[cell] = 0;
  edits[cell] = mask | 1 << (GridSize + 1);
}

}  // namespace game
