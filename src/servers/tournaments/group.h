// The simulated players whom a player meets in a tournament. What they play follows from the round, the
// player's id and what is fixed when the player joins, so a score that was shown neither falls nor jumps.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "servers/frame/rivals.h"
#include "servers/frame/rounds.h"

namespace servers {

inline constexpr Rounds Tournaments{.every = 7 * Day};

// What somebody brings to a tournament, in points: with all games together and with the best.
struct Points {
  std::int64_t total = 0;
  std::int64_t best = 0;
};

struct Participant {
  struct Game {
    std::int64_t time = 0;  // Unix seconds
    int score = 0;
    std::int64_t cameAt = 0;  // to the server, which may be later; 0: the rivals take no notice of it
  };
  std::string id;
  std::string name;
  std::vector<Game> games;  // of this tournament, as they came
  // What the player was used to bring when they joined, which is 0 for a newcomer. It is missing when they
  // joined under an older version, whose rivals go on as they began.
  std::optional<Points> usual;
};

struct Opponent {
  std::string name;
  std::vector<RivalGame> games;
};

// The group is a day older than the player's first game, so one who comes late in the week has a chance too.
std::int64_t GroupStart(const Round& round, std::int64_t firstGame);
std::vector<Opponent> GroupOf(const Round& round, const Participant& player, std::int64_t now);

}  // namespace servers
