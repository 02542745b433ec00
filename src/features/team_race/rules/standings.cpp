#include "features/team_race/rules/standings.h"

#include <algorithm>

#include "features/team_race/terms.h"

namespace team_race {

namespace {
constexpr float MinFieldSize = 0.3f;

template <class Row>
std::vector<Row> ByResult(std::vector<Row> rows) {
  std::ranges::stable_sort(rows, [](const Row& a, const Row& b) {
    return a.Score != b.Score ? a.Score > b.Score : a.ScoreTime < b.ScoreTime;
  });
  return rows;
}
}  // namespace

std::vector<RankedTeam> RankTeams(const TeamRaceResponseDataModel& response) {
  std::vector<RankedTeam> teams;
  for (const auto& team : ByResult(response.Teams))
    teams.push_back(
        {static_cast<int>(team.TeamNumber), team.Score, team.My, static_cast<int>(teams.size()) + 1});
  return teams;
}

RankedTeam PlayerTeam(const TeamRaceResponseDataModel& response) {
  const auto teams = RankTeams(response);
  const auto own = std::ranges::find_if(teams, &RankedTeam::IsPlayerTeam);
  return own == teams.end() ? RankedTeam{} : *own;
}

RankedPlayers RankPlayers(const TeamRaceResponseDataModel& response) {
  return ByResult(response.Users);
}

int RankOfPlayer(const RankedPlayers& players) {
  const auto own = std::ranges::find_if(players, &TeamRaceResponseUserDataModel::Me);
  return own == players.end() ? -1 : static_cast<int>(own - players.begin());
}

std::vector<RankedTeam> TeamsInLanes(const TeamRaceResponseDataModel& response) {
  auto teams = RankTeams(response);
  std::ranges::stable_sort(teams, std::greater(), &RankedTeam::TeamId);
  const auto own = std::ranges::find_if(teams, &RankedTeam::IsPlayerTeam);
  if (own != teams.end() && std::ssize(teams) > CenterRowIndex) std::swap(*own, teams[CenterRowIndex]);
  return teams;
}

float CalculateMaxFieldSize(std::int64_t elapsedSeconds, std::uint32_t duration) {
  const float passed = duration == 0 ? 1 : static_cast<float>(elapsedSeconds) / static_cast<float>(duration);
  return MinFieldSize + (1 - MinFieldSize) * std::clamp(passed, 0.0f, 1.0f);
}

int GetMedalIndexForPersonalLeaderboard(const TeamRaceResponseDataModel& response,
                                        std::span<const events::MasterConfigEventAward> configured,
                                        int rank) {
  for (const auto& award : response.Awards) {
    if (award.RewardType() != TeamRaceRewardType::Personal || std::int64_t{award.MaxPlace} <= rank) continue;
    const auto found = std::ranges::find(configured, award.AwardId, &events::MasterConfigEventAward::AwardId);
    return found == configured.end() ? -1 : static_cast<int>(found->Value % MedalsCount);
  }
  return -1;
}

}  // namespace team_race
