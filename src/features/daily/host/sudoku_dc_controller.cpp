/*
 * Connects the daily challenge module with the tabs and scenes around it. Opening goes through the
 * module and then OnCalendarOpened, which sets the active flag and sends the screen event. Closing
 * arrives as the sender's CloseDailyUI signal, whether a level starts or the player picks another
 * tab, and resets the flag and the status bar in one place.
 */
#include "features/daily/host/sudoku_dc_controller.h"

#include <stdexcept>

#include "game/analytics/statistic_analytics.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/main_menu_window.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/windows/windows_manager.h"

namespace daily {
namespace {
// DailyChallenge has no case because OnNavBarClick filters it out. A new tab needs one:
// SwitchToTab calls this after the tab click, so the exception would come when the switch has
// already been made.
platform::ScreenAction ActionForTab(base::TabBarButtonType type) {
  using enum base::TabBarButtonType;
  if (type == Main) return platform::ScreenAction::main_tab;
  if (type == Me) return platform::ScreenAction::me;
  if (type == Statistic) return platform::ScreenAction::statistics_tab;
  throw std::out_of_range("type");
}
}  // namespace

SudokuDcController::SudokuDcController(const Services& services) : _services(services) {
  SudokuDcAppStateSender& sender = services.Sender;
  _scope.Listen(services.Scenes.MenuWindowsChanged,
                [this](ui::WindowsManager* windows) { _startScreenWindows = windows; });
  _scope.Listen(sender.CloseProjectUi, [this] {
    constexpr bool opensPreviousWindow = false;
    // The check is needed because the signal can arrive while there is no menu scene and so no
    // window to close.
    if (_startScreenWindows) _startScreenWindows->Close<menu::MainMenuWindowController>(opensPreviousWindow);
  });
  _scope.Listen(sender.CloseDailyUI, [this, &sender] {
    constexpr bool isStatusBarVisible = true;
    _isCalendarActive = false;
    // Default with a visible bar brings back the style of the current theme after the calendar.
    sender.SetStatusBarState(platform::StatusBarStyle::Default, isStatusBarVisible);
  });
  _scope.Listen(sender.NavBarClick, [this](base::TabBarButtonType type) { OnNavBarClick(type); });
}

void SudokuDcController::OpenCalendar(ShowCalendarPlacement placement, const std::string& from) {
  _services.Module.OpenCalendar(placement);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFrom(const std::array<base::Vec2, 4>& corners,
                                          ShowCalendarPlacement placement, const std::string& from) {
  constexpr bool isMirrored = false;
  // The corners are converted with the module's own window manager, since the module opens the
  // calendar from them.
  const Corners starCorners =
      DailyChallengeUiUtils::ToViewport(_services.Module.WindowsManager().engine(), corners, isMirrored);
  _services.Module.OpenCalendar(starCorners, placement);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFromAwards(base::DateTime firstDayOfMonth) {
  _services.Module.OpenCalendar(ShowCalendarPlacement::awards, firstDayOfMonth);
}

void SudokuDcController::OnCalendarOpened(const std::string& from) {
  _isCalendarActive = true;
  platform::ScreensAnalytics::SendScreen(ScreenIds::Calendar, from);
}

// After a level, the calendar is shown in the game scene. The other tabs are in the menu scene, so load that
// first.
void SudokuDcController::OnNavBarClick(base::TabBarButtonType type) {
  // The player is already on this tab, so there is nothing to switch.
  if (type == base::TabBarButtonType::DailyChallenge) return;
  if (_services.Scenes.CurrentScene == game::ProjectScenes::Menu) return SwitchToTab(type);
  // Set before the scene change, so the menu scene can already read where the player came from.
  _services.CrossSceneData.From = ScreenIds::Calendar;
  _services.Scenes.LoadScene(game::ProjectScenes::Menu,
                             _scope.WhileAlive([this, type] { SwitchToTab(type); }));
}

void SudokuDcController::SwitchToTab(base::TabBarButtonType type) {
  using enum base::TabBarButtonType;
  // Raised before the tab changes, so the constructor's listener has cleared the active flag by
  // the time the other tab opens.
  _services.Sender.CloseDailyUI.Invoke();
  _services.Tabs.OnTabClicked(DailyChallenge, type, std::string(ScreenIds::Calendar));
  platform::ScreensAnalytics::SendScreenAction(ScreenIds::Calendar, ActionForTab(type));
  // Entering the statistics tab is reported a second time, as an event of its own.
  if (type == Statistic) game::StatisticAnalytics::SendEnterStatisticsTab();
}

}  // namespace daily
