// What the module keeps in the key-value store beside the server's reply. The fields have the stored names.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "features/tournaments/wire/requests.h"

namespace tournaments {

// What the server was told last, and need not hear again.
struct LastRequestData {
  std::string username;
  int timezone = 0;
  int score_group = -1;
  std::string serverState;
};

struct SavedGameInfo {
  TournamentsGameRequest GameInfo;
  bool hasServerTimeStamp = false;  // else its time is the device's
};

struct TournamentsSavedGameResult {
  std::int64_t ResultId = 0;  // the device's ticks when it was saved
  std::string Token;          // empty while nobody was logged in
  SavedGameInfo Result;

  bool IsValid() const {
    return !Token.empty() && ResultId >= 1 && Result.GameInfo.time > 0 && Result.GameInfo.score >= 0;
  }
};
using SavedGameResults = std::vector<TournamentsSavedGameResult>;

// The tournament that the earlier module was in.
struct TournamentInfo {
  std::string id;
};

struct SimpleKeyValue {
  std::string Key, Value;
};

// What the player did with one tournament on this device.
struct TournamentsEventProgress {
  std::vector<int> SeenPlayerRanks;  // for each board; −1: not seen yet
  std::vector<int> SeenPlayerScores;
  bool VisitedTournamentScreen = false;
  bool VisitedLeaderboards = false;
  int InitialGamesToCalibrate = 0;
  int PendingScore = 0;  // of games that no board shows yet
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
