// The tournament server's response. The fields have the same names as in the JSON. Times are in Unix seconds.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/json/json.h"

namespace tournaments {

struct TournamentTrophyResponse {
  std::string award, type, medal;
  int max_place = 0;  // the last place that wins this trophy, counted from 1
};

struct TournamentInfoResponse {
  std::string name;
  std::string vgas;  // the id of the tournament's pack; empty for the default pack
  bool is_silent = false;
  std::int64_t start_time = 0;
  std::int64_t end_time = 0;
  std::optional<std::vector<TournamentTrophyResponse>> trophies;
};

struct TournamentLeaderboardResponse {
  std::string u;   // the name of the user
  bool p = false;  // true if this is the player
  // Best score of a single level, and when it was reached.
  int ms = 0;
  std::int64_t mt = 0;
  // Total score, and when it was reached.
  int ts = 0;
  std::int64_t tt = 0;
};

struct AchievementResponse {
  std::string trophy, award, type, medal;
  bool is_silent = false;
  std::int64_t claimed_at = 0;
};

struct TournamentResponse {
  static constexpr const char* NotFound = "not.found";

  std::string uuid;
  std::string status;
  int games_left = 0;  // how many levels the player must still win to be placed on a leaderboard
  int timezone = 0;
  int score_group = 0;
  std::optional<TournamentInfoResponse> info;  // the server may leave it out if the client already has it
  std::optional<std::vector<TournamentLeaderboardResponse>> scores;
  std::optional<std::vector<AchievementResponse>> achievements;
};

struct ApplicationResponse {
  bool has_max_score = false;
};

struct BackendSingleResponse {
  std::string username;
  std::optional<ApplicationResponse> application;
  std::optional<TournamentResponse> tournament;
  std::optional<TournamentResponse> tournament_result;
  // Set by the client. False if the response may be outdated, for example after a restart.
  bool IsUpdatedFromServer = false;

  // Returns the result of a finished tournament or, if there is none, the running tournament.
  const std::optional<TournamentResponse>& FinishedOrRunningTournament() const {
    return tournament_result ? tournament_result : tournament;
  }
  // Returns true if the server can't find the tournament. The tournament then ends without a result.
  bool IsTournamentUnknownToServer() const {
    return tournament_result && tournament_result->status == TournamentResponse::NotFound;
  }
};

}  // namespace tournaments

namespace core {

template <>
struct JsonRecord<tournaments::TournamentTrophyResponse> {
  using T = tournaments::TournamentTrophyResponse;
  static constexpr std::tuple Fields{JsonField{"award", &T::award}, JsonField{"type", &T::type},
                                     JsonField{"medal", &T::medal}, JsonField{"max_place", &T::max_place}};
};

template <>
struct JsonRecord<tournaments::TournamentInfoResponse> {
  using T = tournaments::TournamentInfoResponse;
  static constexpr std::tuple Fields{
      JsonField{"name", &T::name},           JsonField{"vgas", &T::vgas},
      JsonField{"is_silent", &T::is_silent}, JsonField{"start_time", &T::start_time},
      JsonField{"end_time", &T::end_time},   JsonField{"trophies", &T::trophies}};
};

template <>
struct JsonRecord<tournaments::TournamentLeaderboardResponse> {
  using T = tournaments::TournamentLeaderboardResponse;
  static constexpr std::tuple Fields{JsonField{"u", &T::u},   JsonField{"p", &T::p},
                                     JsonField{"ms", &T::ms}, JsonField{"mt", &T::mt},
                                     JsonField{"ts", &T::ts}, JsonField{"tt", &T::tt}};
};

template <>
struct JsonRecord<tournaments::AchievementResponse> {
  using T = tournaments::AchievementResponse;
  static constexpr std::tuple Fields{
      JsonField{"trophy", &T::trophy},       JsonField{"award", &T::award},
      JsonField{"type", &T::type},           JsonField{"medal", &T::medal},
      JsonField{"is_silent", &T::is_silent}, JsonField{"claimed_at", &T::claimed_at}};
};

template <>
struct JsonRecord<tournaments::TournamentResponse> {
  using T = tournaments::TournamentResponse;
  static constexpr std::tuple Fields{JsonField{"uuid", &T::uuid},
                                     JsonField{"status", &T::status},
                                     JsonField{"games_left", &T::games_left},
                                     JsonField{"timezone", &T::timezone},
                                     JsonField{"score_group", &T::score_group},
                                     JsonField{"info", &T::info},
                                     JsonField{"scores", &T::scores},
                                     JsonField{"achievements", &T::achievements}};
};

template <>
struct JsonRecord<tournaments::ApplicationResponse> {
  static constexpr std::tuple Fields{
      JsonField{"has_max_score", &tournaments::ApplicationResponse::has_max_score}};
};

template <>
struct JsonRecord<tournaments::BackendSingleResponse> {
  using T = tournaments::BackendSingleResponse;
  static constexpr std::tuple Fields{
      JsonField{"username", &T::username}, JsonField{"application", &T::application},
      JsonField{"tournament", &T::tournament}, JsonField{"tournament_result", &T::tournament_result},
      JsonField{"IsUpdatedFromServer", &T::IsUpdatedFromServer}};
};

}  // namespace core
