/*
 * Decides which window or popup a request for the current tournament leads to. The tournament's
 * state makes the choice: an active one opens calibration, leaderboards, the loading screen or an
 * offline alert, and a finished one leads to its result. Calibration and leaderboards open through
 * OpenScreen(), where `_isOnTournamentsScreen` admits one at a time until the window's HideLogic()
 * calls CloseTournamentsScreen(). Popups are shown at once by ShowPopUp(), or wait in
 * `_requestedPopUp` until TryShowPendingPopUp() is called.
 */
#include "features/tournaments/screens/ui_controller.h"

#include "core/device/application_utils.h"
#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/banner.h"
#include "features/tournaments/screens/calibration_screen.h"
#include "features/tournaments/screens/leaderboards_screen.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/tournaments_controller.h"
#include "features/tournaments/wire/constants.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/transitions/page_transitions.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

// Closes the windows above the leaderboards.
LeaderboardsScreen* ReturnToLeaderboards(ui::WindowsManager& windows) {
  // If the leaderboards are already on top, nothing is closed.
  if (auto* topScreen = dynamic_cast<LeaderboardsScreen*>(windows.GetTop())) return topScreen;
  // The leaderboards exist as a full window and as a modal one from the widget. The full one is
  // looked for first.
  if (windows.IsOpened<TournamentsLeaderboardsScreenController>())
    return windows.BackToSelectWindow<TournamentsLeaderboardsScreenController>();
  return windows.BackToSelectWindow<TournamentsLeaderboardsModalScreenController>();
}

TournamentsUiController::OnOpening ReportActionWhenOpened(PopupType screen, CloseAction action) {
  // Captures by value, because the callback runs after this function has returned.
  return [=](const std::string& tournamentName) {
    if (!tournamentName.empty()) TournamentsAnalytics::TournamentScreenAction(tournamentName, screen, action);
  };
}

}  // namespace

bool TournamentsUiController::CanShowUi() const {
  const TournamentsEventController& eventController = _controller.EventController();
  // Other functions here rely on this check before they dereference the tournament or the bundle
  // data.
  return eventController.HasTournament() && eventController.ResourcesLoader.CurrentBundleData();
}

ui::WindowsManager* TournamentsUiController::WindowsManager() const {
  ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  ui::Pack* pack = _controller.EventController().ResourcesLoader.CurrentPack();
  // The pack's windows must be known to the manager before they can be opened, so functions that
  // open one get the manager here. Those that only ask for its state take it from the adapter and
  // leave the pack alone.
  if (pack && windows) pack->AddWindows(*windows);
  return windows;
}

engine::Template TournamentsUiController::GetBannerTemplate() const {
  // The pack is dereferenced right below, so this check has to come first.
  if (!CanShowUi()) return {};
  const engine::Template* bannerTemplate =
      _controller.EventController().ResourcesLoader.CurrentPack()->Windows()->GetBlueprint(
          engine::TypeOf<TournamentsBannerView>(), core::ScreenUtils::IsTablet(),
          ui::VardScreenOrientation::Everything);
  return bannerTemplate ? *bannerTemplate : engine::Template();
}

std::string TournamentsUiController::TopScreenId() const {
  const ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  return windows ? windows->TopScreenId() : std::string();
}

// --- opening windows

void TournamentsUiController::OnBannerClicked() {
  // The action isn't reported here but passed on, so that it is reported only if an active
  // tournament gets past the offline check.
  OpenCurrentTournamentInfoScreen(ReportActionWhenOpened(PopupType::tr_banner, CloseAction::play),
                                  TopScreenId(), Update::Requested);
}

void TournamentsUiController::OpenLeaderboardWithClientTransition(ui::WindowTransition transition) {
  OpenCurrentTournamentInfoScreen(ReportActionWhenOpened(PopupType::tr_game, CloseAction::back),
                                  TopScreenId(), Update::Requested, std::move(transition));
}

void TournamentsUiController::OnWidgetClicked() {
  const SharedTournament tournament = _controller.CurrentTournament();
  const ui::WindowsManager* windows = WindowsManager();
  // Unlike the banner, the widget reacts only to an active tournament; a finished one is ignored
  // here.
  if (!windows || !tournament || tournament->State() != TournamentState::Active) return;
  if (TryShowOfflineAlert(*tournament)) return;
  const TournamentUISettings settings{
      .Tournament = tournament, .Placement = TopScreenId(), .SendRequest = true};
  // With 2 calibration games left, this opens the calibration window. With 0 left, the
  // leaderboards open if they have arrived; if they haven't, no window opens and no loading
  // starts.
  if (tournament->CalibrationGamesLeft() > 0)
    return OpenScreen<TournamentsCalibrationScreenController>(settings, {});
  if (tournament->HasLeaderboards())
    OpenScreen<TournamentsLeaderboardsModalScreenController>(
        settings, ui::MakePageTransition(*windows, ui::PageChange::OpenFirstPage), windows->IsTablet());
}

bool TournamentsUiController::OpenCurrentTournamentInfoScreen(const OnOpening& onOpening,
                                                              const std::string& placement, Update update,
                                                              ui::WindowTransition transition) {
  const SharedTournament tournament = _controller.CurrentTournament();
  // CanShowUi() stands first because it checks that there is a tournament, which the second
  // condition dereferences.
  if (!CanShowUi() || tournament->State() == TournamentState::Pending) return false;
  if (tournament->State() == TournamentState::Finished)
    OpenFinishedTournamentInfoScreen(*tournament, placement);
  else
    OpenActiveTournamentInfoScreen(
        {.Tournament = tournament, .Placement = placement, .SendRequest = update == Update::Requested},
        onOpening, std::move(transition));
  // True means that the request was handled, not that the tournament's window is open: an alert or
  // the loading screen may have appeared instead. `onOpening` isn't called for a finished
  // tournament.
  return true;
}

// Opening a tournament for the first time requires a connection. If the device is offline, this function
// shows an alert and returns true.
bool TournamentsUiController::TryShowOfflineAlert(const TournamentEvent& tournament) {
  // Once the tournament's window has been shown, this flag lets it open offline as well.
  if (tournament.Data.Progress().VisitedTournamentScreen || core::ApplicationUtils::IsInternetConnection())
    return false;
  ShowPopUp(PopUpType::NoInternet);
  return true;
}

void TournamentsUiController::OpenActiveTournamentInfoScreen(const TournamentUISettings& settings,
                                                             const OnOpening& onOpening,
                                                             ui::WindowTransition transition) {
  const TournamentEvent& tournament = *settings.Tournament;
  if (TryShowOfflineAlert(tournament)) return;
  // Runs after the offline check, so that an alert doesn't count as an opening, but before the
  // loading screen. When loading is done, TournamentLoading calls
  // OpenCurrentTournamentInfoScreen() again without a callback, so the action isn't reported
  // twice.
  if (onOpening) onOpening(tournament.Name());
  // Applies when no calibration games are left and the leaderboards are missing. The leaderboards
  // below can therefore count on having data.
  if (TournamentLoading::IsNeeded(tournament)) return _loading.Start(settings.Placement);
  if (tournament.CalibrationGamesLeft() > 0)
    return OpenScreen<TournamentsCalibrationScreenController>(settings, std::move(transition));
  OpenScreen<TournamentsLeaderboardsScreenController>(settings, std::move(transition));
}

void TournamentsUiController::OpenFinishedTournamentInfoScreen(TournamentEvent& tournament,
                                                               const std::string& placement) {
  // The state can be Finished before the server's result is here. Until it arrives, the result
  // must be loaded, which needs a connection.
  const bool hasResultArrived = tournament.IsFinished();
  if (hasResultArrived) {
    // Must be set first, because ShowFinishPopUp() passes this tournament on to ProceedPopUp()
    // straight away.
    tournament.ForceShowFinishPopUp = true;
    ShowFinishPopUp();
  } else if (core::ApplicationUtils::IsInternetConnection()) {
    _loading.Start(placement);
  } else {
    ShowPopUp(PopUpType::NoInternet);
  }
}

template <class Screen>
void TournamentsUiController::OpenScreen(const TournamentUISettings& settings,
                                         ui::WindowTransition transition, bool isPopup) {
  ui::WindowsManager* windows = WindowsManager();
  if (!windows || _isOnTournamentsScreen) return;
  // Set before opening, so that a second request made while the window opens is turned away.
  _isOnTournamentsScreen = true;
  if (!transition) transition = TournamentsScreen::DefaultTransition();
  // If the window can't be created from the pack, catch the error here. An uncaught error would leave
  // `_isOnTournamentsScreen` set to true, and no other tournament window could be opened.
  engine::RunSafely("Tournaments.OpenScreen",
                    [&] { windows->Open<Screen>(settings, isPopup, std::move(transition)); });
  // Takes the real outcome: after a failed opening the flag is false again, and the next request
  // gets through.
  _isOnTournamentsScreen = windows->IsOpened<Screen>();
}

void TournamentsUiController::CloseTournamentsScreen() {
  // Called whenever a tournament window is hidden. The lock is released here too, so a window that
  // locks the orientation can't leave it locked after closing.
  _isOnTournamentsScreen = false;
  EnableAutorotation(true);
}

bool TournamentsUiController::IsLeaderboardsScreenOpened() const {
  const ui::WindowsManager* windows = _controller.Data().UiAdapter.GetWindowsManager();
  return windows && windows->IsOpened(LeaderboardsScreen::Id);
}

// --- popups

TournamentUISettings TournamentsUiController::MakePopUpSettings(SharedTournament tournament) const {
  return {.Tournament = std::move(tournament),
          .Placement = TopScreenId(),
          .SortingOrder = _controller.Settings().PopUpOrder()};
}

void TournamentsUiController::ShowPopUp(PopUpType type) {
  // Without a tournament there is nothing to show a popup about, so the request is dropped rather
  // than kept.
  if (_controller.EventController().HasTournament())
    ProceedPopUp(_controller, type, _controller.CurrentTournament());
}

void TournamentsUiController::RequestShowPopUp(PopUpType type) {
  // Holds one request at a time; a newer one replaces it.
  _requestedPopUp = type;
  _controller.Data().UiAdapter.RequestShowPopUp();
}

void TournamentsUiController::TryShowPendingPopUp() {
  // If the window can't be shown yet, the request stays stored for a later call.
  if (!_requestedPopUp || !CanShowUi() || !WindowsManager()) return;
  // Empties the request before the popup is shown, so that a new request made meanwhile isn't
  // wiped out.
  const PopUpType type = *std::exchange(_requestedPopUp, std::nullopt);
  _controller.Data().UiAdapter.CancelRequestShowPopup();
  // Results are still worth showing later. Messages about a failed action, such as NoInternet, are
  // out of date by then and are discarded.
  const bool canWaitForMenu = type == PopUpType::CalibrationPassed || type == PopUpType::EventEnded;
  if (canWaitForMenu) ShowPopUp(type);
}

void TournamentsUiController::ShowFinishPopUp() {
  // Drops a waiting request first; otherwise TryShowPendingPopUp() could announce the end a second
  // time.
  _requestedPopUp.reset();
  _controller.Data().UiAdapter.CancelRequestShowPopup();
  ShowPopUp(PopUpType::EventEnded);
}

void TournamentsUiController::ProceedEventFinish(bool showsImmediately) {
  ui::WindowsManager* windows = WindowsManager();
  // Open leaderboards show the end themselves, even if other windows cover them. This branch can
  // dereference `windows`, since the check is true only if the adapter has a manager, and
  // `windows` comes from the same adapter.
  if (IsLeaderboardsScreenOpened()) {
    LeaderboardsScreen* leaderboardsScreen = ReturnToLeaderboards(*windows);
    if (leaderboardsScreen) leaderboardsScreen->ProceedTournamentFinished();
  } else if (windows && showsImmediately) {
    ShowFinishPopUp();
  } else {
    // Reached if there is no window manager yet or the caller doesn't want to interrupt the
    // player.
    RequestShowPopUp(PopUpType::EventEnded);
  }
}

bool TournamentsUiController::IsTutorialPopUpShown() const {
  return _controller.Data().DataProvider.GetValue(Constants::TutorialShownKey, false);
}

void TournamentsUiController::ShowTutorialPopUp() {
  ui::WindowsManager* windows = WindowsManager();
  if (!windows || !CanShowUi()) return;
  // Stored only once the tutorial can really be opened. If it were stored before the checks above,
  // a failed attempt would stop TournamentsScreen from opening it later.
  _controller.Data().DataProvider.SetValue(Constants::TutorialShownKey, true);
  const ui::SlidedPages& pages =
      _controller.EventController().ResourcesLoader.CurrentBundleData()->TutorialPages;
  windows->Open<TournamentsTutorialPopUpVc>(
      TournamentWithStepsSettings{MakePopUpSettings(_controller.CurrentTournament()), {pages}}, ui::AsPopup);
}

bool TournamentsUiController::IsBannerShown() const {
  return _controller.Data().DataProvider.GetValue(Constants::BannerShownKey, false);
}

void TournamentsUiController::OnBannerShown() {
  // Makes the event below fire only for the first showing; later calls return here.
  if (IsBannerShown()) return;
  // Stored before the event is raised, so that a listener that asks IsBannerShown() already gets
  // true.
  _controller.Data().DataProvider.SetValue(Constants::BannerShownKey, true);
  OnBannerHasBeenShown.Invoke();
}

void TournamentsUiController::EnableAutorotation(bool isEnabled) {
  // This may be null, and then the orientation is left alone.
  ui::DeviceOrientationsManager* orientations = _controller.Data().Autorotation;
  if (!orientations) return;
  // The lock is held under this object's address, so it must be released through the same
  // controller that took it.
  if (isEnabled)
    orientations->RemoveLockOrientation(this);
  else
    orientations->LockOrientation(this);
}

}  // namespace tournaments
