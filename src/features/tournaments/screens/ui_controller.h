// Decides which tournament window or popup to open, and remembers a popup that has to wait for the main menu.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/scope.h"
#include "features/tournaments/screens/popup_handlers.h"
#include "features/tournaments/screens/ui_settings.h"
#include "ui/loading/loading_wait.h"

namespace tournaments {

class TournamentsUiController {
 public:
  using OnOpening = std::function<void(const std::string& tournamentName)>;

  explicit TournamentsUiController(TournamentsController& controller) : _controller(controller) {}

  bool CanShowUi() const;  // false until the pack is open, and for tournaments that run without windows
  // Adds the pack's windows to the window manager and returns it. Returns null while scenes change.
  ui::WindowsManager* WindowsManager() const;
  engine::Template GetBannerTemplate() const;  // not set if the banner can't be shown

  // --- opening windows
  // Opens the calibration window, the leaderboards, the result, a loading screen or an alert, depending on
  // the state of the tournament and the connection. Returns false if there is no tournament to show.
  bool OpenCurrentTournamentInfoScreen(const OnOpening& onOpening, const std::string& placement,
                                       bool requestsUpdate, ui::WindowTransition transition = {});
  void OnBannerClicked();
  void OnWidgetClicked();
  void OpenLeaderboardWithClientTransition(ui::WindowTransition transition);
  bool IsLeaderboardsScreenOpened() const;
  void CloseTournamentsScreen();  // called by the window while it closes

  // --- popups
  void RequestShowPopUp(PopUpType type);  // replaces a pending popup
  void TryShowPendingPopUp();
  void ShowPopUp(PopUpType type);
  void ShowFinishPopUp();
  // Shows the popup with the tournament's result. If the leaderboards are open, updates them first.
  // Otherwise, the popup opens immediately if `showsImmediately` is true, or as soon as the main menu can
  // show it.
  void ProceedEventFinish(bool showsImmediately);
  void ShowTutorialPopUp();
  bool IsTutorialPopUpShown() const;
  TournamentUISettings MakePopUpSettings(SharedTournament tournament) const;

  void OnBannerShown();
  bool IsBannerShown() const;
  base::Signal<> OnBannerHasBeenShown;  // raised only once per installation

  void EnableAutorotation(bool isEnabled);

 private:
  std::string TopScreenId() const;
  bool TryShowOfflineAlert(const TournamentEvent& tournament);
  void OpenActiveTournamentInfoScreen(const TournamentUISettings& settings, const OnOpening& onOpening,
                                      ui::WindowTransition transition);
  void OpenFinishedTournamentInfoScreen(TournamentEvent& tournament, const std::string& placement);
  template <class Screen>
  void OpenScreen(const TournamentUISettings& settings, ui::WindowTransition transition,
                  bool isPopup = false);
  // Requests the tournament from the server, and then opens it.
  void OpenLoadingScreen(const std::string& placement);
  void RequestTournamentWhileLoading(const std::string& placement);
  // While the loading screen is waiting for a new response, TournamentsEventController ignores responses.
  void PauseBackendSubscriptionWhileLoading();
  // Returns false if more data is needed before the tournament can be shown.
  bool TryShowTournament(const BackendSingleResponse& response, const std::string& placement);

  TournamentsController& _controller;
  bool _isOnTournamentsScreen = false;  // set before the window opens, so that a double tap opens only one
  std::optional<PopUpType> _requestedPopUp;
  ui::LoadingWait _loadingScreen;
  base::Scope _scope;
};

}  // namespace tournaments
