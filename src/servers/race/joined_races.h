// The team races that a player has recently joined, with the games that the player has won in them.
//
//   JoinedRaces races(call, user);
//   JoinedRace& race = races.Join(round.number, clientKnowsRace);
//   race.AddNewGames(stateToken, sentGames);
//   races.SaveIfChanged();
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "features/team_race/wire/race_messages.h"
#include "servers/frame/call.h"

namespace servers {

struct RaceGame {
  std::int64_t State = 0;  // the state token of the request that contained the game
  std::int64_t Score = 0;
  std::int64_t Time = 0;
  auto operator<=>(const RaceGame&) const = default;
};

struct JoinedRace {
  int Number = 0;
  std::vector<RaceGame> Games;
  bool IsClosed = false;  // the final result was sent, so further games are ignored
  // The player's usual score when they joined this race. It stays the same during the race, so that the
  // simulated scores don't change. 0 if there are no earlier scores.
  std::int64_t UsualScore = 0;

  // Adds the games of a request. If the client has repeated the request, its games aren't counted twice.
  void AddNewGames(std::string_view stateToken,
                   std::span<const team_race::TeamRaceRequestGamesDataModel> sentGames);
};

struct RacePlayer {
  std::vector<JoinedRace> Races;  // in the order of joining
};

class JoinedRaces {
 public:
  JoinedRaces(const Call& call, std::string user);

  // Returns the race with this number. If the player hasn't joined it yet, adds it. `clientKnowsRace` is true
  // if the client has already received a response for this race.
  JoinedRace& Join(int number, bool clientKnowsRace);
  void SaveIfChanged() const;

 private:
  JoinedRace LoadRaceOfOlderVersion(int number) const;
  JoinedRace FindRace(int number) const;
  std::int64_t CalculateUsualScore(int number) const;
  void RemoveOldRaces();

  const Call& _call;
  const std::string _user;
  const std::string _fileName;
  RacePlayer _player;
  const std::string _storedPlayer;  // as JSON
};

}  // namespace servers
