#include "features/tournaments/event_controller.h"

#include "features/tournaments/awards_controller.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "features/tournaments/tournaments_controller.h"

namespace tournaments {

TournamentsEventController::TournamentsEventController(TournamentsController& controller)
    : ResourcesLoader(controller.Data(), controller.Settings().DefaultBundleDataName),
      _controller(controller),
      _timers(controller.Data().Engine,
              [&clock = controller.Clock()] { return core::ServerTime::FromUnix(clock.ServerTimeStamp()); }) {
  TournamentsBackendController& backend = controller.BackendController();
  _scope.Listen(backend.OnUserLogIn, [this](const std::string& token) { ProceedUserLogIn(token); });
  _scope.Listen(backend.OnUserLogOut, [this] { ProceedUserLogOut(); });
}

// --- log-in and log-out

void TournamentsEventController::ProceedUserLogIn(const std::string& token) {
  _currentUser = token;
  if (token.empty()) return;
  SubscribeBackend(true);
  _whileLoggedIn.Listen(_controller.Clock().OnTimestamp, [this] {
    if (const SharedTournament tournament = _current) tournament->TryCalculateState();
    _timers.UpdateAllTimers();
    // Schedule the next state change again. By the previous server time, the tournament may have seemed to be
    // over, and then nothing was scheduled.
    ScheduleStateChange();
  });
  _whileLoggedIn.Listen(_controller.Data().AppStateSender.OnLevelCompleted, [this](int score) {
    if (_current) _current->AddPendingScore(score);
  });
}

void TournamentsEventController::ProceedUserLogOut() {
  ClearCurrentTournament();
  _currentUser.clear();
  SubscribeBackend(false);
  _whileLoggedIn.Clear();
  _controller.UserChanged.Invoke();
  ResourcesLoader.ClearAllData();
}

void TournamentsEventController::SubscribeBackend(bool isSubscribe) {
  _replies = {};
  if (isSubscribe && !_currentUser.empty())
    _replies = _controller.BackendController().OnResponseUpdated.Subscribe(
        base::CatchExceptions([this](const BackendSingleResponse& reply) { OnResponseUpdated(reply); }));
}

// --- server responses

void TournamentsEventController::OnResponseUpdated(const BackendSingleResponse& reply) {
  TournamentsBackendController& backend = _controller.BackendController();
  if (_current && _current->SkipTournamentUpdate) return;
  if (!reply.Actual()) {
    ClearCurrentTournament();
    if (!reply.IsUpdatedFromServer) backend.SendRequestToServer(RequestReason::session);
    return;
  }
  if (_current) return TryUpdateCurrentTournament(reply);

  if (reply.IsForceKill()) {
    // The server can't find the tournament, and no object has been created for it yet. Only its stored result
    // has to be deleted.
    _lastResponse.reset();
    backend.ClearTournamentFinishData();
    return backend.PrepareNextTournament();
  }
  _lastResponse = reply;
  FetchBundle(reply.Actual()->info.value_or(TournamentInfoResponse{}));
}

void TournamentsEventController::CreateTournament() {
  if (_currentUser.empty()) return ResourcesLoader.CleanUpAfterDownload();
  const auto reply = std::exchange(_lastResponse, std::nullopt);
  if (!reply) return;
  _current = std::make_shared<TournamentEvent>(
      *reply, TournamentEvent::Services{_controller.Clock(), _controller.Data().ProgressCollection,
                                        _controller.StatsEventsController()});
  _updates = _current->OnTournamentUpdated.Subscribe([this] { _controller.TournamentUpdated.Invoke(); });
  TryUpdateCurrentTournament(*reply);
}

void TournamentsEventController::ClearCurrentTournament() {
  if (const SharedTournament tournament = std::exchange(_current, nullptr)) tournament->OnDestroyed();
  _lastResponse.reset();
  _stateChange.reset();
  _controller.TournamentUpdated.Invoke();
}

void TournamentsEventController::TryUpdateCurrentTournament(const BackendSingleResponse& reply) {
  if (reply.IsForceKill()) return FinishEventAndClearFinishData();
  if (reply.Actual()->uuid != _current->Id) return;

  const bool isOver = reply.tournament_result.has_value();
  if (isOver) _stateChange.reset();
  _lastResponse = reply;
  if (!TryPrepareBundle(!isOver)) return;
  _lastResponse.reset();
  isOver ? ApplyFinished(*reply.tournament_result) : ApplyRunning(reply);
}

void TournamentsEventController::ApplyRunning(const BackendSingleResponse& reply) {
  const SharedTournament tournament = _current;
  tournament->UpdateWithResponse(*reply.tournament, reply.IsUpdatedFromServer);
  ScheduleStateChange();
  if (tournament->IsCalibrated() && tournament->Data.NeedShowCalibration())
    _controller.UiController().RequestShowPopUp(PopUpType::CalibrationPassed);
  _controller.AwardsController().TryLoadTrophyAssets(*tournament);
  _controller.BackendController().OnTournamentAssetsLoaded(reply);
}

void TournamentsEventController::ApplyFinished(const TournamentResponse& result) {
  const SharedTournament tournament = _current;
  tournament->UpdateWithResponse_Finished(result);
  const bool concernsPlayer = tournament->HasAchievements() || tournament->HasPoints() ||
                              tournament->Data.Progress().VisitedLeaderboards ||
                              tournament->ForceShowFinishPopUp;
  if (tournament->Silent() || !tournament->IsCalibrated() || !concernsPlayer)
    return FinishEventAndClearFinishData();
  _controller.UiController().ProceedEventFinish(tournament->ForceShowFinishPopUp);
}

// --- the pack and the state

bool TournamentsEventController::TryPrepareBundle(bool checkStartTime) {
  if (checkStartTime && _controller.Clock().ServerTimeStamp() < _current->StartDate()) return true;
  const bool hadDownload = ResourcesLoader.HasDownload();
  const bool isReady =
      ResourcesLoader.CurrentBundleData() || ResourcesLoader.LoadBundleData(_current->Name());
  // A tournament can't be shown without its pack. Until the pack is ready, the tournament's state must not
  // change, even if a new server time arrives.
  _current->LockState(!isReady);
  // If the downloaded pack is invalid, don't download it again for this response.
  if (!isReady) hadDownload ? OnBundleMissing() : FetchBundle(_current->Info());
  return isReady;
}

void TournamentsEventController::FetchBundle(const TournamentInfoResponse& info) {
  ResourcesLoader.DownloadTournamentResources(
      info, [this](bool hasDownload) { hasDownload ? OnBundleFetched() : OnBundleMissing(); });
}

void TournamentsEventController::OnBundleFetched() {
  if (!_current) return CreateTournament();
  if (const auto reply = _lastResponse) return TryUpdateCurrentTournament(*reply);
  if (TryPrepareBundle(true)) SharedTournament(_current)->TryCalculateState();
}

// Handles a missing or invalid pack. A running tournament stays hidden without its pack. The result of a
// finished tournament is shown with the default pack instead, because the module accepts no other result
// until the player has seen this one. If the current response was loaded from storage, requests a new one,
// which may contain the result.
void TournamentsEventController::OnBundleMissing() {
  if (!_lastResponse) return;
  auto& result = _lastResponse->tournament_result;
  if (result && result->info && !result->info->vgas.empty()) {
    result->info->vgas.clear();
    return FetchBundle(*result->info);
  }
  if (!_lastResponse->IsUpdatedFromServer)
    _controller.BackendController().SendRequestToServer(RequestReason::session);
}

void TournamentsEventController::ScheduleStateChange() {
  _stateChange.reset();
  if (!_current) return;
  const std::int64_t now = _controller.Clock().ServerTimeStamp();
  const std::int64_t start = WithinCalendar(_current->StartDate());
  const std::int64_t finish = WithinCalendar(_current->FinishDate());
  if (now >= finish) return;
  // Add a second, because a tournament is still pending at exactly its start time.
  const std::int64_t target = (start < now ? finish : start) + 1;
  _stateChange = _timers.SetupTimer(core::ServerTime::FromUnix(target), [this] {
    if (TryPrepareBundle(true)) SharedTournament(_current)->TryCalculateState();
    ScheduleStateChange();
  });
}

// --- the end of a tournament

void TournamentsEventController::OnEventEndedPopUpShown() {
  if (!_current) return;
  if (!_current->Data.IsCustomValue(TournamentEventData::RewardsApplied)) {
    _controller.AwardsController().ApplyAchievements(_current->Achievements());
    _current->Data.SetCustomValue(TournamentEventData::RewardsApplied);
  }
  _current->SkipTournamentUpdate = true;
  _controller.BackendController().ClearTournamentFinishData();
}

void TournamentsEventController::OnFinishPopUpClosed(TournamentEvent& tournament) {
  tournament.SkipTournamentUpdate = false;
  if (&tournament == _current.get()) FinishEvent();
}

void TournamentsEventController::FinishEventAndClearFinishData() {
  _controller.BackendController().ClearTournamentFinishData();
  FinishEvent();
}

void TournamentsEventController::FinishEvent() {
  const bool wasBannerActive = IsBannerActive;
  _controller.BackendController().FinishCurrentTournament();
  if (!wasBannerActive) UnloadResources();
}

void TournamentsEventController::UnloadResources() {
  ResourcesLoader.ClearAllData();
  _controller.BackendController().PrepareNextTournament();
}

}  // namespace tournaments
