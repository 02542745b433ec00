// Reads what the player has earned from the features of the running game.
#pragma once

#include <optional>

#include "tools/play-year/ledger.h"

namespace year {

// None while the game is still starting.
std::optional<std::vector<Earning>> ReadEarnings();

}  // namespace year
