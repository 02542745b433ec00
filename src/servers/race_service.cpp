// The team race's server. Each player races among simulated ones. Their games are scaled so that without the
// player the own team would just miss the podium: a few wins earn a cup, a dozen the race.
//
// The state token is the number of games taken so far. A game that comes again under the token that it was
// taken under had its answer lost, and counts once.
//
// The offer may say "race": {"teams": 4, "silent": true}.
#include <algorithm>
#include <array>
#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "features/team_race/rules/standings.h"
#include "servers/events/event_kinds.h"
#include "servers/events/race.h"
#include "servers/frame/rivals.h"
#include "servers/services.h"

namespace servers {

struct RaceGame {
  std::int64_t State = 0;
  std::int64_t Score = 0;
  std::int64_t Time = 0;
  auto operator<=>(const RaceGame&) const = default;
};

struct RaceEntry {
  std::vector<RaceGame> Games;
  bool IsClosed = false;  // the result was told, and stands
};

}  // namespace servers

template <>
struct core::JsonRecord<servers::RaceGame> {
  using T = servers::RaceGame;
  static constexpr std::tuple Fields{JsonField{"state", &T::State}, JsonField{"score", &T::Score},
                                     JsonField{"time", &T::Time}};
};

template <>
struct core::JsonRecord<servers::RaceEntry> {
  using T = servers::RaceEntry;
  static constexpr std::tuple Fields{JsonField{"games", &T::Games}, JsonField{"closed", &T::IsClosed}};
};

namespace servers {

namespace {
using team_race::RaceHeader;
using RaceStandings = team_race::TeamRaceResponseDataModel;
using Racer = team_race::TeamRaceResponseUserDataModel;

constexpr int CrewSize = 12;
constexpr double CrewKeenness = 0.3;  // of the games that rivals play otherwise
// What the simulated players of each team have at the finish; first the player's own.
constexpr std::array<double, team_race::TeamsCount> FinalScores{360'000, 385'000, 425'000, 325'000, 490'000};
constexpr std::int64_t RaceRefresh = 10 * Minute;

std::vector<Racer> SimulateCrew(std::vector<Rival> rivals, double finalScore, const Round& round,
                                std::int64_t now) {
  std::int64_t unscaled = 1;
  for (Rival& rival : rivals) {
    rival.gamesADay *= CrewKeenness;
    unscaled += rival.ScoreBetween(round.start, round.end);
  }
  std::vector<Racer> crew;
  for (const Rival& rival : rivals) {
    Racer& racer =
        crew.emplace_back(Racer{.Name = rival.name, .ScoreTime = static_cast<std::uint64_t>(round.start)});
    for (const RivalGame& game : rival.GamesBetween(round.start, std::clamp(now, round.start, round.end))) {
      racer.Score += static_cast<std::uint32_t>(game.score * finalScore / static_cast<double>(unscaled));
      racer.ScoreTime = static_cast<std::uint64_t>(game.time);
    }
  }
  return crew;
}

Racer PlayerOf(const RaceEntry& entry, const Round& round) {
  Racer player{.Name = "Player", .Me = true, .ScoreTime = static_cast<std::uint64_t>(round.start)};
  for (const RaceGame& game : entry.Games) {
    player.Score += static_cast<std::uint32_t>(game.Score);
    player.ScoreTime = std::max(player.ScoreTime, static_cast<std::uint64_t>(game.Time));
  }
  return player;
}

void AddTeams(RaceStandings& standings, const Call& call, const Round& round, std::uint64_t seed,
              const Racer& player) {
  const auto wanted = call.offer.Get("race").Get("teams").AsInteger().value_or(team_race::TeamsCount);
  const auto count = static_cast<std::size_t>(std::clamp<std::int64_t>(wanted, 1, team_race::TeamsCount));
  for (std::size_t index = 0; index < count; ++index) {
    const bool isOwn = index == 0;
    std::vector<Racer> crew = SimulateCrew(MakeRivals(seed * team_race::TeamsCount + index, CrewSize - isOwn),
                                           FinalScores[index], round, call.Seconds());
    if (isOwn) crew.push_back(player);
    auto& team = standings.Teams.emplace_back();
    team.TeamNumber = static_cast<std::uint32_t>((seed % count + index) % count + 1);
    team.My = isOwn;
    for (const Racer& racer : crew) {
      team.Score += racer.Score;
      team.ScoreTime = std::max(team.ScoreTime, racer.ScoreTime);
    }
    if (isOwn) standings.Users = std::move(crew);
  }
}

void AddResultAwards(RaceStandings& standings) {
  const int teamPlace = team_race::PlayerTeam(standings).Place;
  const int ownPlace = team_race::RankOfPlayer(team_race::RankPlayers(standings)) + 1;
  for (const auto& award : standings.Awards) {
    const bool isOfTeam = award.RewardType() == team_race::TeamRaceRewardType::Team;
    if (static_cast<int>(award.MaxPlace) == (isOfTeam ? teamPlace : ownPlace))
      standings.ResultAwards.push_back(award);
  }
}

void TakeGames(RaceEntry& entry, std::int64_t state, const team_race::TeamRaceRequestDataModel& request) {
  std::multiset<RaceGame> known(entry.Games.begin(), entry.Games.end());
  for (const auto& sent : request.Games) {
    const RaceGame game{state, sent.Score, static_cast<std::int64_t>(sent.Time)};
    if (const auto again = known.find(game); again != known.end())
      known.erase(again);
    else
      entry.Games.push_back(game);
  }
}

Round NeedRace(const Call& call) {
  const std::int64_t id = call.NeedNumber(RaceHeader::EventId);
  const int number = RoundOfEvent(static_cast<std::uint32_t>(id));
  // One that lies ahead is no fault: the player's clock may be wrong for one start, and a race that was
  // called unpublished is never shown again. The game itself waits for its start.
  Need(id == EventIdOf(events::EventCoreType::TeamRace, number), base::Format("Event ID = {0} not found", id),
       team_race::UnpublishedCode);
  return Races.Number(number);
}

std::int64_t NextUpdate(const Round& round, std::int64_t now) {
  if (now < round.start) return round.start;
  return now > round.end ? now + Day : std::min(now + RaceRefresh, round.end + 1);
}

Answer ExchangeScores(Call& call) {
  call.NeedHeaders({RaceHeader::Eaid, RaceHeader::ModuleVersion, "user-agent"});
  const std::string user = call.NeedHeader(RaceHeader::Euid);
  const auto request = call.RecordBody<team_race::TeamRaceRequestDataModel>();
  const std::string token = call.Header(RaceHeader::State);
  const auto state = base::ParseExactNumber<std::int64_t>(token.empty() ? "0" : token);
  Need(state.has_value(), "the state is none of this server's");
  const Round round = NeedRace(call);
  const std::int64_t now = call.Seconds();

  // Games that were won offline still count when they come with the question for the result.
  const std::string name = base::Format("{0}/{1}", round.number, user);
  auto entry = call.Load<RaceEntry>(name);
  if (!entry.IsClosed && (!request.Games.empty() || now > round.end)) {
    TakeGames(entry, *state, request);
    entry.IsClosed = now > round.end;
    call.Save(name, entry);
  }

  RaceStandings standings{.EventId = EventIdOf(events::EventCoreType::TeamRace, round.number),
                          .IsSilent = call.offer.Get("race").Get("silent") == core::Json(true),
                          .Awards = AwardsOfRace(round.number)};
  AddTeams(standings, call, round, SeedOf(user, round.number), PlayerOf(entry, round));
  if (entry.IsClosed && !entry.Games.empty()) AddResultAwards(standings);
  return RecordAnswer(standings)
      .With(RaceHeader::State, std::ssize(entry.Games))
      .With(RaceHeader::Time, now)
      .With(RaceHeader::UpdateTime, NextUpdate(round, now));
}
}  // namespace

Answer ServeTeamRace(Call& call) {
  if (call.Is(Method::Get, "/timestamp")) return call.Timestamp();
  return call.Is(Method::Post, "/1.0") ? ExchangeScores(call) : NotFound();
}

}  // namespace servers
