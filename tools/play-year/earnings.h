// Reads what the player has earned from the features of the running game.
#pragma once

#include <optional>

#include "base/date_time.h"
#include "tools/play-year/earnings_check.h"

namespace year {

// Returns everything the player has earned, or std::nullopt while the game is still starting.
std::optional<std::vector<Earning>> ReadEarnings();

// Returns whether the game has the list of live events, either from its files or from the server.
bool KnowsLiveEvents();

// Returns the days whose daily challenge was started and can be continued. Only checks the 35 days up to
// `last`.
std::vector<base::DateTime> ReadBegunDays(base::DateTime last);

}  // namespace year
