// The schedule and the awards of team races. The events service and the race service both use them.
#pragma once

#include "features/team_race/terms.h"
#include "features/team_race/wire/race_messages.h"
#include "servers/awards/award_ids.h"

namespace servers {

// From Monday to Saturday, both at 8:00 UTC.
inline constexpr Rounds Races{.every = 7 * Day, .lasts = 5 * Day, .first = 4 * Day + 8 * Hour};

// Returns the three cups for teams, followed by the three medals for places within a team. The best award of
// each comes first.
std::vector<team_race::TeamRaceResponseResultAwardDataModel> AwardsOfRace(int round);

}  // namespace servers
