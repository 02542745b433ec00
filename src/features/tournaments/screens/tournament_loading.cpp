#include "features/tournaments/screens/tournament_loading.h"

#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/ui_controller.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

bool TournamentLoading::IsNeeded(const TournamentEvent& tournament) {
  if (tournament.State() == TournamentState::Finished) return !tournament.IsFinished();
  return tournament.CalibrationGamesLeft() <= 0 && !tournament.HasLeaderboards();
}

void TournamentLoading::Start(const std::string& placement) {
  ui::WindowsManager* windows = _controller.UiController().WindowsManager();
  if (!windows) return;
  const auto onCancelled = [this] { _controller.RequestClickSound(); };
  const bool isShown = _loadingScreen.Show(*windows, onCancelled, ui::AsPopup);
  if (isShown) RequestTournament(placement);
}

void TournamentLoading::RequestTournament(const std::string& placement) {
  TournamentsBackendController& backend = _controller.BackendController();
  const auto showError = [this] { _controller.UiController().ShowPopUp(PopUpType::SmthWrong); };
  const auto onFailed = [this, showError] { _loadingScreen.Fail(showError); };
  const auto onResponse = [this, placement, showError](const BackendSingleResponse& response) {
    // When a new session starts, this signal is raised with the stored response. Ignore it and keep waiting
    // for a new one.
    if (!response.IsUpdatedFromServer) return;
    const auto showTournament = [this, response, placement] {
      return TryShowTournament(response, placement);
    };
    _loadingScreen.Succeed(showTournament, showError);
  };
  _loadingScreen.Listen(backend.OnTournamentSingleUpdatedFailed, onFailed);
  _loadingScreen.Listen(backend.OnResponseUpdated, onResponse);

  // TournamentsEventController must not handle the response before the loading screen has closed.
  constexpr bool Subscribed = true, Unsubscribed = false;
  _controller.EventController().SubscribeBackend(Unsubscribed);
  const auto resume = [this] { _controller.EventController().SubscribeBackend(Subscribed); };
  _loadingScreen.Own(base::Subscription(_scope.WhileAlive(resume)));
  backend.SendRequestToServer(RequestReason::click);
}

bool TournamentLoading::TryShowTournament(const BackendSingleResponse& response,
                                          const std::string& placement) {
  constexpr bool NoError = true, ShowError = false;
  const SharedTournament tournament = _controller.CurrentTournament();
  const bool isFinished = response.tournament_result.has_value();
  if (tournament && isFinished) tournament->ForceShowFinishPopUp = true;
  _controller.EventController().OnResponseUpdated(response);
  const bool isStillCurrent = tournament && tournament == _controller.CurrentTournament();
  if (!isStillCurrent) return NoError;
  // If data is still missing, opening the window would only lead back to the loading screen.
  if (IsNeeded(*tournament)) return ShowError;
  // OnResponseUpdated() shows the result of a finished tournament.
  constexpr auto NoUpdate = TournamentsUiController::Update::NotNeeded;
  if (!isFinished) _controller.UiController().OpenCurrentTournamentInfoScreen({}, placement, NoUpdate);
  return NoError;
}

}  // namespace tournaments
