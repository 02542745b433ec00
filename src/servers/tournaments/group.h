// Simulates a player's opponents in a tournament. Their games are calculated from the round, the player's id,
// and values that are fixed when the player joins the tournament or wins a game. This way, scores that the
// player has already seen don't change later.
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
    // When the server received the game, which may be later than `time`. 0 for games from an older version,
    // which don't influence the opponents.
    std::int64_t receivedAt = 0;
  };
  std::string id;
  std::string name;
  std::vector<Game> games;  // the games in this tournament, in the order in which they arrived
  // The player's usual points, calculated when the player joined. All 0 for a new player. Empty if the player
  // joined with an older version of the game. The opponents then behave as in that version.
  std::optional<Points> usualPoints;
};

struct Opponent {
  std::string name;
  std::vector<RivalGame> games;
};

// Returns when the opponents start to play. This is one day before the player's first game, but not before
// the round starts. It gives players who join late in the week a chance, too.
std::int64_t CalculateGroupStart(const Round& round, std::int64_t firstGame);
std::vector<Opponent> SimulateOpponents(const Round& round, const Participant& player, std::int64_t now);

}  // namespace servers
