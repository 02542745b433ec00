// Fills 9 × 9 boards at random. Most variants use these full boards to generate levels.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "base/random.h"
#include "game/solver/classic_solver.h"

namespace make_levels {

using Regions = std::array<std::uint8_t, 81>;  // the region of each cell, 0 to 8

Regions CreateSquareBoxes();
// Returns nine connected regions of random shapes.
Regions CreateRandomRegions(base::Random& random);

// Fills a board at random. Returns std::nullopt if this takes too many steps.
std::optional<game::Digits> CreateRandomSolution(const Regions& regions, base::Random& random);

}  // namespace make_levels
