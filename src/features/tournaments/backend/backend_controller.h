// The module's only way to the server. It follows who the player is, asks whenever something happens, merges
// each reply into the stored one and announces that, and polls when the server has said.
#pragma once

#include <functional>
#include <memory>

#include "engine/motion/routine.h"
#include "features/tournaments/backend/request_manager.h"

namespace tournaments {

class TournamentsBackendController {
 public:
  // Hears of finished games from here on, and so before all that are made later.
  TournamentsBackendController(const TournamentsInitializationData& data, std::string salt,
                               TimeStampController& clock);
  ~TournamentsBackendController() { _poll.Stop(); }

  void Initialize();  // may log in inside the call

  base::Signal<const std::string&> OnUserLogIn;  // with the token
  base::Signal<> OnUserLogOut;
  base::Signal<const BackendSingleResponse&> OnResponseUpdated;
  base::Signal<> OnTournamentSingleUpdatedFailed;

  void SendRequestToServer(RequestReason reason);  // when somebody is logged in
  // `callback` hears once whether a reply or a failure came next, unless the subscription has ended.
  [[nodiscard]] base::Subscription RequestTournamentInfo(RequestReason reason,
                                                         std::function<void(bool)> callback);

  void OnTournamentAssetsLoaded(const BackendSingleResponse& reply);
  void FinishCurrentTournament();    // announces an empty reply
  void PrepareNextTournament();      // announces the stored one
  void ClearTournamentFinishData();  // takes the result out of that

 private:
  void OnAuth();
  void LogOut();
  void StartSession(const AuthUserInfo& user);
  void CreateRequestManager(const AuthUserInfo& user);
  void SendResultsOfEarlierUsers(const std::string& token);
  void OnTournamentResponse(const BackendSingleResponse& reply);
  void ScheduleNextSingleRequest(const BackendSingleResponse& reply);
  void FinishMigration();

  const TournamentsInitializationData& _host;
  TimeStampController& _clock;
  TournamentsApiMigration _apiMigration;
  TournamentsManagerData _data;
  SavedGamesProvider _games;
  std::string _tournamentIdToMigrate;
  std::unique_ptr<TournamentsRequestManager> _manager;
  ServerEndpoints _server;
  engine::RoutineHandle _poll;
  base::Scope _scope;
};

}  // namespace tournaments
