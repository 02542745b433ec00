// Simulates the service for tournaments. The puzzle of the day also uses it, but only to get the server time.
//
// Each response contains a state token, which the client sends with its next request: "<tournament>.<number
// of games that the server has received>". If a response is lost, the client repeats the request with its old
// token, and the service counts the games only once.
#include <algorithm>
#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "features/tournaments/wire/constants.h"
#include "servers/services.h"
#include "servers/tournaments/joined_weeks.h"
#include "servers/tournaments/standings.h"

namespace servers {

namespace {

using tournaments::TournamentsGameRequest;

struct ReceivedGame {
  TournamentsGameRequest sent;
  std::int64_t countedAt = 0;   // the time of the win, but not later than `receivedAt`
  std::int64_t receivedAt = 0;  // when the server received it; 0 if the game is from an older version
};

struct TournamentPlayer {
  std::string name;
  int timezone = 0;
  int scoreGroup = 1;
  int deletedGames = 0;  // the number of games deleted so far, all from old tournaments
  std::vector<ReceivedGame> games;
  JoinedWeeks weeks;
};

}  // namespace
}  // namespace servers

template <>
struct core::JsonRecord<servers::ReceivedGame> {
  static constexpr std::tuple Fields{JsonField{"sent", &servers::ReceivedGame::sent},
                                     JsonField{"countedAt", &servers::ReceivedGame::countedAt},
                                     JsonField{"cameAt", &servers::ReceivedGame::receivedAt}};
};

template <>
struct core::JsonRecord<servers::TournamentPlayer> {
  using T = servers::TournamentPlayer;
  static constexpr std::tuple Fields{JsonField{"name", &T::name},
                                     JsonField{"timezone", &T::timezone},
                                     JsonField{"scoreGroup", &T::scoreGroup},
                                     JsonField{"forgotten", &T::deletedGames},
                                     JsonField{"games", &T::games},
                                     JsonField{"weeks", &T::weeks}};
};

namespace servers {

namespace {

constexpr std::int64_t PollInterval = 30 * Minute;

struct ClientState {
  std::optional<int> round;
  int games = 0;
};

// Returns an empty ClientState if `state` is damaged.
ClientState ParseClientState(const std::string& state) {
  const std::vector<std::string> parts = base::Split(state, '.');
  if (parts.size() != 2) return {};
  const auto round = base::ParseExactNumber<int>(parts[0]);
  const auto games = base::ParseExactNumber<int>(parts[1]);
  const bool isValid = round >= 0 && round < 1'000'000 && games >= 0;
  return isValid ? ClientState{round, *games} : ClientState();
}

void CheckTournamentSignature(const Call& call) {
  call.RequireHeaders({"X-Vard-Version", "user-agent", "Content-Type"});
  const std::string expected =
      tournaments::Signature(call.Header(tournaments::Constants::StateHeader),
                             std::string(base::AsText(call.body)), call.RequireHeader("X-Vard-Euid"),
                             call.serviceSettings.Get("tournaments").Get("salt").AsText().value_or(""),
                             call.RequireHeader("X-Vard-Eaid"));
  Require(call.RequireHeader("X-Vard-Hash") == expected, "the signature is wrong", Forbidden);
}

// Older versions didn't store which tournaments a player has joined, so infer them from the player's games.
// `usualPoints` stays empty, because the opponents in these tournaments must still be simulated as before.
void RestoreJoinedWeeks(TournamentPlayer& player) {
  for (const ReceivedGame& game : player.games) AddGame(player.weeks, game.countedAt, game.sent.score);
  for (JoinedWeek& week : player.weeks) week.usualPoints.reset();
}

using TimesAndScores = std::multiset<std::pair<std::int64_t, int>>;

// Returns the games after the first `confirmedCount`. The client doesn't know that the server has received
// them, and may send them again.
TimesAndScores FindUnconfirmedGames(const TournamentPlayer& player, int confirmedCount) {
  const auto firstUnconfirmed =
      std::clamp<std::ptrdiff_t>(confirmedCount - player.deletedGames, 0, std::ssize(player.games));
  TimesAndScores unconfirmedGames;
  for (const ReceivedGame& game : std::span(player.games).subspan(static_cast<std::size_t>(firstUnconfirmed)))
    unconfirmedGames.emplace(game.sent.time, game.sent.score);
  return unconfirmedGames;
}

void AddNewTournamentGames(const Call& call, const core::Json& sentGames, int confirmedCount,
                           TournamentPlayer& player) {
  std::vector<TournamentsGameRequest> games;
  Require(core::FromJsonValue(sentGames, games), "games must be a list of times and scores");
  TimesAndScores unconfirmedGames = FindUnconfirmedGames(player, confirmedCount);
  for (const TournamentsGameRequest& game : games) {
    Require(game.time > 0 && game.score >= 0, "each game needs a valid time and score");
    const auto repeatedGame = unconfirmedGames.find({game.time, game.score});
    if (repeatedGame != unconfirmedGames.end()) {
      unconfirmedGames.erase(repeatedGame);
      continue;
    }
    player.games.push_back({game, std::min(game.time, call.Seconds()), call.Seconds()});
    AddGame(player.weeks, player.games.back().countedAt, game.score);
  }
}

void ApplyTournamentRequest(const Call& call, const ClientState& clientState, TournamentPlayer& player) {
  const core::Json body = call.body.empty() ? core::Json(core::Json::Object()) : call.ParseJsonBody();
  Require(body.IsObject(), "the body must be a JSON object");
  const std::int64_t timezone = body.Get("timezone").AsInteger().value_or(player.timezone);
  const std::int64_t group = body.Get("score_group").AsInteger().value_or(player.scoreGroup);
  const bool isValidTimezone = timezone >= -12 && timezone <= 12;
  const bool isValidGroup = group > 0 && group < 1000;
  Require(isValidTimezone && isValidGroup, "the time zone or the score group is invalid");
  player.timezone = static_cast<int>(timezone);
  player.scoreGroup = static_cast<int>(group);
  player.name = body.Get("username").AsText().value_or(player.name);
  if (player.name.empty()) player.name = "Player";
  AddNewTournamentGames(call, body.Get("games"), clientState.games, player);
}

void DeleteOldGames(TournamentPlayer& player) {
  player.deletedGames += static_cast<int>(std::erase_if(player.games, [&](const ReceivedGame& game) {
    return !FindWeek(player.weeks, TournamentRounds.FindRound(game.countedAt).number);
  }));
}

Participant MakeParticipant(const Call& call, const TournamentPlayer& player, const Round& round) {
  Participant participant{.id = call.Header("X-Vard-Euid"), .name = player.name};
  if (const JoinedWeek* const week = FindWeek(player.weeks, round.number))
    participant.usualPoints = week->usualPoints;
  // If the server's clock was set back, a game may seem to have arrived before the previous one. Correct
  // this, because the simulated opponents depend on the order. With the old simulation, a correction could
  // change scores that the player has already seen.
  const bool canCorrectArrivals = !participant.UsesOldSimulation();
  std::int64_t previousArrival = 0;
  for (const ReceivedGame& game : player.games) {
    if (!round.Contains(game.countedAt)) continue;
    const std::int64_t arrival =
        canCorrectArrivals ? std::max(previousArrival, game.receivedAt) : game.receivedAt;
    participant.games.push_back({.time = game.countedAt, .score = game.sent.score, .receivedAt = arrival});
    previousArrival = arrival;
  }
  return participant;
}

tournaments::TournamentResponse MakeTournament(const Call& call, const TournamentPlayer& player,
                                               const Round& round) {
  const Participant participant = MakeParticipant(call, player, round);
  tournaments::TournamentResponse response = MakeTournamentResponse(
      TournamentSettings::Read(call.serviceSettings), round, participant, call.Seconds());
  response.timezone = player.timezone;
  response.score_group = player.scoreGroup;
  return response;
}

std::optional<tournaments::TournamentResponse> FindTournamentResult(const Call& call,
                                                                    const TournamentPlayer& player,
                                                                    std::optional<int> clientWeek,
                                                                    int current) {
  if (!clientWeek || clientWeek == current) return std::nullopt;
  const JoinedWeek* const week = FindWeek(player.weeks, clientWeek);
  if (clientWeek < current && !(week && week->resultDelivery == JoinedWeek::ResultDelivery::Received))
    return MakeTournament(call, player, TournamentRounds.GetRound(*clientWeek));
  return tournaments::TournamentResponse{.uuid = TournamentId(*clientWeek),
                                         .status = tournaments::TournamentResponse::NotFound};
}

Response ServeTournamentRequest(const Call& call) {
  using tournaments::Constants;
  CheckTournamentSignature(call);
  const std::string state = call.Header(Constants::StateHeader);
  ClientState clientState = ParseClientState(state);
  const std::string user = call.Header("X-Vard-Euid");
  auto player = call.Load<TournamentPlayer>(user);
  const std::string storedPlayer = core::ToJson(player);
  if (player.weeks.empty()) RestoreJoinedWeeks(player);
  const int current = TournamentRounds.FindRound(call.Seconds()).number;
  const bool hasPlayedThisWeek = FindWeek(player.weeks, current) != nullptr;
  ApplyTournamentRequest(call, clientState, player);
  if (!state.empty() && !clientState.round)
    clientState.round = GuessClientWeek(player.weeks, current, hasPlayedThisWeek);
  const Round next =
      TournamentRounds.GetRound(MoveClientToNextWeek(player.weeks, clientState.round, current));
  DeleteOldWeeks(player.weeks, clientState.round, next.number);
  DeleteOldGames(player);
  if (core::ToJson(player) != storedPlayer) call.Save(user, player);

  const TournamentSettings settings = TournamentSettings::Read(call.serviceSettings);
  tournaments::BackendSingleResponse responseBody{
      player.name,
      {{settings.hasMaxScore}},
      MakeTournament(call, player, next),
      FindTournamentResult(call, player, clientState.round, current)};
  if (clientState.round != next.number) responseBody.tournament->info = MakeTournamentInfo(settings, next);

  core::Json::Object body = core::ToJsonValue(responseBody).Members();
  std::erase_if(body, [](const auto& member) { return member.first == "IsUpdatedFromServer"; });
  return JsonResponse(core::Json(std::move(body)))
      .WithHeader(Constants::TimeHeader, call.Seconds())
      .WithHeader(Constants::NextUpdateTimeHeader,
                  std::min(call.Seconds() + PollInterval, std::max(call.Seconds(), next.end) + 1))
      .WithHeader(Constants::StateHeader,
                  base::Format("{0}.{1}", next.number, player.deletedGames + player.games.size()));
}

}  // namespace

Response ServeTournaments(Call& call) {
  if (call.Is(Method::Get, tournaments::Constants::EndPointTimeStamp)) return call.MakeTimestampResponse();
  return call.Is(Method::Post, tournaments::Constants::BackendEndpoint) ? ServeTournamentRequest(call)
                                                                        : NotFound();
}

}  // namespace servers
