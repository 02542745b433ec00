// The tournaments that a player has recently joined, in the order of joining. Each entry contains the
// player's points, and whether the client has received the result.
//
// Normally, a client receives the result of a tournament when the next one begins. But if the server's clock
// is wrong for a while, the client may leave a tournament early or return to an old one. If the client has
// missed the result of a tournament because of this, the server later moves the client back to it.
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
    // The result was sent, and the client has since returned to this tournament, so it must have received the
    // result. The result is only sent again if the player wins another game in this tournament.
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

// Guesses the client's tournament if its state token is damaged. The client would reject the result of any
// other tournament.
//
// Returns a finished tournament whose result hasn't been sent yet. If there is none, returns the current
// tournament, provided that the player has already played in it. Otherwise, returns the next one. The server
// then reports the client's tournament as missing, so the client accepts a different one.
int GuessClientWeek(const JoinedWeeks& weeks, int current, bool hadPlayed);

// Returns the tournament that a client enters after `clientWeek`. This is usually the current one, but
// tournaments that the client had to leave early come first. Also records in `weeks` which results have been
// sent, received or missed.
int MoveClientToNextWeek(JoinedWeeks& weeks, std::optional<int> clientWeek, int current);

// Deletes old tournaments, except `next`, those that the client had to leave early, and those that determine
// the player's usual score. Also keeps the tournaments since `clientWeek`, because the client sends their
// games again if this response is lost.
void DeleteOldWeeks(JoinedWeeks& weeks, std::optional<int> clientWeek, int next);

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
