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
  // Whether the client has received the tournament's result. Each new game makes the result Pending again,
  // unless it is Missed.
  enum class ResultDelivery {
    Pending,   // the client is still in this tournament, or left it before it was over
    Sent,      // the client left after the end; the result is sent again if the client asks for it
    Received,  // the client has returned since the result was sent, so it must have received the result
    Missed,    // the clock was set back, so the client moved to an earlier tournament without the result
  };

  int number = 0;
  std::int64_t firstGame = 0;         // time of the player's first game
  Points points;                      // the player's points so far
  std::optional<Points> usualPoints;  // see Participant::usualPoints
  ResultDelivery resultDelivery = ResultDelivery::Pending;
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

// Guesses in which tournament the client is if its state token is damaged. The client rejects the results of
// all other tournaments.
//
// The first guess is a finished tournament whose result hasn't been sent yet. The second guess is the current
// tournament, if the player has already played in it. If neither exists, returns the next tournament. The
// server then responds that the client's tournament is missing, and the client accepts a different one.
int GuessClientWeek(const JoinedWeeks& weeks, int current, bool hadPlayed);

// Returns the tournament that a client enters after `clientWeek`. This is usually the current one. But if the
// client has missed the result of an earlier tournament, it returns to that one first. Also records in
// `weeks` which results have been sent, received or missed.
int MoveClientToNextWeek(JoinedWeeks& weeks, std::optional<int> clientWeek, int current);

// Deletes old tournaments, except `next`, those whose result the client has missed, and those that determine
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
                                     JsonField{"result", &T::resultDelivery}};
};
