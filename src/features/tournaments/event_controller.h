// Manages the current tournament, from the first server response that contains it until its result has been
// shown:
//
//   1. Its pack is downloaded. CurrentTournament() is null until then.
//   2. Further server responses update it.
//   3. A response contains its result, and a popup shows the result.
//   4. FinishEvent() removes it, UnloadResources() closes its pack, and the next tournament can begin.
#pragma once

#include <functional>
#include <optional>

#include "core/schedule/wall_timers.h"
#include "features/tournaments/backend/resource_loader.h"
#include "features/tournaments/rules/tournament_event.h"

namespace tournaments {

class TournamentsController;

class TournamentsEventController {
 public:
  // Create this object before calling TournamentsBackendController::Initialize. Otherwise, it may miss the
  // first OnUserLogIn.
  explicit TournamentsEventController(TournamentsController& controller);

  const SharedTournament& CurrentTournament() const { return _currentTournament; }
  bool HasTournament() const { return _currentTournament && !_currentTournament->Silent(); }
  bool HasActiveAndVisibleTournament() const {
    return HasTournament() && _currentTournament->State() == TournamentState::Active;
  }

  void OnResponseUpdated(const BackendSingleResponse& response);
  // Turns the automatic handling of server responses on or off. While it is off, the caller must pass
  // responses to OnResponseUpdated.
  void SubscribeBackend(bool isSubscribed) { _handlesResponses = isSubscribed; }

  // --- the popup with the result
  void OnEventEndedPopUpShown();  // grants the trophies and deletes the stored result
  void OnFinishPopUpClosed(TournamentEvent& tournament);
  void GrantTrophies();  // does nothing if the player already has them

  // --- the end of a tournament
  void FinishEventAndClearFinishData();  // for a result that isn't shown: deletes it and calls FinishEvent
  void FinishEvent();      // removes the tournament, and calls UnloadResources unless IsBannerActive is true
  void UnloadResources();  // closes the pack, and begins the next tournament if the server has sent one
  // True while the banner is shown, but not while it is fading out. The banner needs the pack's pictures, so
  // it calls UnloadResources itself once it has disappeared.
  bool IsBannerActive = false;

  TournamentsResourceLoader ResourcesLoader;

 private:
  void ProceedUserLogIn(const std::string& token);
  void ProceedUserLogOut();
  void CreateTournament(const BackendSingleResponse& response);
  void ClearCurrentTournament();
  void RequestUpdateIfOutdated(const BackendSingleResponse& response);
  void SkipUnknownTournament();
  void TryUpdateCurrentTournament(const BackendSingleResponse& response);
  void UpdateRunningTournament(const BackendSingleResponse& response);
  void UpdateFinishedTournament(const TournamentResponse& result);
  void DownloadPack(const TournamentInfoResponse& info);
  void OnPackDownloaded();
  void OnPackUnusable();
  // Opens the pack if it isn't open yet. Returns false if it is missing or invalid. If it is missing, starts
  // to download it.
  bool PreparePack();
  bool PreparePackIfStarted();
  void UpdateStateIfPackReady();
  void ScheduleStateChange();

  TournamentsController& _controller;
  SharedTournament _currentTournament;
  std::optional<BackendSingleResponse> _lastResponse;  // the latest response, kept until the pack is ready
  bool _handlesResponses = true;
  core::ServerTimers _timers;
  core::TimerHandle _stateChangeTimer;
  base::Subscription _tournamentSubscription;
  base::Scope _whileLoggedIn;
  base::Scope _scope;
};

}  // namespace tournaments
