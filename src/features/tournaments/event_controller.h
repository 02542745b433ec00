// Manages the current tournament. Creates it from a server response once its pack has been downloaded, and
// updates it with each new response.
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
  void SubscribeBackend(bool isSubscribed);

  // --- the end of a tournament
  void GrantTrophies();           // does nothing if the player already has them
  void OnEventEndedPopUpShown();  // grants the trophies and removes the stored result
  void OnFinishPopUpClosed(TournamentEvent& tournament);
  void FinishEventAndClearFinishData();
  void FinishEvent();
  void UnloadResources();
  // True while the banner is shown, but not while it is fading out. If true, FinishEvent leaves the pack
  // open, and the banner calls UnloadResources once it has disappeared.
  bool IsBannerActive = false;

  TournamentsResourceLoader ResourcesLoader;

 private:
  void ProceedUserLogIn(const std::string& token);
  void ProceedUserLogOut();
  void CreateTournament();
  void ClearCurrentTournament();
  void RequestUpdateIfOutdated(const BackendSingleResponse& response);
  void SkipUnknownTournament();
  void TryUpdateCurrentTournament(const BackendSingleResponse& response);
  void UpdateRunningTournament(const BackendSingleResponse& response);
  void UpdateFinishedTournament(const TournamentResponse& result);
  bool PrepareBundleIfStarted();
  // Opens the pack if it isn't open yet. Returns false if it is missing or invalid. If it is missing, starts
  // to download it.
  bool PrepareBundle();
  void UpdateStateIfBundleReady();
  void DownloadBundle(const TournamentInfoResponse& info);
  void OnBundleDownloaded();
  void OnBundleUnusable();
  void ScheduleStateChange();

  TournamentsController& _controller;
  std::string _currentUserToken;
  SharedTournament _currentTournament;
  std::optional<BackendSingleResponse> _lastResponse;  // the latest response, kept until the pack is ready
  core::ServerTimers _timers;
  core::TimerHandle _stateChangeTimer;
  base::Subscription _responseSubscription;
  base::Subscription _tournamentSubscription;
  base::Scope _whileLoggedIn;
  base::Scope _scope;
};

}  // namespace tournaments
