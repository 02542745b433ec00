// Creates random 9 × 9 solutions, from which the levels of most variants are made.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "base/random.h"
#include "game/solver/classic_solver.h"

namespace make_levels {

using Regions = std::array<std::uint8_t, 81>;  // the region of each cell, 0 to 8; each region has nine cells

Regions SquareBoxes();
// Returns nine connected regions of random shapes.
Regions RandomRegions(base::Random& random);

// Returns std::nullopt if no solution was found within a limited number of steps.
std::optional<game::Digits> RandomSolution(const Regions& regions, base::Random& random);

}  // namespace make_levels
