#include "servers/events/race.h"

#include "base/text.h"
#include "servers/awards/medal_lists.h"
#include "servers/events/event_kinds.h"

namespace servers {

using team_race::TeamRaceRewardType;

std::vector<team_race::TeamRaceResponseResultAwardDataModel> GetRaceAwards(int round) {
  std::vector<team_race::TeamRaceResponseResultAwardDataModel> awards;
  for (const TeamRaceRewardType type : {TeamRaceRewardType::Team, TeamRaceRewardType::Personal})
    for (std::uint32_t place = 1; place <= team_race::MedalsCount; ++place)
      awards.push_back({MedalId(MedalKind::TeamRace, round, static_cast<int>(awards.size()) + 1),
                        static_cast<std::uint32_t>(type), place});
  return awards;
}

static EventContent DescribeTeamRace(const Call&, const core::Json&, const Round& round) {
  EventContent content{.packs = ListPacks("events/race")};
  // The client shows a gold, silver or bronze medal, depending on the index.
  for (const auto& award : GetRaceAwards(round.number)) {
    const auto index = static_cast<std::uint32_t>(content.awards.size());
    content.awards.push_back({award.AwardId, index});
  }
  return content;
}

EventKind MakeTeamRaceKind() {
  return {
      .name = "race", .type = events::EventCoreType::TeamRace, .schedule = {RaceRounds, DescribeTeamRace}};
}

void ListTeamRaceMedals(MedalList& list) {
  for (const int round : list.GetListedRounds(RaceRounds))
    for (const auto& award : GetRaceAwards(round)) {
      const bool isOfTeam = award.RewardType() == TeamRaceRewardType::Team;
      list.Add({award.AwardId, base::Format("race/{0}-{1}", isOfTeam ? "team" : "personal", award.MaxPlace)});
    }
}

}  // namespace servers
