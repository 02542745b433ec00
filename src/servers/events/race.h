// When races are run and what can be won in them, for the list of events and for the race's own service.
#pragma once

#include "features/team_race/terms.h"
#include "features/team_race/wire/race_messages.h"
#include "servers/awards/award_ids.h"

namespace servers {

// From Monday morning to Saturday morning.
inline constexpr Rounds Races{.every = 7 * Day, .lasts = 5 * Day, .first = 4 * Day + 8 * Hour};

// The three cups of the teams, then the three medals within a team; the best first.
std::vector<team_race::TeamRaceResponseResultAwardDataModel> AwardsOfRace(int round);

}  // namespace servers
