// Ranks teams and players for the team race's screens. The higher score comes first. If two scores are equal,
// the one that was reached earlier comes first.
#pragma once

#include <span>

#include "features/events/wire/master_config.h"
#include "features/team_race/wire/race_messages.h"

namespace team_race {

struct RankedTeam {
  int TeamId = -1;
  std::uint32_t Score = 0;
  bool IsPlayerTeam = false;
  int Place = 0;  // 1-based; 0 if there is none

  int Color() const { return TeamId - 1; }
};
using RankedPlayers = std::vector<TeamRaceResponseUserDataModel>;

std::vector<RankedTeam> RankTeams(const TeamRaceResponseDataModel& response);  // the leading team first
RankedTeam PlayerTeam(const TeamRaceResponseDataModel& response);  // default values if it is missing
RankedPlayers RankPlayers(const TeamRaceResponseDataModel& response);
int FindPlayerIndex(const RankedPlayers& players);  // 0-based; -1 if the player is missing

// Returns the teams in the order of their lanes, with the player's team in the middle. The order stays the
// same during the race.
std::vector<RankedTeam> AssignTeamsToLanes(const TeamRaceResponseDataModel& response);
// Returns the height of the leading team's rocket as a fraction of the field's height. It increases during
// the race.
float CalculateMaxFieldSize(std::int64_t elapsedSeconds, std::uint32_t duration);

// Returns the medal for the 0-based `placeIndex` in the player's team: 0 for gold, 1 for silver, 2 for
// bronze, -1 for none.
int GetMedalIndexForPersonalLeaderboard(const TeamRaceResponseDataModel& response,
                                        std::span<const events::MasterConfigEventAward> configuredAwards,
                                        int placeIndex);

}  // namespace team_race
