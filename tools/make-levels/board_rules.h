// A common description of the rules of all Sudoku variants.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

using DigitSet = std::uint16_t;  // bit d stands for the digit d
inline constexpr DigitSet AllDigits = 0b1111111110;

struct Sum {
  std::vector<int> cells;  // all with different digits
  int total = 0;
};

// Two cells. The digit of the first one must be smaller.
struct OrderedPair {
  int smallerCell;
  int largerCell;
};

struct BoardRules {
  std::array<DigitSet, 81> allowedDigits{};  // 0 if the cell isn't part of the puzzle
  std::vector<std::array<int, 9>> zones;     // rows, columns, boxes or regions, which contain each digit once
  std::vector<Sum> sums;
  std::vector<OrderedPair> orderedPairs;
};

// Returns what the player knows about the solution: the rules of the variant, and what the board shows, such
// as the given digits and the sums.
BoardRules CreateRules(base::GameMode mode, const Level& level);

}  // namespace make_levels
