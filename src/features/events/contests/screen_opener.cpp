/*
 * Decides what a request to open a contest's screen leads to: the screen itself, a wait on the
 * loading screen, or an alert. TryOpen picks the outcome from the packages' state and stores the
 * placement and the callback, which a wait needs later. A wait ends when the full UI becomes
 * available, a download or validation fails, its loading screen ends it, or the event terminates.
 */
#include "features/events/contests/screen_opener.h"

#include "content/network/network.h"
#include "features/events/contests/contest_event.h"
#include "features/events/screens/events_ui.h"
#include "features/events/screens/loading_time.h"

namespace events {

bool CommonEventScreenOpener::TryOpen(const std::string& placement, std::function<bool()> openScreen) {
  using enum EventsAlertPopupType;
  if (_event.IsCanShowFullUi()) return openScreen();
  _placement = placement;
  _openScreen = std::move(openScreen);
  // The order of these checks picks the alert. Invalid content comes first, even if requests still
  // run. While they run, a full disk outranks being offline: with both Space and Offline set, the
  // player sees NoDiskSpace.
  const auto& errors = _event.Packages().GetErrors();
  if (errors.Invalid || errors.CrossInvalid) return Alert(SomethingWrong);
  if (_event.Packages().IsAllDownloadRequestFinished())
    return _event.Framework().Game().Network.HasInternet() ? Wait(true) : Alert(NoInternet);
  if (errors.Space) return Alert(NoDiskSpace);
  if (errors.Offline) return Alert(NoInternet);
  return errors.Other ? Alert(SomethingWrong) : Wait(false);
}

bool CommonEventScreenOpener::Alert(EventsAlertPopupType alert) const {
  return _event.Framework().Ui().ShowAlertPopup(_event.Meta(), {.Type = alert, .Placement = _placement});
}

bool CommonEventScreenOpener::Wait(bool restartsDownloads) {
  // Drops the listeners of an earlier wait, so that a second request during a wait doesn't handle
  // each signal twice.
  EndWait();
  EventsUi& ui = _event.Framework().Ui();
  if (!ui.ShowLoadingScreen(_waiting.Guard([this] { EndWait(); }), _event.Meta())) return false;
  _isWaiting = true;
  CommonEventPackagesController& packages = _event.Packages();
  // The start time is taken once, here, so the least loading time counts from the start of the
  // wait and not from the failure.
  const auto fail = [this, start = core::UtcNow()](EventsAlertPopupType alert) {
    AfterLeastLoadingTime(start, _waiting.Guard([this, alert] { FailWait(alert); }));
  };
  _waiting.Listen(packages.DownloadFailReceived, [fail](PackageCallbackReason why) { fail(AlertFor(why)); });
  _waiting.Listen(packages.ValidationFailReceived, [fail] { fail(EventsAlertPopupType::SomethingWrong); });
  _waiting.Listen(_event.CanShowFullUi, [this, &ui] {
    EndWait();
    _openScreen();
    ui.CloseLoadingScreen();  // or it would be what the player comes back to
  });
  // Comes after the listeners are in place, so that a failure raised during the restart is still
  // heard.
  if (restartsDownloads) packages.RestartDownload();
  return true;
}

void CommonEventScreenOpener::EndWait() {
  _isWaiting = false;
  _waiting.Clear();
}

void CommonEventScreenOpener::FailWait(EventsAlertPopupType alert) {
  EndWait();
  _event.Framework().Ui().LeaveLoadingScreen();
  Alert(alert);
}

void CommonEventScreenOpener::OnTerminated() {
  // Outside a wait, termination must leave the loading screen alone.
  if (!_isWaiting) return;
  EndWait();
  _event.Framework().Ui().LeaveLoadingScreen();
}

}  // namespace events
