// Stores the tournaments that a player has recently joined, in the order of joining. For each of them, it
// stores the player's points, and whether the client has received the result.
//
// A client knows only one tournament at a time. When that tournament is over, the client receives its result
// together with the current tournament. But if the server's clock is wrong for some time, the client may have
// to leave a tournament before its end, or return to one whose result it has already received. To deliver
// each result exactly once, the server first sends the client back to the tournaments that it had to leave.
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
    Sent,  // the result is sent again as long as the client asks for it
    // The client has received the result and has returned to this tournament. If the player wins another game
    // in it, the result is due again.
    Received,
    // The client had to move to an earlier tournament before it received the result.
    Missed,
  };

  int number = 0;
  std::int64_t firstGame = 0;         // time of the player's first game
  Points points;                      // the player's points so far
  std::optional<Points> usualPoints;  // see Participant
  Result result = Result::Pending;
};
using JoinedWeeks = std::vector<JoinedWeek>;

// Returns null if the player hasn't joined the tournament.
auto* FindWeek(auto& weeks, std::optional<int> number) {
  const auto found = std::ranges::find(weeks, number, &JoinedWeek::number);
  return found == weeks.end() ? nullptr : &*found;
}

// Adds a won game to the tournament at this time. If it is the player's first game there, the player joins
// the tournament.
void AddGame(JoinedWeeks& weeks, std::int64_t time, int score);

// Guesses which tournament a client knows if its state token is damaged. This is necessary because the client
// only accepts a response with the result of that tournament.
//
// Returns a finished tournament whose result is due. If there is none, returns the current tournament if the
// player has played in it, and otherwise the next one. For the next one, the response says that it doesn't
// exist, and the client continues with the current tournament.
int GuessKnownWeek(const JoinedWeeks& weeks, int current, bool hadPlayed);

// Returns the tournament to which a client continues from the tournament `knownWeek`. This is usually the
// current one. If the client had to leave an earlier tournament before its end, it returns to that one first.
// Also stores which results the client has received or missed.
int AdvanceToNextWeek(JoinedWeeks& weeks, std::optional<int> knownWeek, int current);

// Deletes old tournaments. Keeps `next`, tournaments that the client had to leave, and some that are needed
// to calculate the player's usual score. Also keeps all tournaments since `knownWeek`, because the client
// sends their games again if this response is lost.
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
