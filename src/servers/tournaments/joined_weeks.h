// The tournaments that a player has joined of late, in this order: what they brought there, and whether their
// client still has to hear the result.
//
// A client knows one tournament at a time. Once that is over, it is told the result and the present one. But
// a server whose clock is wrong for a start leads it away from one that it plays, or back to one whose result
// it has had. Still each result is to be told, once: a client first returns to what it had to leave.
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
    Sent,  // it goes out again for as long as the client asks
    Had,   // by a client that is back there; another game makes it due again
    Left,  // by a client that was led to an earlier tournament
  };

  int number = 0;
  std::int64_t firstGame = 0;   // when it counted
  Points brought;               // until now
  std::optional<Points> usual;  // as in Participant
  Result result = Result::Due;
};
using JoinedWeeks = std::vector<JoinedWeek>;

// Null when the player hasn't joined it.
auto* FindWeek(auto& weeks, std::optional<int> number) {
  const auto found = std::ranges::find(weeks, number, &JoinedWeek::number);
  return found == weeks.end() ? nullptr : &*found;
}

// Joins the tournament of that time, if need be.
void CountGame(JoinedWeeks& weeks, std::int64_t time, int score);

// Which one a client knows whose state is damaged, for it takes no answer without the result of that one: one
// that is over and whose result is due, or else the present one, if the player had played there. Failing
// that, one to come: told that there is no such tournament, the client goes on to the present one.
int LikelyWeek(const JoinedWeeks& weeks, int present, bool hadPlayed);

// Where a client goes that knows this one: to the present one, or first to one that it had to leave and that
// is over by now. It notes which results that client has had, and which it has missed.
int NextWeek(JoinedWeeks& weeks, std::optional<int> known, int present);

// Keeps those that count for the next rivals, the one that the client goes to, those that it had to leave,
// and all since the one that it knows: when this answer is lost, it sends their games again.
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
