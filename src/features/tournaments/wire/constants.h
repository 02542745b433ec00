// Constants of the module: addresses and HTTP headers of the tournament server, and keys of saved values.
#pragma once

#include <string_view>

namespace tournaments {

struct Constants {
  // This name also identifies the module's server address, text and colours.
  static constexpr const char* ModuleName = "Tournaments";
  static constexpr const char* Version = "1.4.0";
  static constexpr const char* LogTag = "[tournaments]";

  static constexpr const char* BackendEndpoint = "/2.0";
  static constexpr const char* EndPointTimeStamp = "/timestamp";
  static constexpr const char* TimeHeader = "X-Vard-Time";
  static constexpr const char* TimestampTimeHeader = "X-Vard-Timestamp";
  static constexpr const char* NextUpdateTimeHeader = "X-Vard-Update-Time";
  static constexpr const char* StateHeader = "X-Vard-State";
  static constexpr const char* ErrorResponseHeaderKey = "responseCode";

  static constexpr std::string_view TokenKey = "TournamentsUserToken";
  static constexpr std::string_view TournamentSingleRequestSaveKey = "TournamentsSingleRequest";
  static constexpr std::string_view TournamentSingleRequestInfoSaveKey = "TournamentsSingleRequestInfo";
  static constexpr std::string_view TournamentsSavedGameResultsDataKey = "TournamentsSavedGameResults";
  static constexpr std::string_view TournamentGamesMigratedKey = "TournamentGamesMigratedKey";
  static constexpr std::string_view TournamentSaveKey = "TournamentsTournament";
  static constexpr std::string_view TutorialShownKey = "TournamentsTutorialShown";
  static constexpr std::string_view BannerShownKey = "TournamentsBannerShown";
  static constexpr std::string_view CachedResourcesKey = "TournamentsCachedResources";
  static constexpr std::string_view VersionKey = "TournamentsAppVersion";
  static constexpr std::string_view TournamentsDataIdsKey = "TournamentsProgressIdsKey";
  // The key of a progress record consists of this prefix and the tournament's id.
  static constexpr const char* TournamentsProgressKey = "TournamentsEventProgressTournamentsProgress_";
};

}  // namespace tournaments
