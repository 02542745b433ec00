/*
 * Turns a server response into what the screens show: ranked teams and players, the lanes, the
 * field size and the medals. Teams and players are sorted by the same rule, and the sorting works
 * on copies, so the stored response keeps its order. The player's team and the lanes are both
 * derived from the ranked teams and therefore agree on the places.
 */
#include "features/team_race/rules/standings.h"

#include <algorithm>

#include "features/team_race/terms.h"

namespace team_race {

namespace {
constexpr float MinFieldSize = 0.3f;

// Values below MedalsCount are team medals. The medals for individual players follow in the same order.
int ToMedalIndex(std::uint32_t awardValue) {
  return static_cast<int>(awardValue % MedalsCount);
}

template <class Row>
std::vector<Row> SortByResult(std::vector<Row> rows) {
  std::ranges::stable_sort(rows, [](const Row& a, const Row& b) {
    // The higher score comes first, and a tie goes to whoever reached it earlier. A score of 50 at
    // time 100 is placed before 50 at time 200. If the times are equal too, the server's order
    // remains.
    return a.Score != b.Score ? a.Score > b.Score : a.ScoreTime < b.ScoreTime;
  });
  return rows;
}
}  // namespace

std::vector<RankedTeam> RankTeams(const TeamRaceResponseDataModel& response) {
  std::vector<RankedTeam> teams;
  // The place is the number of teams already added plus one, so tied teams still get different
  // places.
  for (const auto& team : SortByResult(response.Teams))
    teams.push_back({.TeamId = static_cast<int>(team.TeamNumber),
                     .Score = team.Score,
                     .IsPlayerTeam = team.My,
                     .Place = static_cast<int>(teams.size()) + 1});
  return teams;
}

RankedTeam PlayerTeam(const TeamRaceResponseDataModel& response) {
  const auto teams = RankTeams(response);
  const auto playerTeam = std::ranges::find_if(teams, &RankedTeam::IsPlayerTeam);
  return playerTeam == teams.end() ? RankedTeam{} : *playerTeam;
}

RankedPlayers RankPlayers(const TeamRaceResponseDataModel& response) {
  return SortByResult(response.Users);
}

int FindPlayerIndex(const RankedPlayers& players) {
  const auto player = std::ranges::find_if(players, &TeamRaceResponseUserDataModel::Me);
  return player == players.end() ? -1 : static_cast<int>(player - players.begin());
}

std::vector<RankedTeam> AssignTeamsToLanes(const TeamRaceResponseDataModel& response) {
  auto teams = RankTeams(response);
  // Lanes follow the team ids in descending order, so they don't move when the scores change. The
  // swap then puts the player's team in the center row, and the team from there takes its lane.
  // With too few teams for a center row, the order stays as sorted.
  std::ranges::stable_sort(teams, std::greater(), &RankedTeam::TeamId);
  const auto playerTeam = std::ranges::find_if(teams, &RankedTeam::IsPlayerTeam);
  if (playerTeam != teams.end() && std::ssize(teams) > CenterRowIndex)
    std::swap(*playerTeam, teams[CenterRowIndex]);
  return teams;
}

float CalculateMaxFieldSize(std::int64_t elapsedSeconds, std::uint32_t duration) {
  const float elapsedFraction =
      duration == 0 ? 1 : static_cast<float>(elapsedSeconds) / static_cast<float>(duration);
  // The size grows from 0.3 to 1 during the race: halfway, it is 0.3 + 0.7 * 0.5 = 0.65. Times
  // before the start or after the end are limited to these bounds.
  return MinFieldSize + (1 - MinFieldSize) * std::clamp(elapsedFraction, 0.0f, 1.0f);
}

int GetMedalIndexForPersonalLeaderboard(const TeamRaceResponseDataModel& response,
                                        std::span<const events::MasterConfigEventAward> configuredAwards,
                                        int placeIndex) {
  constexpr int noMedal = -1;
  for (const auto& award : response.Awards) {
    // The index is 0-based and the first matching personal award decides, so the order of the
    // awards matters. If their last places are 1, 3 and 10, index 2 gets the second award.
    const bool rewardsPlace = placeIndex < std::int64_t{award.MaxPlace};
    if (award.RewardType() != TeamRaceRewardType::Personal || !rewardsPlace) continue;
    const auto configuredAward =
        std::ranges::find(configuredAwards, award.AwardId, &events::MasterConfigEventAward::AwardId);
    return configuredAward == configuredAwards.end() ? noMedal : ToMedalIndex(configuredAward->Value);
  }
  return noMedal;
}

}  // namespace team_race
