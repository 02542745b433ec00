#include "features/tournaments/screens/ui_controller.h"

#include "core/device/application_utils.h"
#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/banner.h"
#include "features/tournaments/screens/calibration_screen.h"
#include "features/tournaments/screens/leaderboards_screen.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/tournaments_controller.h"
#include "features/tournaments/wire/constants.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/views/page_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

// Returns whether the server must send more data before the tournament can be shown.
bool NeedsResponse(const TournamentEvent& tournament) {
  if (tournament.State() == TournamentState::Finished) return !tournament.IsFinished();
  return tournament.CalibrationGamesLeft() <= 0 && !tournament.HasLeaderboards();
}

TournamentsUiController::OnOpening ReportAction(PopupType screen, CloseAction action) {
  return [=](const std::string& name) {
    if (!name.empty()) TournamentsAnalytics::TournamentScreenAction(name, screen, action);
  };
}

}  // namespace

bool TournamentsUiController::CanShowUi() const {
  const TournamentsEventController& events = _controller.EventController();
  return events.HasTournament() && events.ResourcesLoader.CurrentBundleData();
}

ui::WindowsManager* TournamentsUiController::WindowsManager() const {
  ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  if (ui::Pack* pack = _controller.EventController().ResourcesLoader.CurrentPack(); pack && windows)
    pack->AddWindows(*windows);
  return windows;
}

engine::Template TournamentsUiController::GetBannerTemplate() const {
  if (!CanShowUi()) return {};
  const engine::Template* found =
      _controller.EventController().ResourcesLoader.CurrentPack()->Windows()->GetBlueprint(
          engine::TypeOf<TournamentsBannerView>(), core::ScreenUtils::IsTablet(),
          ui::VardScreenOrientation::Everything);
  return found ? *found : engine::Template();
}

std::string TournamentsUiController::TopScreenId() const {
  const ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  return windows && windows->GetTop() ? windows->GetTop()->ScreenId() : std::string();
}

// --- opening windows

void TournamentsUiController::OnBannerClicked() {
  OpenCurrentTournamentInfoScreen(ReportAction(PopupType::tr_banner, CloseAction::play), TopScreenId(), true);
}

void TournamentsUiController::OpenLeaderboardWithClientTransition(ui::WindowTransition transition) {
  OpenCurrentTournamentInfoScreen(ReportAction(PopupType::tr_game, CloseAction::back), TopScreenId(), true,
                                  std::move(transition));
}

void TournamentsUiController::OnWidgetClicked() {
  const SharedTournament current = _controller.CurrentTournament();
  const ui::WindowsManager* windows = WindowsManager();
  if (!windows || !current || current->State() != TournamentState::Active || RefusesOffline(*current)) return;
  const TournamentUISettings settings{.Tournament = current, .Placement = TopScreenId(), .SendRequest = true};
  if (current->CalibrationGamesLeft() > 0)
    return OpenScreen<TournamentsCalibrationScreenController>(settings, {});
  if (current->HasLeaderboards())
    OpenScreen<TournamentsLeaderboardsModalScreenController>(
        settings, ui::MakePageTransition(*windows, ui::PageChange::OpenFirstPage), windows->IsTablet());
}

bool TournamentsUiController::OpenCurrentTournamentInfoScreen(const OnOpening& callback,
                                                              const std::string& from, bool sendRequest,
                                                              ui::WindowTransition transition) {
  const SharedTournament current = _controller.CurrentTournament();
  if (!CanShowUi() || current->State() == TournamentState::Pending) return false;
  if (current->State() == TournamentState::Finished)
    OpenFinishedTournamentInfoScreen(*current, from);
  else
    OpenActiveTournamentInfoScreen({.Tournament = current, .Placement = from, .SendRequest = sendRequest},
                                   callback, std::move(transition));
  return true;
}

// Opening a tournament for the first time requires a connection. If the device is offline, this function
// shows an alert and returns true.
bool TournamentsUiController::RefusesOffline(const TournamentEvent& current) {
  if (current.Data.Progress().VisitedTournamentScreen || core::ApplicationUtils::IsInternetConnection())
    return false;
  ShowPopUp(PopUpType::NoInternet);
  return true;
}

void TournamentsUiController::OpenActiveTournamentInfoScreen(const TournamentUISettings& settings,
                                                             const OnOpening& callback,
                                                             ui::WindowTransition transition) {
  const TournamentEvent& current = *settings.Tournament;
  if (RefusesOffline(current)) return;
  if (callback) callback(current.Name());
  if (NeedsResponse(current)) return OpenLoadingScreen(settings.Placement);
  if (current.CalibrationGamesLeft() > 0)
    return OpenScreen<TournamentsCalibrationScreenController>(settings, std::move(transition));
  OpenScreen<TournamentsLeaderboardsScreenController>(settings, std::move(transition));
}

void TournamentsUiController::OpenFinishedTournamentInfoScreen(TournamentEvent& current,
                                                               const std::string& from) {
  if (!current.IsFinished())
    return core::ApplicationUtils::IsInternetConnection() ? OpenLoadingScreen(from)
                                                          : ShowPopUp(PopUpType::NoInternet);
  current.ForceShowFinishPopUp = true;
  ShowFinishPopUp();
}

template <class Screen>
void TournamentsUiController::OpenScreen(const TournamentUISettings& settings,
                                         ui::WindowTransition transition, bool isPopup) {
  ui::WindowsManager* windows = WindowsManager();
  if (!windows || std::exchange(_isOnTournamentsScreen, true)) return;
  if (!transition) transition = TournamentsScreen::Entrance();
  // If the window can't be created from the pack, catch the error here. An uncaught error would leave
  // `_isOnTournamentsScreen` set to true, and no other tournament window could be opened.
  engine::RunSafely("Tournaments.OpenScreen",
                    [&] { windows->Open<Screen>(settings, isPopup, std::move(transition)); });
  _isOnTournamentsScreen = windows->IsOpened<Screen>();
}

void TournamentsUiController::CloseTournamentsScreen() {
  _isOnTournamentsScreen = false;
  EnableAutorotation(true);
}

bool TournamentsUiController::IsLeaderboardsScreenOpened() const {
  const ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  return windows && windows->IsOpened(LeaderboardsScreen::Id);
}

// --- loading screen

void TournamentsUiController::OpenLoadingScreen(const std::string& from) {
  ui::WindowsManager* windows = WindowsManager();
  const auto onCancelled = [this] { _controller.RequestClickSound(); };
  if (!windows || !_loading.Show(*windows, onCancelled, /*isPopup*/ true)) return;

  TournamentsBackendController& backend = _controller.BackendController();
  const auto showError = [this] { ShowPopUp(PopUpType::SmthWrong); };
  _loading.Listen(backend.OnTournamentSingleUpdatedFailed, [this, showError] { _loading.Fail(showError); });
  _loading.Listen(backend.OnResponseUpdated, [this, from, showError](const BackendSingleResponse& reply) {
    // When a new session starts, the stored response is raised again. Ignore it and keep waiting for a new
    // one.
    if (!reply.IsUpdatedFromServer) return;
    _loading.Succeed([this, reply, from] { return OpenWithResponse(reply, from); }, showError);
  });
  _controller.EventController().SubscribeBackend(false);
  _loading.Own(base::Subscription(
      _scope.WhileAlive([this] { _controller.EventController().SubscribeBackend(true); })));
  backend.SendRequestToServer(RequestReason::click);
}

bool TournamentsUiController::OpenWithResponse(const BackendSingleResponse& reply, const std::string& from) {
  const SharedTournament previous = _controller.CurrentTournament();
  if (previous && reply.tournament_result) previous->ForceShowFinishPopUp = true;
  _controller.EventController().OnResponseUpdated(reply);
  if (!previous || previous != _controller.CurrentTournament()) return true;
  // If data is still missing, opening the window would only lead back to the loading screen.
  if (NeedsResponse(*previous)) return false;
  if (!reply.tournament_result) OpenCurrentTournamentInfoScreen({}, from, /*sendRequest*/ false);
  return true;
}

// --- popups

TournamentUISettings TournamentsUiController::PopUpSettings(SharedTournament tournament) const {
  return {.Tournament = std::move(tournament),
          .Placement = TopScreenId(),
          .SortingOrder = _controller.Settings().PopUpOrder()};
}

void TournamentsUiController::ShowPopUp(PopUpType type) {
  if (_controller.EventController().HasTournament())
    ProceedPopUp(_controller, type, _controller.CurrentTournament());
}

void TournamentsUiController::RequestShowPopUp(PopUpType type) {
  _requestedPopUp = type;
  _controller.Data().UiAdapter.RequestShowPopUp();
}

void TournamentsUiController::TryShowPendingPopUp() {
  if (!_requestedPopUp || !CanShowUi() || !WindowsManager()) return;
  const PopUpType type = *std::exchange(_requestedPopUp, std::nullopt);
  _controller.Data().UiAdapter.CancelRequestShowPopup();
  if (type == PopUpType::CalibrationPassed || type == PopUpType::EventEnded) ShowPopUp(type);
}

void TournamentsUiController::ShowFinishPopUp() {
  _requestedPopUp.reset();
  _controller.Data().UiAdapter.CancelRequestShowPopup();
  ShowPopUp(PopUpType::EventEnded);
}

void TournamentsUiController::ProceedEventFinish(bool isForceShow) {
  ui::WindowsManager* windows = WindowsManager();
  if (windows && isForceShow && !IsLeaderboardsScreenOpened()) return ShowFinishPopUp();
  if (!IsLeaderboardsScreenOpened()) return RequestShowPopUp(PopUpType::EventEnded);

  auto* boards = dynamic_cast<LeaderboardsScreen*>(windows->GetTop());
  if (!boards && windows->IsOpened<TournamentsLeaderboardsScreenController>())
    boards = windows->BackToSelectWindow<TournamentsLeaderboardsScreenController>();
  else if (!boards)
    boards = windows->BackToSelectWindow<TournamentsLeaderboardsModalScreenController>();
  if (boards) boards->ProceedTournamentFinished();
}

bool TournamentsUiController::IsTutorialPopUpShown() const {
  return _controller.Data().DataProvider.GetValue(Constants::TutorialShownKey, false);
}

void TournamentsUiController::ShowTutorialPopUp() {
  ui::WindowsManager* windows = WindowsManager();
  if (!windows || !CanShowUi()) return;
  _controller.Data().DataProvider.SetValue(Constants::TutorialShownKey, true);
  const ui::SlidedPages& pages =
      _controller.EventController().ResourcesLoader.CurrentBundleData()->TutorialPages;
  windows->Open<TournamentsTutorialPopUpVc>(
      TournamentWithStepsSettings{PopUpSettings(_controller.CurrentTournament()), {pages}}, /*isPopup*/ true);
}

bool TournamentsUiController::IsBannerShown() const {
  return _controller.Data().DataProvider.GetValue(Constants::BannerShownKey, false);
}

void TournamentsUiController::OnBannerShown() {
  if (IsBannerShown()) return;
  _controller.Data().DataProvider.SetValue(Constants::BannerShownKey, true);
  OnBannerHasBeenShown.Invoke();
}

void TournamentsUiController::EnableAutorotation(bool isEnabled) {
  if (ui::DeviceOrientationsManager* orientations = _controller.Data().Autorotation)
    isEnabled ? orientations->RemoveLockOrientation(this) : orientations->LockOrientation(this);
}

}  // namespace tournaments
