// The board as the searches for a hint see it, and a plain one without a running game around it.
#pragma once

#include <array>
#include <span>

#include "game/hints/grid.h"

namespace game {

// Only boards of 9×9 cells with boxes of 3×3 can be searched. Every list has 81 values, row by row.
class IHintBoard {
 public:
  virtual ~IHintBoard() = default;
  // 0 is empty; what a hint or the autocomplete placed is the digit + MaxNumber.
  virtual std::span<const int> Cells() const = 0;
  // The player's notes as they are now: bit d for digit d, bit MaxNumber + 1 when a hint wrote them.
  virtual std::span<const int> Edits() const = 0;
  virtual std::span<const int> Solution() const = 0;
  virtual std::span<const int> Givens() const = 0;  // not 0 for a given cell
  virtual int MaxNumber() const = 0;
  virtual bool ShowsMistakes() const { return false; }  // wrong digits are red
  // Bit d for each digit that the marks of the puzzle leave to a cell.
  virtual int AllowedDigits(int /*cell*/) const { return AllDigitsMask; }
  // Empties the cell, writes the notes and marks them as a hint's; leaves no undo step.
  virtual void SetEditsBits(int cell, int mask) = 0;
};

// A player who keeps complete notes: a new board has them all, a placed digit leaves its neighbours'.
class HintBoard final : public IHintBoard {
 public:
  HintBoard() = default;
  // 81 digits each; a given is any value but 0.
  HintBoard(std::span<const int> solution, std::span<const int> givens) { Start(solution, givens); }
  void Start(std::span<const int> solution, std::span<const int> givens);
  void Place(int cell, int digit);

  std::span<const int> Cells() const override { return cells; }
  std::span<const int> Edits() const override { return edits; }
  std::span<const int> Solution() const override { return solution; }
  std::span<const int> Givens() const override { return givens; }
  int MaxNumber() const override { return GridSize; }
  void SetEditsBits(int cell, int mask) override;

  std::array<int, GridCells> cells{};
  std::array<int, GridCells> edits{};
  std::array<int, GridCells> solution{};
  std::array<int, GridCells> givens{};
};

}  // namespace game
