// Stores the tournaments that a player has joined recently, in the order of joining, with the player's
// points. Also stores whether the client has received the result.
//
// A client knows one tournament at a time. When that tournament is over, the client receives its result and
// the current tournament. But if the server's clock is wrong for some time, the client may be moved away from
// a tournament that isn't over, or back to one whose result it has already received. To deliver each result
// exactly once, the client is first sent back to the tournaments that it had to leave.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "core/json/json.h"
#include "servers/tournaments/group.h"

namespace servers {

struct JoinedWeek {
  enum class Result {
    Due,
    Sent,  // the result is sent again as long as the client asks for it
    // The client has received the result and has returned to this tournament. Another game makes the result
    // due again.
    Had,
    Left,  // the client was moved to an earlier tournament before the result
  };

  int number = 0;
  std::int64_t firstGame = 0;   // time of the player's first game
  Points brought;               // the player's points so far
  std::optional<Points> usual;  // see Participant
  Result result = Result::Due;
};
using JoinedWeeks = std::vector<JoinedWeek>;

// Returns null if the player hasn't joined the tournament.
auto* FindWeek(auto& weeks, std::optional<int> number) {
  const auto found = std::ranges::find(weeks, number, &JoinedWeek::number);
  return found == weeks.end() ? nullptr : &*found;
}

// Adds a game to the tournament at this time. The player joins the tournament if this is the first game.
void CountGame(JoinedWeeks& weeks, std::int64_t time, int score);

// Guesses which tournament a client knows if its state is damaged. This is necessary because the client only
// accepts a response with the result of that tournament. Returns a finished tournament whose result is due.
// If there is none, returns the current tournament if the player has played there, otherwise the next one. In
// the last case, the response says that this tournament doesn't exist, and the client continues with the
// current one.
int LikelyWeek(const JoinedWeeks& weeks, int current, bool hadPlayed);

// Returns the next tournament for a client that knows `known`. This is the current one, unless the client had
// to leave another one that is over by now. Also stores which results the client has received or missed.
int NextWeek(JoinedWeeks& weeks, std::optional<int> known, int current);

// Deletes old tournaments. Keeps some that are needed for the player's usual score, those that the client had
// to leave, and `next`. Also keeps all tournaments since `known`, because the client sends their games again
// if this response is lost.
void ForgetOldWeeks(JoinedWeeks& weeks, std::optional<int> known, int next);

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
                                     JsonField{"brought", &T::brought}, JsonField{"usual", &T::usual},
                                     JsonField{"result", &T::result}};
};
