// One leaderboard of a tournament, with its entries in display order.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "features/tournaments/wire/kinds.h"
#include "features/tournaments/wire/responses.h"

namespace tournaments {

struct LeaderboardUserData {
  std::string Name;
  bool IsPlayer = false;
  int Score = 0;
  std::int64_t Time = 0;
};

struct LeaderboardData {
  // Sorts the players by score, highest first. If two scores are equal, the player who reached the score
  // earlier comes first. Players without points keep the server's order.
  static LeaderboardData Create(LeaderboardType type, std::span<const TournamentLeaderboardResponse> rows);

  int PlayerRank() const;  // 0-based; −1 if the player isn't on the leaderboard

  LeaderboardType type = LeaderboardType::None;
  std::vector<LeaderboardUserData> data;
};

}  // namespace tournaments
