// One board of a tournament, in the order in which it is shown.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "features/tournaments/wire/kinds.h"
#include "features/tournaments/wire/replies.h"

namespace tournaments {

struct LeaderboardUserData {
  std::string Name;
  bool IsPlayer = false;
  int Score = 0;
  std::int64_t Time = 0;
};

struct LeaderboardData {
  // The higher score first; of equal ones the earlier, but those without points as the server lists them.
  static LeaderboardData Create(LeaderboardType type, std::span<const TournamentLeaderboardResponse> rows);

  int PlayerRank() const;  // from 0; −1 without the player

  LeaderboardType type = LeaderboardType::None;
  std::vector<LeaderboardUserData> data;
};

}  // namespace tournaments
