// Records that the module saves in addition to the server's response. The fields have the same names as in
// the saved JSON.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "features/tournaments/wire/requests.h"

namespace tournaments {

// The player data that the server already has. The body of a request only contains values that have changed
// since the last accepted response.
struct LastRequestData {
  std::string username;
  int timezone = 0;
  int score_group = -1;
  // The state header of the last accepted response, which is sent back with the next request.
  std::string serverState;
};

struct SavedGameInfo {
  TournamentsGameRequest GameInfo;
  bool hasServerTimeStamp = false;  // false while `time` is from the device's clock
};

struct TournamentsSavedGameResult {
  std::int64_t ResultId = 0;  // the device's UTC time in ticks when the result was saved
  std::string Token;          // the user; empty if nobody was logged in
  SavedGameInfo Result;

  bool IsValid() const {
    return !Token.empty() && ResultId >= 1 && Result.GameInfo.time > 0 && Result.GameInfo.score >= 0;
  }
};
using SavedGameResults = std::vector<TournamentsSavedGameResult>;

// The player's tournament, as earlier versions of the module saved it.
struct TournamentInfo {
  std::string id;
};

struct SimpleKeyValue {
  std::string Key, Value;
};

// The player's progress in one tournament, as stored on this device.
struct TournamentsEventProgress {
  // The player's place and score on each leaderboard when the player last looked at it. Places count from 0.
  // −1 means that the player hasn't seen this leaderboard yet.
  std::vector<int> SeenPlayerRanks;
  std::vector<int> SeenPlayerScores;
  bool VisitedTournamentScreen = false;
  bool VisitedLeaderboards = false;
  int InitialGamesToCalibrate = 0;
  int PendingScore = 0;  // from levels that the server hasn't counted yet
  bool CalibrationEventSend = false;
  bool NewTournamentEventSend = false;
  bool FinishEventSend = false;
  std::vector<SimpleKeyValue> CustomValues;
};

struct TournamentsDataIds {
  std::vector<std::string> ids;
};

struct CachedResources {
  std::vector<std::string> Resources;
};

}  // namespace tournaments

namespace core {

template <>
struct JsonRecord<tournaments::LastRequestData> {
  using T = tournaments::LastRequestData;
  static constexpr std::tuple Fields{JsonField{"username", &T::username}, JsonField{"timezone", &T::timezone},
                                     JsonField{"score_group", &T::score_group},
                                     JsonField{"serverState", &T::serverState}};
};

template <>
struct JsonRecord<tournaments::SavedGameInfo> {
  using T = tournaments::SavedGameInfo;
  static constexpr std::tuple Fields{JsonField{"GameInfo", &T::GameInfo},
                                     JsonField{"hasServerTimeStamp", &T::hasServerTimeStamp}};
};

template <>
struct JsonRecord<tournaments::TournamentsSavedGameResult> {
  using T = tournaments::TournamentsSavedGameResult;
  static constexpr std::tuple Fields{JsonField{"ResultId", &T::ResultId}, JsonField{"Token", &T::Token},
                                     JsonField{"Result", &T::Result}};
};

template <>
struct JsonRecord<tournaments::TournamentInfo> {
  static constexpr std::tuple Fields{JsonField{"id", &tournaments::TournamentInfo::id}};
};

template <>
struct JsonRecord<tournaments::SimpleKeyValue> {
  using T = tournaments::SimpleKeyValue;
  static constexpr std::tuple Fields{JsonField{"Key", &T::Key}, JsonField{"Value", &T::Value}};
};

template <>
struct JsonRecord<tournaments::TournamentsEventProgress> {
  using T = tournaments::TournamentsEventProgress;
  static constexpr std::tuple Fields{JsonField{"SeenPlayerRanks", &T::SeenPlayerRanks},
                                     JsonField{"SeenPlayerScores", &T::SeenPlayerScores},
                                     JsonField{"VisitedTournamentScreen", &T::VisitedTournamentScreen},
                                     JsonField{"VisitedLeaderboards", &T::VisitedLeaderboards},
                                     JsonField{"InitialGamesToCalibrate", &T::InitialGamesToCalibrate},
                                     JsonField{"PendingScore", &T::PendingScore},
                                     JsonField{"CalibrationEventSend", &T::CalibrationEventSend},
                                     JsonField{"NewTournamentEventSend", &T::NewTournamentEventSend},
                                     JsonField{"FinishEventSend", &T::FinishEventSend},
                                     JsonField{"CustomValues", &T::CustomValues}};
};

template <>
struct JsonRecord<tournaments::TournamentsDataIds> {
  static constexpr std::tuple Fields{JsonField{"ids", &tournaments::TournamentsDataIds::ids}};
};

template <>
struct JsonRecord<tournaments::CachedResources> {
  static constexpr std::tuple Fields{JsonField{"Resources", &tournaments::CachedResources::Resources}};
};

}  // namespace core
