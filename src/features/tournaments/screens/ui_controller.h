// Decides which tournament window or popup to open, and remembers a popup that has to wait for the main menu.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/signal.h"
#include "features/tournaments/screens/popup_handlers.h"
#include "features/tournaments/screens/tournament_loading.h"
#include "features/tournaments/screens/ui_settings.h"

namespace tournaments {

class TournamentsUiController {
 public:
  using OnOpening = std::function<void(const std::string& tournamentName)>;
  enum class Update { NotNeeded, Requested };  // whether the window requests new data from the server

  explicit TournamentsUiController(TournamentsController& controller)
      : _controller(controller), _loading(controller) {}

  bool CanShowUi() const;  // false until the pack is open, and for tournaments that run without windows
  // Adds the pack's windows to the window manager and returns it. Returns null while scenes change.
  ui::WindowsManager* WindowsManager() const;
  engine::Template GetBannerTemplate() const;  // not set if the banner can't be shown

  // --- opening windows
  // Opens the calibration window, the leaderboards, the result, a loading screen or an alert, depending on
  // the state of the tournament and the connection. Returns false if there is no tournament to show.
  bool OpenCurrentTournamentInfoScreen(const OnOpening& onOpening, const std::string& placement,
                                       Update update, ui::WindowTransition transition = {});
  void OnBannerClicked();
  void OnWidgetClicked();
  bool IsLeaderboardsScreenOpened() const;
  void CloseTournamentsScreen();  // called by the window while it closes

  // --- popups
  void RequestShowPopUp(PopUpType type);  // replaces a pending popup
  void TryShowPendingPopUp();
  void ShowPopUp(PopUpType type);
  void ShowFinishPopUp();
  // Shows the popup with the tournament's result. If the leaderboards are open, they first scroll to the
  // player's final place. If they aren't, the popup opens immediately (`showsImmediately`) or when the main
  // menu can show it.
  void ProceedEventFinish(bool showsImmediately);
  void ShowTutorialPopUp();
  bool IsTutorialPopUpShown() const;
  TournamentUISettings MakePopUpSettings(SharedTournament tournament) const;

  void OnBannerShown();
  void EnableAutorotation(bool isEnabled);

  // --- Currently unused outside this class
  void OpenLeaderboardWithClientTransition(ui::WindowTransition transition);
  bool IsBannerShown() const;           // whether any tournament's banner has ever been shown
  base::Signal<> OnBannerHasBeenShown;  // raised only once per installation

 private:
  std::string TopScreenId() const;
  bool TryShowOfflineAlert(const TournamentEvent& tournament);
  void OpenActiveTournamentInfoScreen(const TournamentUISettings& settings, const OnOpening& onOpening,
                                      ui::WindowTransition transition);
  void OpenFinishedTournamentInfoScreen(TournamentEvent& tournament, const std::string& placement);
  template <class Screen>
  void OpenScreen(const TournamentUISettings& settings, ui::WindowTransition transition,
                  bool isPopup = false);

  TournamentsController& _controller;
  bool _isOnTournamentsScreen = false;  // set before the window opens, so that a double tap opens only one
  std::optional<PopUpType> _requestedPopUp;
  TournamentLoading _loading;
};

}  // namespace tournaments
