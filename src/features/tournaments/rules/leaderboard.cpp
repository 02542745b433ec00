/*
 * Turns the server's rows into one leaderboard in display order and finds the player in it. Create
 * first picks the total or the best score of each row, with the matching time, and then sorts the
 * entries. PlayerRank depends on that order, because a rank is just an index into `data`.
 */
#include "features/tournaments/rules/leaderboard.h"

#include <algorithm>

namespace tournaments {

LeaderboardData LeaderboardData::Create(LeaderboardType type,
                                        std::span<const TournamentLeaderboardResponse> rows) {
  LeaderboardData leaderboard{type, {}};
  const bool usesBestScore = type == LeaderboardType::max_score;
  for (const auto& row : rows)
    leaderboard.data.push_back({.Name = row.u,
                                .IsPlayer = row.p,
                                .Score = usesBestScore ? row.ms : row.ts,
                                .Time = usesBestScore ? row.mt : row.tt});
  const auto isBetter = [](const LeaderboardUserData& a, const LeaderboardUserData& b) {
    if (a.Score != b.Score) return a.Score > b.Score;
    // Two entries with score 0 are equal here, and the stable sort keeps their order. With 50
    // points each, time 10 comes before time 20.
    return a.Score != 0 && a.Time < b.Time;
  };
  std::ranges::stable_sort(leaderboard.data, isBetter);
  return leaderboard;
}

int LeaderboardData::PlayerRank() const {
  const auto player = std::ranges::find_if(data, &LeaderboardUserData::IsPlayer);
  return player == data.end() ? -1 : static_cast<int>(player - data.begin());
}

}  // namespace tournaments
