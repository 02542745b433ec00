// Simulates a player's opponents in a tournament. Scores that the player has already seen never change later.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "servers/frame/rivals.h"
#include "servers/frame/rounds.h"

namespace servers {

inline constexpr Rounds TournamentRounds{.interval = 7 * Day};

// A player's points in a tournament: the total of all games, and the best single score.
struct Points {
  std::int64_t total = 0;
  std::int64_t best = 0;
};

struct Participant {
  struct Game {
    std::int64_t time = 0;  // Unix seconds
    int score = 0;
    // When the server received the game. 0 if it was received by an older version of the server. Such a game
    // doesn't affect the opponents' scores.
    std::int64_t receivedAt = 0;
  };
  std::string id;
  std::string name;
  std::vector<Game> games;  // the games in this tournament, in the order in which they arrived
  // The player's usual points when they joined. All 0 for a new player, and empty for players who joined with
  // an older version of the game.
  std::optional<Points> usualPoints;

  // The opponents of players who joined with an older version are simulated as in that version, so that their
  // scores don't change during the tournament.
  bool UsesOldSimulation() const { return !usualPoints; }
};

struct Opponent {
  std::string name;
  std::vector<RivalGame> games;
};

// Returns the time at which the opponents start to play. This is one day before the player's first game, but
// not before the round starts. Players who join late in the week therefore also have a chance.
std::int64_t CalculateGroupStart(const Round& round, std::int64_t firstGame);
std::vector<Opponent> SimulateOpponents(const Round& round, const Participant& player, std::int64_t now);

}  // namespace servers
