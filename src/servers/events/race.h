// The schedule and the awards of the Team Race event.
#pragma once

#include "features/team_race/terms.h"
#include "features/team_race/wire/race_messages.h"
#include "servers/frame/rounds.h"

namespace servers {

// Each race runs from Monday, 8:00 UTC, to Saturday, 8:00 UTC.
inline constexpr Rounds RaceRounds{
    .interval = 7 * Day, .duration = 5 * Day, .firstStart = 4 * Day + 8 * Hour};

// Returns the medals for the best three teams, followed by those for the best three players in a team, each
// starting with first place.
std::vector<team_race::TeamRaceResponseResultAwardDataModel> GetRaceAwards(int round);

}  // namespace servers
