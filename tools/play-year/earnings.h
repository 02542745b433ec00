// Finds out from the running game what the player has earned so far.
#pragma once

#include <optional>

#include "base/date_time.h"
#include "tools/play-year/earnings_check.h"

namespace year {

// Returns everything the player has earned, or std::nullopt while the game is still starting.
std::optional<std::vector<Earning>> ReadEarnings();

// Returns true if the game has the list of live events, either from its files or from the server.
bool HasLoadedEventList();

// Returns the days for which the player has started a daily challenge that can be continued. Only checks the
// 35 days up to `lastDay`.
std::vector<base::DateTime> FindStartedDailyChallenges(base::DateTime lastDay);

}  // namespace year
