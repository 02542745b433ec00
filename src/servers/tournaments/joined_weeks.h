// Keeps track of the tournaments that a player has recently joined, in the order of joining. For each
// tournament, it stores the player's points, and whether the client has received the result.
//
// A client takes part in one tournament at a time. When the tournament is over, the client receives its
// result together with the current tournament. But if the server's clock is wrong for a while, the client
// may have to leave a tournament early, or return to one whose result it already has. To deliver each result
// exactly once, the server first sends the client back to the tournaments that it had to leave early.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "core/json/json.h"
#include "servers/tournaments/group.h"

namespace servers {

struct JoinedWeek {
  enum class Result {
    Pending,
    Sent,  // may be sent again if the client asks for it
    // The client has received the result, but was sent back to this tournament later. If the player wins
    // another game in it, the result must be sent again.
    Received,
    // The client had to move to an earlier tournament before it received the result.
    Missed,
  };

  int number = 0;
  std::int64_t firstGame = 0;         // time of the player's first game
  Points points;                      // the player's points so far
  std::optional<Points> usualPoints;  // see Participant::usualPoints
  Result result = Result::Pending;
};
using JoinedWeeks = std::vector<JoinedWeek>;

// Returns null if the player hasn't joined the tournament.
auto* FindWeek(auto& weeks, std::optional<int> number) {
  const auto found = std::ranges::find(weeks, number, &JoinedWeek::number);
  return found == weeks.end() ? nullptr : &*found;
}

// Adds a won game to the tournament that runs at `time`. With the first game, the player joins the
// tournament.
void AddGame(JoinedWeeks& weeks, std::int64_t time, int score);

// Guesses the client's tournament if its state token is damaged. This is necessary because the client only
// accepts a response that contains the result of that tournament.
//
// Returns a finished tournament whose result hasn't been sent yet. If there is none, returns the current
// tournament if the player has played in it, and the next one otherwise. The service then responds that the
// next tournament doesn't exist, and the client continues with the current one.
int GuessKnownWeek(const JoinedWeeks& weeks, int current, bool hadPlayed);

// Returns the tournament that a client enters after `knownWeek`. This is usually the current one. If the
// client had to leave an earlier tournament before its end, it returns to that one first. Also updates which
// results the client has received or missed.
int AdvanceToNextWeek(JoinedWeeks& weeks, std::optional<int> knownWeek, int current);

// Deletes old tournaments. Keeps `next`, tournaments that the client had to leave early, and the most recent
// others, which are needed to calculate the player's usual score. Also keeps all tournaments since
// `knownWeek`, because the client sends their games again if this response is lost.
void DeleteOldWeeks(JoinedWeeks& weeks, std::optional<int> knownWeek, int next);

}  // namespace servers

template <>
struct core::JsonRecord<servers::Points> {
  static constexpr std::tuple Fields{JsonField{"total", &servers::Points::total},
                                     JsonField{"best", &servers::Points::best}};
};

template <>
struct core::JsonRecord<servers::JoinedWeek> {
  using T = servers::JoinedWeek;
  static constexpr std::tuple Fields{JsonField{"number", &T::number}, JsonField{"firstGame", &T::firstGame},
                                     JsonField{"brought", &T::points}, JsonField{"usual", &T::usualPoints},
                                     JsonField{"result", &T::result}};
};
