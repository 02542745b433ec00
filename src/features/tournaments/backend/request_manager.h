// Sends requests to the tournament server.
#pragma once

#include "features/tournaments/backend/error_response_controller.h"
#include "features/tournaments/backend/manager_data.h"
#include "features/tournaments/backend/saved_games_provider.h"
#include "features/tournaments/backend/server_endpoints.h"

namespace tournaments {

// Sends the level results of a user who is no longer logged in. The response only confirms that the server
// has received them.
void SendGamesRequestToServer(ServerEndpoints& server, SavedGamesProvider& games, const std::string& token,
                              const SavedGameResults& results);

// Sends the current user's requests, one at a time.
class TournamentsRequestManager {
 public:
  struct Services {
    ServerEndpoints& Server;
    SavedGamesProvider& Games;
    TournamentsManagerData& Data;
    TimeStampController& Clock;
    const ITournamentsAppStateSender& AppStateSender;
  };
  TournamentsRequestManager(AuthUserInfo user, const Services& services)
      : _user(std::move(user)), _services(services), _errorController(services.Clock) {}
  ~TournamentsRequestManager() { CancelActiveRequest(); }

  // Does nothing while another request is active. Unsent level results aren't lost, because a later request
  // includes them.
  void SendRequestToServer(RequestReason reason, const std::string& tournamentIdToMigrate = {});
  bool HasActiveRequest() const { return _activeRequestId > 0; }
  void CancelActiveRequest();

  base::Signal<const BackendSingleResponse&> OnResponseSuccess;
  base::Signal<> OnResponseFail;
  base::Signal<> OnResponseRetry;

 private:
  SavedGameResults GetResultsToSend() const;
  bool HasStoredTournamentEnded() const;
  LastRequestData CollectPlayerData() const;
  core::Json::Object GetChangedPlayerData(const LastRequestData& playerData) const;
  void OnFailure(const content::WebRequestResponse& response, RequestReason reason);
  void OnSuccess(const content::WebRequestResponse& response, LastRequestData playerData);

  AuthUserInfo _user;
  Services _services;
  BackendErrorResponseController _errorController;
  std::int64_t _activeRequestId = 0;
};

}  // namespace tournaments
