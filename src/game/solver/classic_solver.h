// Counts the solutions of a classic 9×9 puzzle: the test that makes a puzzle a puzzle.
//
//   if (CountSolutions(givens, 2, &solution) == 1) Keep(givens, solution);
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

namespace game {

using Digits = std::array<std::uint8_t, 81>;  // row by row; 0 is an open cell

// Counts no further than `limit`. `first` receives the first solution when there is one.
int CountSolutions(const Digits& givens, int limit = 2, Digits* first = nullptr);

// 81 characters, "." or "0" for an open cell. None for anything else.
std::optional<Digits> ReadDigits(std::string_view text);

}  // namespace game
