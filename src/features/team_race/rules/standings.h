// Calculates how the screens show the teams and players of a server response. In the standings, the higher
// score comes first. If two scores are equal, the one that was reached earlier comes first.
#pragma once

#include <span>

#include "features/events/wire/master_config.h"
#include "features/team_race/wire/race_messages.h"

namespace team_race {

struct RankedTeam {
  int TeamId = -1;
  std::uint32_t Score = 0;
  bool IsPlayerTeam = false;
  int Place = 0;  // from 1; 0 if there is none

  int Color() const { return TeamId - 1; }
};
using RankedPlayers = std::vector<TeamRaceResponseUserDataModel>;

std::vector<RankedTeam> RankTeams(const TeamRaceResponseDataModel& response);  // the leading team first
RankedTeam PlayerTeam(const TeamRaceResponseDataModel& response);  // default values if it is missing
RankedPlayers RankPlayers(const TeamRaceResponseDataModel& response);
int RankOfPlayer(const RankedPlayers& players);  // from 0; -1 if the player is missing

// Returns the teams in descending order of their numbers, so that each team keeps its lane. Only the player's
// team is swapped with the team in the middle lane.
std::vector<RankedTeam> TeamsInLanes(const TeamRaceResponseDataModel& response);
// Returns the height of the leading team's rocket, as a fraction of the field. It increases with the elapsed
// time.
float CalculateMaxFieldSize(std::int64_t elapsedSeconds, std::uint32_t duration);

// Returns the medal for a position in the player's team: 0 for gold, 1 for silver, 2 for bronze, -1 for none.
// `rank` starts at 0.
int GetMedalIndexForPersonalLeaderboard(const TeamRaceResponseDataModel& response,
                                        std::span<const events::MasterConfigEventAward> configured, int rank);

}  // namespace team_race
