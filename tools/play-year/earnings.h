// Reads what the player has earned from the features of the running game.
#pragma once

#include <optional>

#include "base/date_time.h"
#include "tools/play-year/ledger.h"

namespace year {

// None while the game is still starting.
std::optional<std::vector<Earning>> ReadEarnings();

// Returns whether the game has the list of live events, either from its files or from the server.
bool KnowsLiveEvents();

// Of the five weeks up to this date, the days whose challenge was begun and can be continued.
std::vector<base::DateTime> ReadBegunDays(base::DateTime last);

}  // namespace year
