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
  _currentUserToken = token;
  if (token.empty()) return;
  constexpr bool isSubscribed = true;
  SubscribeBackend(isSubscribed);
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
  _currentUserToken.clear();
  _responseSubscription = {};
  _whileLoggedIn.Clear();
  _controller.UserChanged.Invoke();
  ResourcesLoader.ClearAllData();
}

void TournamentsEventController::SubscribeBackend(bool isSubscribed) {
  _responseSubscription = {};
  if (isSubscribed && !_currentUserToken.empty())
    _responseSubscription = _controller.BackendController().OnResponseUpdated.Subscribe(base::CatchExceptions(
        [this](const BackendSingleResponse& response) { OnResponseUpdated(response); }));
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
  DownloadBundle(response.FinishedOrRunningTournament()->info.value_or(TournamentInfoResponse{}));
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

void TournamentsEventController::CreateTournament() {
  const bool hasLoggedOutDuringDownload = _currentUserToken.empty();
  if (hasLoggedOutDuringDownload) return ResourcesLoader.CleanUpAfterDownload();
  const auto response = std::exchange(_lastResponse, std::nullopt);
  if (!response) return;
  _currentTournament = std::make_shared<TournamentEvent>(
      *response, TournamentEvent::Services{.Clock = _controller.Clock(),
                                           .Progress = _controller.Data().ProgressCollection,
                                           .Stats = _controller.StatsEventsController()});
  _tournamentSubscription =
      _currentTournament->OnTournamentUpdated.Subscribe([this] { _controller.TournamentUpdated.Invoke(); });
  // The constructor only takes the general data from the response.
  TryUpdateCurrentTournament(*response);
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
  const bool isBundleReady = isFinished ? PrepareBundle() : PrepareBundleIfStarted();
  if (!isBundleReady) return;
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

// --- the pack and the state

// Returns true if the tournament's pack is ready. Also returns true before the tournament starts, because no
// pack is needed yet.
bool TournamentsEventController::PrepareBundleIfStarted() {
  const bool hasStarted = _controller.Clock().ServerTimeStamp() >= _currentTournament->StartDate();
  return !hasStarted || PrepareBundle();
}

bool TournamentsEventController::PrepareBundle() {
  const PackState pack = ResourcesLoader.LoadBundleData(_currentTournament->Name());
  // A tournament can't be shown without its pack. Until the pack is ready, the tournament's state must not
  // change, even if a new server time arrives.
  _currentTournament->LockState(pack != PackState::Open);
  if (pack == PackState::Missing) DownloadBundle(_currentTournament->Info());
  // Don't download an invalid pack again for this response.
  if (pack == PackState::Invalid) OnBundleUnusable();
  return pack == PackState::Open;
}

void TournamentsEventController::DownloadBundle(const TournamentInfoResponse& info) {
  ResourcesLoader.DownloadTournamentResources(info, [this](bool isDownloaded) {
    if (isDownloaded)
      OnBundleDownloaded();
    else
      OnBundleUnusable();
  });
}

void TournamentsEventController::OnBundleDownloaded() {
  if (!_currentTournament) return CreateTournament();
  if (const auto response = _lastResponse) return TryUpdateCurrentTournament(*response);
  UpdateStateIfBundleReady();
}

void TournamentsEventController::UpdateStateIfBundleReady() {
  if (!PrepareBundleIfStarted()) return;
  // Copy the pointer, because a subscriber may remove the tournament during the call.
  const SharedTournament tournament = _currentTournament;
  tournament->TryCalculateState();
}

// Handles a missing or invalid pack. A running tournament stays hidden. The result of a finished one is shown
// with the default pack, because later results are rejected until the player has seen this one.
void TournamentsEventController::OnBundleUnusable() {
  if (!_lastResponse) return;
  auto& result = _lastResponse->tournament_result;
  const bool isFinishedWithOwnPack = result && result->info && !result->info->vgas.empty();
  if (isFinishedWithOwnPack) {
    constexpr std::string_view UseDefaultPack;
    result->info->vgas = UseDefaultPack;
    return DownloadBundle(*result->info);
  }
  // Usually, a stored response is updated once the pack is ready. Without a pack, request the update here.
  RequestUpdateIfOutdated(*_lastResponse);
}

void TournamentsEventController::ScheduleStateChange() {
  _stateChangeTimer.reset();
  if (!_currentTournament) return;
  const std::int64_t now = _controller.Clock().ServerTimeStamp();
  const std::int64_t startTime = ClampToCalendar(_currentTournament->StartDate());
  const std::int64_t endTime = ClampToCalendar(_currentTournament->FinishDate());
  if (now >= endTime) return;
  // Add a second, because a tournament is still pending at exactly its start time.
  const bool hasStarted = startTime < now;
  const std::int64_t nextStateChange = (hasStarted ? endTime : startTime) + 1;
  _stateChangeTimer = _timers.SetupTimer(core::ServerTime::FromUnix(nextStateChange), [this] {
    UpdateStateIfBundleReady();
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
