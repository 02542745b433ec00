// The tournaments themselves: one every week, with a board or two and a trophy for the first places on each.
#pragma once

#include <string>
#include <vector>

#include "core/json/json.h"
#include "features/tournaments/wire/replies.h"
#include "features/tournaments/wire/requests.h"
#include "servers/tournaments/group.h"

namespace servers {

// "tournaments" of the offer.
struct TournamentOffer {
  static TournamentOffer Read(const core::Json& offer);

  int gamesToCalibrate = 1;  // "games_left"
  bool hasMaxScore = true;   // "has_max_score"
  bool isSilent = false;     // "is_silent"
  std::string bundle;        // "vgas"
};

std::string TournamentId(int round);
tournaments::TournamentInfoResponse Announcement(const TournamentOffer& offer, const Round& round);
// Boards once the player is calibrated; after the round's end with the trophies that they won.
tournaments::TournamentResponse Standings(const TournamentOffer& offer, const Round& round,
                                          const Participant& player, std::int64_t now);

}  // namespace servers
