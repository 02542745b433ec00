// Simulates the other players ("rivals") in tournaments and races. Everything about them is calculated from a
// seed, so the servers don't store anything. Rivals differ in skill and in how often they play, and sleep at
// night.
//
//   for (const Rival& rival : MakeRivals(CalculateSeed(user, round.number), 49))
//     rows.push_back({rival.name, rival.SimulateScore(round.start, std::min(now, round.end))});
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace servers {

struct RivalGame {
  std::int64_t time = 0;  // time of the win, Unix seconds
  int score = 0;
};

struct Rival {
  std::uint64_t seed = 0;  // a service can derive further properties from it, such as an avatar
  std::string name;
  // Averages, which a service can change to make the rival stronger or weaker.
  double gamesPerDay = 0;
  double gameScore = 0;
  std::int64_t utcOffset = 0;  // local time minus UTC, in seconds

  // Returns the games that the rival wins between `from` (inclusive) and `to` (exclusive), oldest first.
  std::vector<RivalGame> SimulateGames(std::int64_t from, std::int64_t to) const;
  std::int64_t SimulateScore(std::int64_t from, std::int64_t to) const;
};

std::uint64_t CalculateSeed(std::string_view text, std::int64_t number = 0);
// Returns `count` rivals with different names. The same seed always gives the same rivals in the same order.
std::vector<Rival> MakeRivals(std::uint64_t seed, int count);

}  // namespace servers
