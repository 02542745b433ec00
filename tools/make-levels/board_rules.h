// What a board asks for, in one form for all variants: which digits a cell may hold, where a digit may not
// come twice, what cells add up to, which of two is smaller.
#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

using DigitSet = std::uint16_t;  // bit d for digit d
inline constexpr DigitSet AllDigits = 0b1111111110;

struct Sum {
  std::vector<int> cells;  // no digit twice among them
  int total = 0;
};

struct BoardRules {
  std::array<DigitSet, 81> allowed{};     // none: the cell is no part of the puzzle
  std::vector<std::array<int, 9>> zones;  // every digit once
  std::vector<Sum> sums;
  std::vector<std::pair<int, int>> rising;  // the first holds less than the second
};

// The rules as the player sees them: of the solution they use only what the board shows.
BoardRules RulesOf(base::GameMode mode, const Level& level);

}  // namespace make_levels
