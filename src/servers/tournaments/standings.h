// Creates the server's responses about the weekly tournaments. A tournament has one or two leaderboards, and
// trophies for the first places on each.
#pragma once

#include <string>
#include <vector>

#include "core/json/json.h"
#include "features/tournaments/wire/requests.h"
#include "features/tournaments/wire/responses.h"
#include "servers/tournaments/group.h"

namespace servers {

// The tournament settings. Each comment contains the setting's name in the configuration.
struct TournamentSettings {
  static TournamentSettings Read(const core::Json& settings);

  int gamesToCalibrate = 1;  // "games_left"
  bool hasMaxScore = true;   // "has_max_score"
  bool isSilent = false;     // "is_silent"
  std::string bundle;        // "vgas"
};

std::string TournamentId(int round);
tournaments::TournamentInfoResponse MakeTournamentInfo(const TournamentSettings& settings,
                                                       const Round& round);
// Returns the state of a tournament. It contains the leaderboards as soon as the player has won
// `gamesToCalibrate` levels, and the player's trophies after the end of the round.
tournaments::TournamentResponse MakeTournamentResponse(const TournamentSettings& settings, const Round& round,
                                                       const Participant& player, std::int64_t now);

}  // namespace servers
