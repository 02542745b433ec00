// Full boards, filled at random: where every level starts.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "base/random.h"
#include "game/solver/classic_solver.h"

namespace make_levels {

using Regions = std::array<std::uint8_t, 81>;  // 0 to 8 for each cell, nine cells each

Regions SquareBoxes();
// Nine connected regions of any shape.
Regions RandomRegions(base::Random& random);

// None when the regions seem to leave no room.
std::optional<game::Digits> RandomSolution(const Regions& regions, base::Random& random);

}  // namespace make_levels
