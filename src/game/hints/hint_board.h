// The interface through which the search for hints reads and changes a board, and an implementation that
// works without a running level.
#pragma once

#include <array>
#include <span>

#include "game/hints/grid.h"

namespace game {

// Only boards with 9 × 9 cells and boxes of 3 × 3 cells are supported. Each list has 81 values, row by row.
class IHintBoard {
 public:
  virtual ~IHintBoard() = default;
  // For each cell: 0 if it is empty, its digit, or its digit + 9 if a hint or autocomplete placed it.
  virtual std::span<const int> Cells() const = 0;
  // The player's notes, as bits: bit d for the digit d, and bit 10 if a hint wrote the notes.
  virtual std::span<const int> Edits() const = 0;
  virtual std::span<const int> Solution() const = 0;
  // Nonzero for the digits shown from the start.
  virtual std::span<const int> Givens() const = 0;
  virtual bool ShowsMistakes() const { return false; }  // the player can see which digits are wrong
  // Returns the digits that the cell accepts, as bits. On even/odd boards, these are only the even or only
  // the odd ones.
  virtual int AllowedDigits(int /*cell*/) const { return AllDigitsMask; }
  // Replaces the cell's digit and notes with a hint's notes. The player can't undo this.
  virtual void SetEditsBits(int cell, int mask) = 0;
};

// A board with complete notes. Each empty cell has all possible notes, which are updated when a digit is
// placed.
class HintBoard final : public IHintBoard {
 public:
  HintBoard() = default;
  // Both lists have 81 values. In `isGiven`, any value except 0 marks a given digit.
  HintBoard(std::span<const int> newSolution, std::span<const int> isGiven);
  void Place(int cell, int digit);

  std::span<const int> Cells() const override { return cells; }
  std::span<const int> Edits() const override { return notes; }
  std::span<const int> Solution() const override { return solution; }
  std::span<const int> Givens() const override { return givens; }
  void SetEditsBits(int cell, int mask) override;

  std::array<int, GridCells> cells{};
  std::array<int, GridCells> notes{};
  std::array<int, GridCells> solution{};
  std::array<int, GridCells> givens{};
};

}  // namespace game
