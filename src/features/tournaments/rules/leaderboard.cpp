#include "features/tournaments/rules/leaderboard.h"

#include <algorithm>

namespace tournaments {

LeaderboardData LeaderboardData::Create(LeaderboardType type,
                                        std::span<const TournamentLeaderboardResponse> rows) {
  LeaderboardData leaderboard{type, {}};
  const bool usesBestScore = type == LeaderboardType::max_score;
  for (const auto& row : rows)
    leaderboard.data.push_back(
        {row.u, row.p, usesBestScore ? row.ms : row.ts, usesBestScore ? row.mt : row.tt});
  std::ranges::stable_sort(leaderboard.data, [](const LeaderboardUserData& a, const LeaderboardUserData& b) {
    return a.Score != b.Score ? a.Score > b.Score : a.Score != 0 && a.Time < b.Time;
  });
  return leaderboard;
}

int LeaderboardData::PlayerRank() const {
  const auto player = std::ranges::find_if(data, &LeaderboardUserData::IsPlayer);
  return player == data.end() ? -1 : static_cast<int>(player - data.begin());
}

}  // namespace tournaments
