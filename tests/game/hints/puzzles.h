// Puzzles for tests and benchmarks: random ones with a single solution from which no given can be taken
// away, and a reader for boards written as text.
#pragma once

#include <array>
#include <string_view>

#include "base/random.h"

namespace game::testing {

struct Puzzle {
  std::array<int, 81> solution{};
  std::array<int, 81> givens{};
};

// 81 characters: a digit is a given, anything else an empty cell.
Puzzle ReadPuzzle(std::string_view text);

Puzzle MakePuzzle(base::Random& random);

}  // namespace game::testing
