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
  if (token.empty()) return;
  _handlesResponses = true;
  _whileLoggedIn.Listen(_controller.BackendController().OnResponseUpdated,
                        [this](const BackendSingleResponse& response) {
                          if (_handlesResponses) OnResponseUpdated(response);
                        });
  _whileLoggedIn.Listen(_controller.Clock().OnTimestamp, [this] {
    if (const SharedTournament tournament = _currentTournament) tournament->TryCalculateState();
    _timers.UpdateAllTimers();
    // There may be no timer yet, because the tournament seemed to be over according to the previous server
    // time. Schedule the next state change for the new time.
    ScheduleStateChange();
  });
  _whileLoggedIn.Listen(_controller.Data().AppStateSender.OnLevelCompleted, [this](int score) {
    if (_currentTournament) _currentTournament->AddPendingScore(score);
  });
}

void TournamentsEventController::ProceedUserLogOut() {
  ClearCurrentTournament();
  _whileLoggedIn.Clear();
  _controller.UserChanged.Invoke();
  ResourcesLoader.ClearAllData();
}

// --- server responses

void TournamentsEventController::OnResponseUpdated(const BackendSingleResponse& response) {
  const bool isFinishPopupOpen = _currentTournament && _currentTournament->SkipTournamentUpdate;
  if (isFinishPopupOpen) return;
  if (!response.FinishedOrRunningTournament()) {
    ClearCurrentTournament();
    return RequestUpdateIfOutdated(response);
  }
  if (_currentTournament) return TryUpdateCurrentTournament(response);
  if (response.IsTournamentUnknownToServer()) return SkipUnknownTournament();
  _lastResponse = response;
  DownloadPack(response.FinishedOrRunningTournament()->info.value_or(TournamentInfoResponse{}));
}

void TournamentsEventController::RequestUpdateIfOutdated(const BackendSingleResponse& response) {
  const bool mayBeOutdated = !response.IsUpdatedFromServer;
  if (mayBeOutdated) _controller.BackendController().SendRequestToServer(RequestReason::session);
}

// There is no TournamentEvent for the unknown tournament yet, so just delete the stored result.
void TournamentsEventController::SkipUnknownTournament() {
  _lastResponse.reset();
  _controller.BackendController().ClearTournamentFinishData();
  _controller.BackendController().PrepareNextTournament();
}

void TournamentsEventController::CreateTournament(const BackendSingleResponse& response) {
  _currentTournament = std::make_shared<TournamentEvent>(
      response, TournamentEvent::Services{.Clock = _controller.Clock(),
                                          .Progress = _controller.Data().ProgressCollection,
                                          .Stats = _controller.StatsEventsController()});
  _tournamentSubscription =
      _currentTournament->OnTournamentUpdated.Subscribe([this] { _controller.TournamentUpdated.Invoke(); });
}

void TournamentsEventController::ClearCurrentTournament() {
  const SharedTournament tournament = std::exchange(_currentTournament, nullptr);
  if (tournament) tournament->OnDestroyed();
  _lastResponse.reset();
  _stateChangeTimer.reset();
  _controller.TournamentUpdated.Invoke();
}

void TournamentsEventController::TryUpdateCurrentTournament(const BackendSingleResponse& response) {
  if (response.IsTournamentUnknownToServer()) return FinishEventAndClearFinishData();
  const bool isOtherTournament = response.FinishedOrRunningTournament()->uuid != _currentTournament->Id;
  if (isOtherTournament) return;

  const bool isFinished = response.tournament_result.has_value();
  if (isFinished) _stateChangeTimer.reset();
  _lastResponse = response;
  const bool isPackReady = isFinished ? PreparePack() : PreparePackIfStarted();
  if (!isPackReady) return;
  _lastResponse.reset();
  if (isFinished) return UpdateFinishedTournament(*response.tournament_result);
  UpdateRunningTournament(response);
  _controller.BackendController().OnTournamentAssetsLoaded(response);
}

void TournamentsEventController::UpdateRunningTournament(const BackendSingleResponse& response) {
  const SharedTournament tournament = _currentTournament;
  tournament->UpdateWithResponse(*response.tournament, response.IsUpdatedFromServer);
  ScheduleStateChange();
  if (tournament->IsCalibrated() && tournament->Data.NeedShowCalibration())
    _controller.UiController().RequestShowPopUp(PopUpType::CalibrationPassed);
  _controller.AwardsController().TryLoadTrophyAssets(*tournament);
}

void TournamentsEventController::UpdateFinishedTournament(const TournamentResponse& result) {
  const SharedTournament tournament = _currentTournament;
  tournament->UpdateWithResponse_Finished(result);
  const bool isPlayerInterested = tournament->HasAchievements() || tournament->HasPoints() ||
                                  tournament->Data.Progress().VisitedLeaderboards ||
                                  tournament->ForceShowFinishPopUp;
  const bool showsResult = isPlayerInterested && tournament->IsCalibrated() && !tournament->Silent();
  if (!showsResult) return FinishEventAndClearFinishData();
  _controller.UiController().ProceedEventFinish(tournament->ForceShowFinishPopUp);
}

// --- the pack

void TournamentsEventController::DownloadPack(const TournamentInfoResponse& info) {
  ResourcesLoader.DownloadTournamentResources(info, [this](bool isDownloaded) {
    if (isDownloaded) return OnPackDownloaded();
    OnPackUnusable();
  });
}

void TournamentsEventController::OnPackDownloaded() {
  const bool hasLoggedOutDuringDownload = !_whileLoggedIn.HasSubscriptions();
  if (hasLoggedOutDuringDownload) return ResourcesLoader.CleanUpAfterDownload();
  const auto response = _lastResponse;
  if (!response) return UpdateStateIfPackReady();
  if (!_currentTournament) CreateTournament(*response);
  TryUpdateCurrentTournament(*response);
}

// Handles a missing or invalid pack. A running tournament stays hidden. The result of a finished one is shown
// with the default pack, because later results are rejected until the player has seen this one.
void TournamentsEventController::OnPackUnusable() {
  if (!_lastResponse) return;
  auto& result = _lastResponse->tournament_result;
  const bool isFinishedWithOwnPack = result && result->info && !result->info->vgas.empty();
  if (isFinishedWithOwnPack) {
    result->info->vgas.clear();  // stands for the default pack
    return DownloadPack(*result->info);
  }
  // Usually, a stored response is updated once the pack is ready. Without a pack, request the update here.
  RequestUpdateIfOutdated(*_lastResponse);
}

bool TournamentsEventController::PreparePack() {
  const PackState pack = ResourcesLoader.LoadBundleData(_currentTournament->Name());
  // A tournament can't be shown without its pack. Until the pack is ready, the tournament's state must not
  // change, even if a new server time arrives.
  _currentTournament->LockState(pack != PackState::Open);
  if (pack == PackState::Missing) DownloadPack(_currentTournament->Info());
  // Don't download an invalid pack again for this response.
  if (pack == PackState::Invalid) OnPackUnusable();
  return pack == PackState::Open;
}

// Returns true if the tournament's pack is ready. Also returns true before the tournament starts, because no
// pack is needed yet.
bool TournamentsEventController::PreparePackIfStarted() {
  const bool hasStarted = _controller.Clock().ServerTimeStamp() >= _currentTournament->StartDate();
  return !hasStarted || PreparePack();
}

// --- the state

void TournamentsEventController::UpdateStateIfPackReady() {
  // Copy the pointer, because a subscriber may remove the tournament during the call.
  const SharedTournament tournament = _currentTournament;
  if (tournament && PreparePackIfStarted()) tournament->TryCalculateState();
}

void TournamentsEventController::ScheduleStateChange() {
  _stateChangeTimer.reset();
  const auto nextStateChange = _currentTournament ? _currentTournament->NextStateChange() : std::nullopt;
  if (!nextStateChange) return;
  _stateChangeTimer = _timers.SetupTimer(*nextStateChange, [this] {
    UpdateStateIfPackReady();
    ScheduleStateChange();
  });
}

// --- the end of a tournament

void TournamentsEventController::GrantTrophies() {
  if (!_currentTournament) return;
  const bool areGranted = _currentTournament->Data.IsCustomValue(TournamentEventData::RewardsApplied);
  if (areGranted) return;
  _controller.AwardsController().ApplyAchievements(_currentTournament->Achievements());
  _currentTournament->Data.SetCustomValue(TournamentEventData::RewardsApplied);
}

void TournamentsEventController::OnEventEndedPopUpShown() {
  if (!_currentTournament) return;
  GrantTrophies();
  _currentTournament->SkipTournamentUpdate = true;
  _controller.BackendController().ClearTournamentFinishData();
}

void TournamentsEventController::OnFinishPopUpClosed(TournamentEvent& tournament) {
  tournament.SkipTournamentUpdate = false;
  if (&tournament == _currentTournament.get()) FinishEvent();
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
