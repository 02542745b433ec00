// Solves classic 9 × 9 puzzles and checks whether they have exactly one solution.
//
//   if (CountSolutions(givens, 2, &solution) == 1) Keep(givens, solution);
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

namespace game {

using Digits = std::array<std::uint8_t, 81>;  // row by row; 0 for empty cells

// Returns the number of solutions, at most `limit`. `first` receives the first one, if any.
int CountSolutions(const Digits& givens, int limit = 2, Digits* first = nullptr);

// Reads 81 characters, with "." or "0" for empty cells. Returns std::nullopt for any other text.
std::optional<Digits> ParseDigits(std::string_view text);

}  // namespace game
