// Decides which window or popup of the tournament opens, and keeps the one popup that waits for the menu.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/scope.h"
#include "features/tournaments/screens/popup_handlers.h"
#include "features/tournaments/screens/ui_settings.h"
#include "ui/views/loading_wait.h"

namespace tournaments {

class TournamentsUiController {
 public:
  using OnOpening = std::function<void(const std::string& tournamentName)>;

  explicit TournamentsUiController(TournamentsController& controller) : _controller(controller) {}

  bool CanShowUi() const;                      // a tournament that isn't silent, with its bundle
  ui::WindowsManager* WindowsManager() const;  // with the bundle's windows
  engine::Template GetBannerTemplate() const;  // not set unless CanShowUi

  // --- the ways in
  // The calibration, the boards, the result, or the wait for one of them. False when there is nothing to
  // open.
  bool OpenCurrentTournamentInfoScreen(const OnOpening& callback, const std::string& from, bool sendRequest,
                                       ui::WindowTransition transition = {});
  void OnBannerClicked();
  void OnWidgetClicked();
  void OpenLeaderboardWithClientTransition(ui::WindowTransition transition);
  bool IsLeaderboardsScreenOpened() const;
  void CloseTournamentsScreen();  // by the screen itself

  // --- popups
  void RequestShowPopUp(PopUpType type);  // in the place of one that waits
  void TryShowPendingPopUp();
  void ShowPopUp(PopUpType type);
  void ShowFinishPopUp();
  void ProceedEventFinish(bool isForceShow);  // open boards first scroll to the player's last place
  void ShowTutorialPopUp();
  bool IsTutorialPopUpShown() const;
  TournamentUISettings PopUpSettings(SharedTournament tournament) const;

  void OnBannerShown();
  bool IsBannerShown() const;
  base::Signal<> OnBannerHasBeenShown;  // once for an installation

  void EnableAutorotation(bool isEnabled);

 private:
  std::string TopScreenId() const;
  bool RefusesOffline(const TournamentEvent& current);
  void OpenActiveTournamentInfoScreen(const TournamentUISettings& settings, const OnOpening& callback,
                                      ui::WindowTransition transition);
  void OpenFinishedTournamentInfoScreen(TournamentEvent& current, const std::string& from);
  template <class Screen>
  void OpenScreen(const TournamentUISettings& settings, ui::WindowTransition transition,
                  bool isPopup = false);
  void OpenLoadingScreen(const std::string& from);
  // False when even the reply has nothing to show.
  bool OpenWithReply(const BackendSingleResponse& reply, const std::string& from);

  TournamentsController& _controller;
  bool _isOnTournamentsScreen = false;  // from before it opens, which is what stops a double tap
  std::optional<PopUpType> _requestedPopUp;
  ui::LoadingWait _loading;
  base::Scope _scope;
};

}  // namespace tournaments
