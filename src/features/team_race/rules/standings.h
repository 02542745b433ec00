// The server's answer as the screens show it. Everywhere the higher score leads, and of equal scores the one
// that was reached first.
#pragma once

#include <span>

#include "features/events/wire/master_config.h"
#include "features/team_race/wire/race_messages.h"

namespace team_race {

struct RankedTeam {
  int TeamId = -1;
  std::uint32_t Score = 0;
  bool IsPlayerTeam = false;
  int Place = 0;  // from 1; 0: none

  int Color() const { return TeamId - 1; }
};
using RankedPlayers = std::vector<TeamRaceResponseUserDataModel>;

std::vector<RankedTeam> RankTeams(const TeamRaceResponseDataModel& response);  // the leader first
RankedTeam PlayerTeam(const TeamRaceResponseDataModel& response);              // an empty one without it
RankedPlayers RankPlayers(const TeamRaceResponseDataModel& response);
int RankOfPlayer(const RankedPlayers& players);  // from 0, or -1

// By falling team number, so that a team keeps its lane; but the player's changes places with the middle one.
std::vector<RankedTeam> TeamsInLanes(const TeamRaceResponseDataModel& response);
// The share of the field that the leader has climbed: it grows with the time that has passed.
float CalculateMaxFieldSize(std::int64_t elapsedSeconds, std::uint32_t duration);

// Gold 0, silver 1, bronze 2, or -1, for a rank in the team that counts from 0.
int GetMedalIndexForPersonalLeaderboard(const TeamRaceResponseDataModel& response,
                                        std::span<const events::MasterConfigEventAward> configured, int rank);

}  // namespace team_race
