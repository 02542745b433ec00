/*
 * Opens and closes the core game's windows for the seasonal events: start menu, loading screen and
 * alerts. The menu lives in a windows manager that is set from outside and may be null, while the
 * loading screen and alerts use MainWindows. An event that isn't ready shows the loading screen
 * first; ReadyToShowEvent then replaces it with the event's screen. The status bar is set again
 * whenever the menu opens or closes.
 */
#include "features/seasons/host/ui_adapter.h"

#include "base/terms/window_ids.h"
#include "menu/main_menu_window.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "ui/popups/popup_utils.h"
#include "ui/popups/vard_popup.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

using base::WindowsId;

namespace {
constexpr float HelpCenterDelay = 0.2f;  // seconds until the previous alert has closed

// The pointer is copied into the coroutine, but the help center itself must still exist when the
// delay is over.
engine::Routine ShowHelpCenterAfterDelay(platform::VardZendesk* helpCenter) {
  co_await engine::RealSeconds(HelpCenterDelay);
  helpCenter->ShowHelpCenter();
}
}  // namespace

SudokuLiveOpsUiAdapter::SudokuLiveOpsUiAdapter(Services services)
    : _services(services), _tasks(services.MainWindows.engine()) {
  // If the game is asking the player whether to continue a level, close the question, because the level
  // belongs to the previous event.
  _scope.Listen(services.Controller.EventChanged, [this] {
    // The flag keeps action sheets that ask about something else open.
    if (_isAskingAboutLevel) _services.MainWindows.Close<ui::ClientActionSheetController>();
  });
}

bool SudokuLiveOpsUiAdapter::LiveOpsUiActive() const {
  return _services.LiveOpsWindows.GetTop() != nullptr;
}

bool SudokuLiveOpsUiAdapter::IsPostcardEvent() const {
  const auto event = _services.Controller.CurrentEvent();
  return event && event->EventType() == LiveOpsEventType::postcard;
}

// --- the menu

void SudokuLiveOpsUiAdapter::SetStartScreenWindowsManager(ui::WindowsManager* windows) {
  // After null is passed, OpenStartScreen and CloseStartScreen do nothing.
  _startScreenWindows = base::Ref(windows);
}

void SudokuLiveOpsUiAdapter::OpenStartScreen() {
  if (!_startScreenWindows) return;
  // Returns to the theme's status bar, because a postcard event may have forced the light one.
  _services.Device.SetStatusBar(_services.Theme.StatusBar());
  _startScreenWindows->Open<menu::MainMenuWindowController>(
      game::MainMenuWindowSettings{std::string(WindowsId::LiveOpsScreen)});
}

// Also reports the move from the menu to the event's screen, so a call without a start screen
// manager sends no analytics.
void SudokuLiveOpsUiAdapter::CloseStartScreen() {
  if (!_startScreenWindows) return;
  platform::ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, WindowsId::MainMenuWindow);
  constexpr std::string_view BannerTap = "lo_banner";
  platform::ScreensAnalytics::SendScreenAction(WindowsId::MainMenuWindow, BannerTap);
  constexpr bool opensPreviousWindow = false;
  _startScreenWindows->Close<menu::MainMenuWindowController>(opensPreviousWindow);
  // Close() doesn't work while the menu is still opening.
  const bool hasCloseFailed = _startScreenWindows->IsOpened<menu::MainMenuWindowController>();
  // CloseAll also closes the other windows of this manager, so it is kept for the case where the
  // normal close had no effect.
  if (hasCloseFailed) _startScreenWindows->CloseAll();
  const auto eventScreenStatusBar =
      IsPostcardEvent() ? platform::StatusBarStyle::Light : _services.Theme.StatusBar();
  _services.Device.SetStatusBar(eventScreenStatusBar);
}

// --- events that are not ready yet

void SudokuLiveOpsUiAdapter::OpenLoadingScreen() {
  _loading.Show(_services.MainWindows);
}

void SudokuLiveOpsUiAdapter::ReadyToShowEvent() {
  // The callback's result tells the loading screen whether the event opened. On false the start
  // menu stays open, so the player still has a screen behind the loading one.
  _loading.Succeed([this] {
    _services.MainWindows.CloseAll();
    if (!_services.Controller.OpenLiveOpsFromBanner()) return false;
    CloseStartScreen();
    return true;
  });
}

void SudokuLiveOpsUiAdapter::OpenAlertPopup(LiveOpsAlertPopupType alert) {
  ui::WindowsManager& windows = _services.MainWindows;
  // Captures the windows manager itself, not a local copy, so the alert can use this after the
  // function has returned.
  const auto closeAlert = [&windows] { windows.Back(); };
  // The button may be tapped long after this call, and the callback uses `this`, so it is tied to
  // the adapter's `_scope`.
  const auto openHelpCenter = _scope.WhileAlive([this, closeAlert] {
    closeAlert();
    _tasks.Start(ShowHelpCenterAfterDelay(&_services.HelpCenter));
  });
  windows.Open<ui::VardPopupController>(ui::PopupUtils::GetServiceAlert(alert, closeAlert, openHelpCenter),
                                        ui::AsPopup);
}

}  // namespace seasons
