// Owns the current tournament: makes it from a reply once its bundle has come, keeps it in step with later
// replies and the server's clock, and sees it to its end, after which the next one is taken from the stored
// reply.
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
  // Listens to the backend from here on, so it must be made before that starts.
  explicit TournamentsEventController(TournamentsController& controller);

  const SharedTournament& CurrentTournament() const { return _current; }
  bool HasTournament() const { return _current && !_current->Silent(); }
  bool HasActiveAndVisibleTournament() const {
    return HasTournament() && _current->State() == TournamentState::Active;
  }

  void OnResponseUpdated(const BackendSingleResponse& reply);
  void SubscribeBackend(bool isSubscribe);  // off for one who hands the next reply over themselves

  // --- the end
  void OnEventEndedPopUpShown();  // grants the trophies
  void OnFinishPopUpClosed(TournamentEvent& tournament);
  void FinishEventAndClearFinishData();
  void FinishEvent();
  void UnloadResources();
  // Then the banner has the bundle's pictures on the screen, and calls UnloadResources when it has gone.
  bool IsBannerActive = false;

  TournamentsResourceLoader ResourcesLoader;

 private:
  void ProceedUserLogIn(const std::string& token);
  void ProceedUserLogOut();
  void CreateTournament();
  void ClearCurrentTournament();
  void TryUpdateCurrentTournament(const BackendSingleResponse& reply);
  void ApplyRunning(const BackendSingleResponse& reply);
  void ApplyFinished(const TournamentResponse& result);
  bool TryPrepareBundle(bool checkStartTime);
  void FetchBundle(const TournamentInfoResponse& info);
  void OnBundleFetched();
  void OnBundleMissing();
  void ScheduleStateChange();

  TournamentsController& _controller;
  std::string _currentUser;
  SharedTournament _current;
  std::optional<BackendSingleResponse> _lastResponse;  // the newest that waits for a bundle
  core::ServerTimers _timers;
  core::TimerHandle _stateChange;
  base::Subscription _replies;
  base::Subscription _updates;
  base::Scope _whileLoggedIn;
  base::Scope _scope;
};

}  // namespace tournaments
