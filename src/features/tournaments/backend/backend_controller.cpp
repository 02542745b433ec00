/*
 * Follows the current user through log-in, sessions and log-out, and keeps one stored tournament
 * response up to date. Level wins, session starts and a timer lead to requests through the request
 * manager, which exists only while a user is logged in. Its responses are merged, stored and then
 * raised as OnResponseUpdated. Once the subscriber has loaded the assets, it reports back through
 * OnTournamentAssetsLoaded, which sets the timer for the next request.
 */
#include "features/tournaments/backend/backend_controller.h"

#include "core/scene/frames.h"
#include "features/tournaments/wire/response_rules.h"
#include "platform/services/vard_app_controller.h"

namespace tournaments {

TournamentsBackendController::TournamentsBackendController(const TournamentsInitializationData& gameServices,
                                                           std::string salt, TimeStampController& clock)
    : _gameServices(gameServices),
      _clock(clock),
      _apiMigration(gameServices.DataProvider),
      _storedData(gameServices.DataProvider),
      _savedGames(gameServices.DataProvider, clock, _apiMigration),
      _tournamentIdToMigrate(_apiMigration.GetTournamentIdToMigrate()),
      _endpoints(gameServices, std::move(salt), clock) {
  _scope.Listen(gameServices.AppStateSender.OnLevelCompleted, [this](int score) {
    // Save before sending: if nobody is logged in, the request does nothing, and the result waits
    // in _savedGames with the stored token, which may be empty.
    _savedGames.SavePassedLevel(score, _storedData.UserToken());
    SendRequestToServer(RequestReason::game);
  });
  // The server's time has arrived, so send the level results that were waiting for it. Send them at the end
  // of the frame, because the request that delivered the time is still active.
  _scope.Listen(clock.OnTimestamp, [this] {
    if (_savedGames.TryApplyServerTimestamp())
      core::DelayFrames(_scope.WhileAlive([this] { SendRequestToServer(RequestReason::game); }), 1);
  });
}

void TournamentsBackendController::Initialize() {
  UpdateCurrentUser();
  _scope.Listen(_gameServices.AppController.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state != platform::VardSessionState::started) return;
    // The time from the last session no longer counts, so the server has to send it again.
    _clock.HasServerTimeStamp = false;
    UpdateCurrentUser();
  });
  _scope.Listen(_gameServices.AppController.AppStateChanged, [this](platform::VardAppState state) {
    if (state != platform::VardAppState::foreground) return;
    _clock.HasServerTimeStamp = false;
    // A separate request for the time is sent only if no other request is active, since that one
    // can deliver the time too.
    if (_requestManager && !_requestManager->HasActiveRequest())
      _endpoints.RequestTime(_storedData.UserToken());
  });
  _scope.Listen(_gameServices.AppStateSender.OnAuthenticated, [this] { UpdateCurrentUser(); });
}

// --- log-in and log-out

void TournamentsBackendController::UpdateCurrentUser() {
  // There are three outcomes: the same user continues with StartSession, a different user causes
  // LogOut and then LogIn, and a missing user causes only LogOut.
  const AuthUserInfo user = _gameServices.AppStateSender.GetAuthUserInfo();
  const bool isLoggedIn = !user.token.empty();
  if (isLoggedIn) {
    // Results won while nobody was logged in now go to this user. This must come before the next
    // call, which would otherwise treat the empty token as an earlier user.
    _savedGames.OverrideEmptyTokensForSavedGameResults(user.token);
    SendResultsOfEarlierUsers(user.token);
    const bool isSameUser = user.token == _storedData.UserToken();
    if (isSameUser) return StartSession(user);
  }
  // The stored token decides, not _requestManager, so the data of a previous user is also cleared
  // if the user changed while the game was closed.
  const bool hasPreviousUser = !_storedData.UserToken().empty();
  if (hasPreviousUser) LogOut();
  if (!isLoggedIn) return;
  LogIn(user);
  SendRequestToServer(RequestReason::session);
}

// Skips the results of the current user, which are sent by requests with the reason `game`.
void TournamentsBackendController::SendResultsOfEarlierUsers(const std::string& token) {
  for (const auto& [user, results] : _savedGames.GetGameResultsToSendPerUser())
    if (user != token) SendGamesRequestToServer(_endpoints, _savedGames, user, results);
}

// Raises OnResponseUpdated with the stored response. The subscriber then requests an update from the server.
// If no response is stored, requests one immediately.
void TournamentsBackendController::StartSession(const AuthUserInfo& user) {
  // After a restart the token is still stored, but the request manager has to be created again. A
  // later session in the same run reuses it.
  if (!_requestManager) LogIn(user);
  if (!_storedData.SingleResponse())
    return _requestManager->SendRequestToServer(RequestReason::upgrade, _tournamentIdToMigrate);
  // Mark the response before raising it: OnTournamentAssetsLoaded asks the server for news only if
  // the response isn't flagged as updated.
  _storedData.MarkResponseOld();
  PrepareNextTournament();
}

void TournamentsBackendController::LogIn(const AuthUserInfo& user) {
  _requestManager = std::make_unique<TournamentsRequestManager>(
      user, TournamentsRequestManager::Services{.Server = _endpoints,
                                                .Games = _savedGames,
                                                .Data = _storedData,
                                                .Clock = _clock,
                                                .AppStateSender = _gameServices.AppStateSender});
  _scope.Listen(_requestManager->OnResponseSuccess,
                [this](const BackendSingleResponse& response) { OnTournamentResponse(response); });
  _scope.Listen(_requestManager->OnResponseFail, [this] { OnTournamentSingleUpdatedFailed.Invoke(); });
  // A retry uses the same timer as regular updates, with the delay that the failure left in the
  // clock's NextUpdateOffset.
  _scope.Listen(_requestManager->OnResponseRetry, [this] {
    if (_storedData.SingleResponse()) ScheduleNextSingleRequest(*_storedData.SingleResponse());
  });
  // Store the token before raising OnUserLogIn, so that a level won from then on is saved under
  // the new user.
  _storedData.SetUserToken(user.token);
  OnUserLogIn.Invoke(user.token);
}

void TournamentsBackendController::LogOut() {
  // Drops the old tournament id too, so that it isn't sent for the next user.
  FinishMigration();
  _scheduledRequest.Stop();
  _requestManager.reset();
  // The progress is found by the id in the stored response, so delete it before clearing the
  // stored data.
  if (const auto& storedResponse = _storedData.SingleResponse(); storedResponse && storedResponse->tournament)
    _gameServices.ProgressCollection.DeleteProgress(storedResponse->tournament->uuid);
  _storedData.Clear();
  OnUserLogOut.Invoke();
}

// Clears the id both in memory and in the store. Later calls return early, so not every response
// causes a write.
void TournamentsBackendController::FinishMigration() {
  if (_tournamentIdToMigrate.empty()) return;
  _tournamentIdToMigrate.clear();
  _apiMigration.FinishMigration();
}

// --- requests and responses

void TournamentsBackendController::SendRequestToServer(RequestReason reason) {
  if (_requestManager) _requestManager->SendRequestToServer(reason);
}

// The callback reacts to whichever signal comes first, even if another request or
// PrepareNextTournament caused it. If nobody is logged in, nothing is sent and the callback waits
// for a later signal.
base::Subscription TournamentsBackendController::RequestTournamentInfo(RequestReason reason,
                                                                       std::function<void(bool)> callback) {
  // The handlers can use a plain pointer to the scope, because the scope owns them.
  const auto subscriptions = std::make_shared<base::Scope>();
  const auto finish = [scope = subscriptions.get(), callback = std::move(callback)](bool isSuccess) {
    // Remove both handlers before the callback runs, so that signals raised from inside it can't
    // call it again.
    scope->Clear();
    if (callback) callback(isSuccess);
  };
  constexpr bool Succeeded = true, Failed = false;
  subscriptions->Listen(OnResponseUpdated, [finish](const BackendSingleResponse&) { finish(Succeeded); });
  subscriptions->Listen(OnTournamentSingleUpdatedFailed, [finish] { finish(Failed); });
  SendRequestToServer(reason);
  // The returned subscription is the only owner of the scope, so the caller must keep it until the
  // callback has run.
  return base::Subscription([subscriptions] { subscriptions->Clear(); });
}

void TournamentsBackendController::OnTournamentResponse(const BackendSingleResponse& response) {
  FinishMigration();
  auto mergedResponse = MergeResponse(_storedData.SingleResponse(), response);
  if (!mergedResponse) return;
  // Set the flag before storing and raising, so that both copies carry it. Otherwise
  // OnTournamentAssetsLoaded would answer each response with another request.
  mergedResponse->IsUpdatedFromServer = true;
  _storedData.SetSingleResponse(mergedResponse);
  OnResponseUpdated.Invoke(*mergedResponse);
}

void TournamentsBackendController::ScheduleNextSingleRequest(const BackendSingleResponse& response) {
  // Stopping first leaves at most one request pending, and none once the tournament has a result.
  // An offset of 240 sends the next request after 240 seconds; 0 or less schedules nothing.
  _scheduledRequest.Stop();
  const bool isRunning = response.tournament && !response.tournament_result;
  if (!isRunning || _clock.NextUpdateOffset < 1) return;
  _scheduledRequest = core::InvokeAction([this] { SendRequestToServer(RequestReason::empty); },
                                         static_cast<float>(_clock.NextUpdateOffset), core::RealTime::Yes);
}

void TournamentsBackendController::OnTournamentAssetsLoaded(const BackendSingleResponse& response) {
  if (!response.FinishedOrRunningTournament()) return;
  ScheduleNextSingleRequest(response);
  if (!response.IsUpdatedFromServer) SendRequestToServer(RequestReason::session);
}

// --- the end of a tournament

void TournamentsBackendController::FinishCurrentTournament() {
  // The stored response isn't changed, so PrepareNextTournament can still raise it afterwards.
  OnResponseUpdated.Invoke({.IsUpdatedFromServer = true});
}

void TournamentsBackendController::PrepareNextTournament() {
  // Copy the stored response, because subscribers may change it during the call.
  if (const auto storedResponse = _storedData.SingleResponse()) OnResponseUpdated.Invoke(*storedResponse);
}

void TournamentsBackendController::ClearTournamentFinishData() {
  // This is a copy; the change takes effect only when it's stored again below. The tournament
  // itself is kept.
  auto storedResponse = _storedData.SingleResponse();
  if (!storedResponse || !storedResponse->tournament_result) return;
  storedResponse->tournament_result.reset();
  _storedData.SetSingleResponse(std::move(storedResponse));
  _gameServices.DataProvider.ForceSave();
}

}  // namespace tournaments
