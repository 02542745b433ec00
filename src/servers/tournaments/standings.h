// The tournaments themselves: one every week, and in each a group of simulated players for the player to
// beat.
#pragma once

#include <string>
#include <vector>

#include "features/tournaments/wire/replies.h"
#include "features/tournaments/wire/requests.h"
#include "servers/frame/rivals.h"
#include "servers/frame/rounds.h"

namespace servers {

inline constexpr Rounds Tournaments{.every = 7 * Day};

// "tournaments" of the offer.
struct TournamentOffer {
  static TournamentOffer Read(const core::Json& offer);

  int gamesToCalibrate = 1;  // "games_left"
  bool hasMaxScore = true;   // "has_max_score"
  bool isSilent = false;     // "is_silent"
  std::string bundle;        // "vgas"
};

struct Participant {
  struct Game {
    std::int64_t time = 0;  // Unix seconds
    int score = 0;
    std::int64_t cameAt = 0;  // to the server, which may be later; 0: the rivals take no notice of it
  };
  std::string id;
  std::string name;
  std::vector<Game> games;  // of this tournament, as they came
};

std::string TournamentId(int round);
tournaments::TournamentInfoResponse Announcement(const TournamentOffer& offer, const Round& round);
// Boards once the player is calibrated; after the round's end with the trophies that they won.
tournaments::TournamentResponse Standings(const TournamentOffer& offer, const Round& round,
                                          const Participant& player, std::int64_t now);

}  // namespace servers
