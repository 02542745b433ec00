#include "features/tournaments/backend/backend_controller.h"

#include "core/scene/frames.h"
#include "features/tournaments/wire/reply_rules.h"
#include "platform/services/vard_app_controller.h"

namespace tournaments {

TournamentsBackendController::TournamentsBackendController(const TournamentsInitializationData& data,
                                                           std::string salt, TimeStampController& clock)
    : _host(data),
      _clock(clock),
      _apiMigration(data.DataProvider),
      _data(data.DataProvider),
      _games(data.DataProvider, clock, _apiMigration),
      _tournamentIdToMigrate(_apiMigration.GetTournamentIdToMigrate()),
      _server(data, std::move(salt), clock) {
  _scope.Listen(data.AppStateSender.OnLevelCompleted, [this](int score) {
    _games.SavePassedLevel(score, _data.UserToken());
    SendRequestToServer(RequestReason::game);
  });
  // The server's time has arrived, so send the level results that were waiting for it. Send them in the next
  // frame, because the request that delivered the time is still active.
  _scope.Listen(clock.OnTimestamp, [this] {
    if (_games.TryApplyServerTimestamp())
      core::DelayFrames(_scope.WhileAlive([this] { SendRequestToServer(RequestReason::game); }), 1);
  });
}

void TournamentsBackendController::Initialize() {
  OnAuth();
  _scope.Listen(_host.AppController.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state != platform::VardSessionState::started) return;
    _clock.HasServerTimeStamp = false;
    OnAuth();
  });
  _scope.Listen(_host.AppController.AppStateChanged, [this](platform::VardAppState state) {
    if (state != platform::VardAppState::foreground) return;
    _clock.HasServerTimeStamp = false;
    if (_manager && !_manager->HasActiveRequest()) _server.RequestTime(_data.UserToken());
  });
  _scope.Listen(_host.AppStateSender.OnAuthenticated, [this] { OnAuth(); });
}

// --- log-in and log-out

void TournamentsBackendController::OnAuth() {
  const AuthUserInfo user = _host.AppStateSender.GetAuthUserInfo();
  if (!user.token.empty()) {
    _games.OverrideEmptyTokensForSavedGameResults(user.token);
    SendResultsOfEarlierUsers(user.token);
    if (user.token == _data.UserToken()) return StartSession(user);
  }
  if (!_data.UserToken().empty()) LogOut();
  if (user.token.empty()) return;
  CreateRequestManager(user);
  SendRequestToServer(RequestReason::session);
}

void TournamentsBackendController::SendResultsOfEarlierUsers(const std::string& token) {
  for (const auto& [user, results] : _games.GetGameResultsToSendPerUser())
    if (user != token) SendGamesRequestToServer(_server, _games, user, results);
}

// Continues the current user's session. If there is a stored response, first creates the tournament from it,
// and OnTournamentAssetsLoaded sends a request later. Without a stored response, sends a request now.
void TournamentsBackendController::StartSession(const AuthUserInfo& user) {
  if (!_manager) CreateRequestManager(user);
  if (!_data.SingleResponse())
    return _manager->SendRequestToServer(RequestReason::upgrade, _tournamentIdToMigrate);
  _data.MarkResponseOld();
  PrepareNextTournament();
}

void TournamentsBackendController::CreateRequestManager(const AuthUserInfo& user) {
  _manager = std::make_unique<TournamentsRequestManager>(
      user, TournamentsRequestManager::Services{_server, _games, _data, _clock, _host.AppStateSender});
  _scope.Listen(_manager->OnResponseSuccess,
                [this](const BackendSingleResponse& reply) { OnTournamentResponse(reply); });
  _scope.Listen(_manager->OnResponseFail, [this] { OnTournamentSingleUpdatedFailed.Invoke(); });
  _scope.Listen(_manager->OnResponseRetry, [this] {
    if (_data.SingleResponse()) ScheduleNextSingleRequest(*_data.SingleResponse());
  });
  _data.SetUserToken(user.token);
  OnUserLogIn.Invoke(user.token);
}

void TournamentsBackendController::LogOut() {
  FinishMigration();
  _poll.Stop();
  if (_manager) _manager->CancelActiveRequest();
  _manager.reset();
  if (const auto& stored = _data.SingleResponse(); stored && stored->tournament)
    _host.ProgressCollection.DeleteProgress(stored->tournament->uuid);
  _data.Clear();
  OnUserLogOut.Invoke();
}

void TournamentsBackendController::FinishMigration() {
  if (!std::exchange(_tournamentIdToMigrate, {}).empty()) _apiMigration.FinishMigration();
}

// --- requests and responses

void TournamentsBackendController::SendRequestToServer(RequestReason reason) {
  if (_manager) _manager->SendRequestToServer(reason);
}

base::Subscription TournamentsBackendController::RequestTournamentInfo(RequestReason reason,
                                                                       std::function<void(bool)> callback) {
  const auto whileWaiting = std::make_shared<base::Scope>();
  const auto finish = [scope = whileWaiting.get(), callback = std::move(callback)](bool isSuccess) {
    scope->Clear();
    if (callback) callback(isSuccess);
  };
  whileWaiting->Listen(OnResponseUpdated, [finish](const BackendSingleResponse&) { finish(true); });
  whileWaiting->Listen(OnTournamentSingleUpdatedFailed, [finish] { finish(false); });
  SendRequestToServer(reason);
  return base::Subscription([whileWaiting] { whileWaiting->Clear(); });
}

void TournamentsBackendController::OnTournamentResponse(const BackendSingleResponse& reply) {
  FinishMigration();
  auto merged = MergeResponse(_data.SingleResponse(), reply);
  if (!merged) return;
  merged->IsUpdatedFromServer = true;
  _data.SetSingleResponse(merged);
  OnResponseUpdated.Invoke(*merged);
}

void TournamentsBackendController::ScheduleNextSingleRequest(const BackendSingleResponse& reply) {
  _poll.Stop();
  if (reply.tournament_result || !reply.tournament || _clock.NextUpdateOffset < 1) return;
  _poll = core::InvokeAction([this] { SendRequestToServer(RequestReason::empty); },
                             static_cast<float>(_clock.NextUpdateOffset), core::RealTime::Yes);
}

void TournamentsBackendController::OnTournamentAssetsLoaded(const BackendSingleResponse& reply) {
  if (!reply.Actual()) return;
  ScheduleNextSingleRequest(reply);
  if (!reply.IsUpdatedFromServer) SendRequestToServer(RequestReason::session);
}

// --- the end of a tournament

void TournamentsBackendController::FinishCurrentTournament() {
  OnResponseUpdated.Invoke({.IsUpdatedFromServer = true});
}

void TournamentsBackendController::PrepareNextTournament() {
  // Copy the stored response, because subscribers may change it during the call.
  if (const auto stored = _data.SingleResponse()) OnResponseUpdated.Invoke(*stored);
}

void TournamentsBackendController::ClearTournamentFinishData() {
  auto stored = _data.SingleResponse();
  if (!stored || !stored->tournament_result) return;
  stored->tournament_result.reset();
  _data.SetSingleResponse(std::move(stored));
  _host.DataProvider.ForceSave();
}

}  // namespace tournaments
