// The schedule and the awards of team races, for the events service and the race service.
#pragma once

#include "features/team_race/terms.h"
#include "features/team_race/wire/race_messages.h"
#include "servers/awards/award_ids.h"

namespace servers {

// Each race runs from Monday to Saturday, both at 8:00 UTC.
inline constexpr Rounds Races{.interval = 7 * Day, .duration = 5 * Day, .firstStart = 4 * Day + 8 * Hour};

// Returns the three cups for teams, followed by the three medals for players within a team. Both groups are
// ordered from first to third place.
std::vector<team_race::TeamRaceResponseResultAwardDataModel> GetRaceAwards(int round);

}  // namespace servers
