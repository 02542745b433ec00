// Communicates with the tournament server on behalf of the current user. Merges each response into the stored
// one and raises OnResponseUpdated.
#pragma once

#include <functional>
#include <memory>

#include "engine/motion/routine.h"
#include "features/tournaments/backend/request_manager.h"

namespace tournaments {

class TournamentsBackendController {
 public:
  // The constructor subscribes to level wins, so that this object is notified before any that are created
  // later.
  TournamentsBackendController(const TournamentsInitializationData& gameServices, std::string salt,
                               TimeStampController& clock);
  ~TournamentsBackendController() { _scheduledRequest.Stop(); }

  void Initialize();  // may raise OnUserLogIn immediately

  base::Signal<const std::string&> OnUserLogIn;  // with the user token
  base::Signal<> OnUserLogOut;
  base::Signal<const BackendSingleResponse&> OnResponseUpdated;
  base::Signal<> OnTournamentSingleUpdatedFailed;

  void SendRequestToServer(RequestReason reason);  // does nothing if nobody is logged in
  // Sends a request, then calls `callback` once: with true when OnResponseUpdated is raised, or with false if
  // a request fails before that. To cancel the callback, dispose the returned subscription.
  [[nodiscard]] base::Subscription RequestTournamentInfo(RequestReason reason,
                                                         std::function<void(bool)> callback);

  void OnTournamentAssetsLoaded(const BackendSingleResponse& response);
  void FinishCurrentTournament();    // raises OnResponseUpdated with an empty response
  void PrepareNextTournament();      // raises OnResponseUpdated with the stored response
  void ClearTournamentFinishData();  // deletes the stored tournament result

 private:
  void UpdateCurrentUser();
  void LogOut();
  void StartSession(const AuthUserInfo& user);
  void LogIn(const AuthUserInfo& user);
  void SendResultsOfEarlierUsers(const std::string& token);
  void OnTournamentResponse(const BackendSingleResponse& response);
  void ScheduleNextSingleRequest(const BackendSingleResponse& response);
  void FinishMigration();

  const TournamentsInitializationData& _gameServices;
  TimeStampController& _clock;
  TournamentsApiMigration _apiMigration;
  TournamentsManagerData _storedData;
  SavedGamesProvider _savedGames;
  std::string _tournamentIdToMigrate;
  ServerEndpoints _endpoints;
  std::unique_ptr<TournamentsRequestManager> _requestManager;  // null while nobody is logged in
  engine::RoutineHandle _scheduledRequest;
  base::Scope _scope;
};

}  // namespace tournaments
