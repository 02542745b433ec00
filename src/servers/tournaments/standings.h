// Creates the server's responses about weekly tournaments. A tournament has one or two leaderboards, with
// trophies for the top places.
#pragma once

#include <string>
#include <vector>

#include "core/json/json.h"
#include "features/tournaments/wire/requests.h"
#include "features/tournaments/wire/responses.h"
#include "servers/tournaments/group.h"

namespace servers {

// The tournament settings. The comment after each field is the field's key in the server configuration.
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
// Returns the state of a tournament. It contains the leaderboards once the player has won `gamesToCalibrate`
// levels, and the player's trophies once the round is over.
tournaments::TournamentResponse MakeTournamentResponse(const TournamentSettings& settings, const Round& round,
                                                       const Participant& player, std::int64_t now);

}  // namespace servers
