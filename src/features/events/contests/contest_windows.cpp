/*
 * Decides which window a contest event shows, and closes its windows again. TryOpenScreen opens
 * the event screen at once, shows an alert, or waits on the loading screen until a signal from the
 * event or its packages leads to one of the two. _isScreenOpen and _isPopupOpenOutsideScreen tell
 * CloseScreenAndPopups what there is to close. The popup's own callbacks keep the second one up to
 * date.
 */
#include "features/events/contests/contest_windows.h"

#include "features/events/contests/contest_event.h"
#include "features/events/screens/events_ui.h"

namespace events {

bool ContestWindows::TryOpenScreen(const std::string& placement, std::function<bool()> openScreen) {
  if (_event.IsCanShowFullUi()) return openScreen();
  // A repeated call keeps the first wait and its openScreen, and adds no second set of listeners.
  if (_loading.IsShown()) return true;
  if (const auto alertType = FindAlert()) return ShowAlert(*alertType, placement);
  if (!_event.Framework().Ui().ShowLoadingScreen(_loading, _event.Meta())) return false;

  CommonEventPackagesController& packages = _event.Packages();
  // Copies placement, because the listeners run after this function has returned.
  const auto showAlertInstead = [this, placement](EventsAlertPopupType alert) {
    _loading.Fail([=, this] { ShowAlert(alert, placement); }, MinLoadingSeconds);
  };
  _loading.Listen(_event.CanShowFullUi, [this, openScreen] { _loading.Succeed(openScreen); });
  _loading.Listen(packages.DownloadFailReceived, [showAlertInstead](PackageCallbackReason reason) {
    showAlertInstead(ToAlertType(reason));
  });
  _loading.Listen(packages.ValidationFailReceived,
                  [showAlertInstead] { showAlertInstead(EventsAlertPopupType::SomethingWrong); });
  // If no download is running, no result would arrive to end the wait. The restart follows the
  // Listen calls so that signals raised during it are heard.
  if (packages.IsAllDownloadRequestFinished()) packages.RestartDownload();
  return true;
}

// Returns the alert to show instead of waiting for the packages, or std::nullopt if waiting may help.
std::optional<EventsAlertPopupType> ContestWindows::FindAlert() const {
  using enum EventsAlertPopupType;
  const auto& errors = _event.Packages().GetErrors();
  if (errors.HasInvalidPackage || errors.HasInconsistentPackages) return SomethingWrong;
  // If all downloads have ended, they will be restarted, so their errors no longer matter.
  if (_event.Packages().IsAllDownloadRequestFinished())
    return _event.Framework().IsOffline() ? std::optional(NoInternet) : std::nullopt;
  // Reached only while some download hasn't ended. An earlier offline error then gives NoInternet,
  // whereas after all downloads have ended the same error is ignored if the game is online.
  if (errors.IsDiskFull) return NoDiskSpace;
  if (errors.IsOffline) return NoInternet;
  if (errors.HasOtherError) return SomethingWrong;
  return std::nullopt;
}

bool ContestWindows::ShowAlert(EventsAlertPopupType alertType, const std::string& placement) const {
  return _event.Framework().Ui().ShowAlertPopup(_event.Meta(), {.Type = alertType, .Placement = placement});
}

void ContestWindows::CloseLoadingScreen() {
  _loading.Close([&ui = _event.Framework().Ui()] { ui.OpenStartScreen(); });
}

// Closes the event screen before any popups above it, because the window manager ignores requests to go back
// while a popup is fading out.
void ContestWindows::CloseScreenAndPopups() {
  const EventsUi& ui = _event.Framework().Ui();
  // Clears the flag before anything is closed, so that a call made during the closing doesn't
  // close the screen twice.
  const bool wasScreenOpen = std::exchange(_isScreenOpen, false);
  if (wasScreenOpen) {
    _event.CloseEventScreen();
    ui.CloseCommonTutorial();
  }
  if (wasScreenOpen || _isPopupOpenOutsideScreen) {
    ui.CloseCommonFinish();
    ui.CloseCommonReward();
  }
  if (wasScreenOpen) ui.OpenStartScreen();
}

bool ContestWindows::ShowFinishPopup(FinishPopupLocation location, Action onClosed) {
  // The callbacks hold this shared pointer, which keeps the event alive while they may still be
  // called.
  const auto event = _event.Shared<ContestEvent>();
  const auto onOpen = [this, event, location] {
    // A popup above the event screen needs no flag of its own, because _isScreenOpen already makes
    // CloseScreenAndPopups close it.
    _isPopupOpenOutsideScreen = location != FinishPopupLocation::EventScreen;
    event->SetFinishPopupShown();
  };
  const auto onPopupClosed = [this, event, location, onClosed = std::move(onClosed)] {
    _isPopupOpenOutsideScreen = false;
    if (location == FinishPopupLocation::StartScreen) event->RequestHideBanner();
    if (onClosed) onClosed();
  };
  return event->OpenFinishPopup(location, onOpen, onPopupClosed);
}

}  // namespace events
