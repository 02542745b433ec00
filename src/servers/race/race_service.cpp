// Simulates the service for team races, including all other players.
//
// Each response contains a state token: the number of games that the server has received. If a response is
// lost, the client sends the same games again with its old token, and the service counts them only once.
//
// Optional settings: "race": {"teams": 4, "silent": true}
#include <algorithm>

#include "base/text.h"
#include "features/team_race/rules/standings.h"
#include "servers/events/event_kinds.h"
#include "servers/events/race.h"
#include "servers/frame/rivals.h"
#include "servers/race/simulated_teams.h"
#include "servers/services.h"

namespace servers {

namespace {
using team_race::RaceHeader;
using RaceStandings = team_race::TeamRaceResponseDataModel;

constexpr std::int64_t RaceRefresh = 10 * Minute;

void AddResultAwards(RaceStandings& standings) {
  const int teamPlace = team_race::PlayerTeam(standings).Place;
  const int ownPlace = team_race::FindPlayerIndex(team_race::RankPlayers(standings)) + 1;
  for (const auto& award : standings.Awards) {
    const bool isTeamAward = award.RewardType() == team_race::TeamRaceRewardType::Team;
    const int achievedPlace = isTeamAward ? teamPlace : ownPlace;
    const auto awardedPlace = static_cast<int>(award.MaxPlace);
    if (achievedPlace == awardedPlace) standings.ResultAwards.push_back(award);
  }
}

Round RequireRace(const Call& call) {
  const std::int64_t id = call.RequireNumberHeader(RaceHeader::EventId);
  const int number = RoundOfEvent(static_cast<std::uint32_t>(id));
  // Also accept races that haven't started yet, because the player's clock may be wrong. If the game received
  // UnpublishedCode, it would hide the race.
  Require(id == EventIdOf(events::EventCoreType::TeamRace, number),
          base::Format("Event ID = {0} not found", id), team_race::UnpublishedCode);
  return RaceRounds.GetRound(number);
}

std::int64_t CalculateNextUpdate(const Round& round, std::int64_t now) {
  if (now < round.start) return round.start;
  return now > round.end ? now + Day : std::min(now + RaceRefresh, round.end + 1);
}

Response ExchangeScores(Call& call) {
  call.RequireHeaders({RaceHeader::Eaid, RaceHeader::ModuleVersion, "user-agent"});
  const std::string user = call.RequireHeader(RaceHeader::Euid);
  const auto request = call.ParseRecordBody<team_race::TeamRaceRequestDataModel>();
  const std::string token = call.Header(RaceHeader::State);
  const Round round = RequireRace(call);
  const std::int64_t now = call.Seconds();

  JoinedRaces joinedRaces(call, user);
  JoinedRace& race = joinedRaces.Join(round.number, /*clientKnowsRace*/ !token.empty());
  // Games that arrive with the first request after the end of the race still count, because the player may
  // have been offline.
  if (!race.IsClosed) {
    race.AddNewGames(token, request.Games);
    race.IsClosed = now > round.end;
  }
  joinedRaces.SaveIfChanged();

  RaceStandings standings{.EventId = EventIdOf(events::EventCoreType::TeamRace, round.number),
                          .IsSilent = call.serviceSettings.Get("race").Get("silent") == core::Json(true),
                          .Awards = GetRaceAwards(round.number)};
  AddTeams(standings, call, round, CalculateSeed(user, round.number), race);
  if (race.IsClosed && !race.Games.empty()) AddResultAwards(standings);
  return BinaryResponse(standings)
      .WithHeader(RaceHeader::State, std::ssize(race.Games))
      .WithHeader(RaceHeader::Time, now)
      .WithHeader(RaceHeader::UpdateTime, CalculateNextUpdate(round, now));
}
}  // namespace

Response ServeTeamRace(Call& call) {
  if (call.Is(Method::Get, "/timestamp")) return call.MakeTimestampResponse();
  return call.Is(Method::Post, "/1.0") ? ExchangeScores(call) : NotFound();
}

}  // namespace servers
