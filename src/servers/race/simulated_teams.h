// Simulates all teams in a race, including the other members of the player's team. In a player's first race,
// a few won games are enough for a medal. Later, the strength of the other teams depends on the player's
// usual score.
#pragma once

#include "servers/frame/rounds.h"
#include "servers/race/joined_races.h"

namespace servers {

// Adds the teams and the members of the player's team to `standings`. The same seed always gives the same
// teams.
void AddTeams(team_race::TeamRaceResponseDataModel& standings, const Call& call, const Round& round,
              std::uint64_t seed, const JoinedRace& race);

}  // namespace servers
