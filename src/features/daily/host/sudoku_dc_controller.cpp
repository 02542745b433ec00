#include "features/daily/host/sudoku_dc_controller.h"

#include <stdexcept>

#include "features/daily/screens/calendar/calendar_window.h"
#include "game/analytics/statistic_analytics.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/main_menu_window.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/windows/windows_manager.h"

namespace daily {
namespace {
platform::ScreenAction ActionForTab(base::TabBarButtonType type) {
  using enum base::TabBarButtonType;
  if (type == Main) return platform::ScreenAction::main_tab;
  if (type == Me) return platform::ScreenAction::me;
  if (type == Statistic) return platform::ScreenAction::statistics_tab;
  throw std::out_of_range("type");
}
}  // namespace

SudokuDcController::SudokuDcController(const Services& services) : _services(services) {
  _scope.Listen(services.Scenes.MenuWindowsChanged,
                [this](ui::WindowsManager* windows) { _startScreenWindows = windows; });
  ConnectSignals();
  _scope.Listen(services.App.EngineFocusChanged, [this](bool hasFocus) {
    if (!hasFocus) _services.Reminders.OnNotificationsRequest();
  });
}

void SudokuDcController::ConnectSignals() {
  SudokuDcAppStateSender& appStateSender = _services.Sender;
  appStateSender.FindPlayButton = [this] { return FindPlayButton(); };
  _scope.Listen(appStateSender.CloseProjectUi, [this] { CloseMainMenu(); });
  _scope.Listen(appStateSender.CloseDailyUI, [this] { OnCalendarClosed(); });
  _scope.Listen(appStateSender.NavBarClick, [this](base::TabBarButtonType type) { OnNavBarClick(type); });
  const auto reportScreenToAds = [this](const ui::IWindowController& openedWindow) {
    _services.AdScreens.SetActiveScreenToModule(openedWindow.ScreenId());
  };
  _scope.Listen(_services.Module.WindowsManager().OpenWindow, reportScreenToAds);
}

void SudokuDcController::CloseMainMenu() {
  constexpr bool opensPreviousWindow = false;
  if (_startScreenWindows) _startScreenWindows->Close<menu::MainMenuWindowController>(opensPreviousWindow);
}

void SudokuDcController::OnCalendarClosed() {
  constexpr bool isStatusBarVisible = true;
  _isCalendarActive = false;
  StateSender().SetStatusBarState(platform::StatusBarStyle::Default, isStatusBarVisible);
}

engine::Node* SudokuDcController::FindPlayButton() const {
  const DailyChallengeCalendarWindow* calendar = _services.Module.CalendarWindow();
  return calendar ? &calendar->GetPlayButtonRect() : nullptr;
}

void SudokuDcController::OpenCalendar(ShowCalendarPlacement placement, const std::string& from) {
  constexpr bool resetsSelectedMonth = true;
  RawController().OpenCalendar(placement, resetsSelectedMonth);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFrom(const std::array<base::Vec2, 4>& corners,
                                          ShowCalendarPlacement placement, const std::string& from) {
  constexpr bool isMirrored = false;
  const Corners starCorners = DailyChallengeUiUtils::ToViewport(_services.Engine, corners, isMirrored);
  RawController().OpenCalendar(starCorners, placement);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFromAwards(base::DateTime firstDayOfMonth) {
  RawController().OpenCalendar(ShowCalendarPlacement::awards, firstDayOfMonth);
}

void SudokuDcController::OnCalendarOpened(const std::string& from) {
  _isCalendarActive = true;
  platform::ScreensAnalytics::SendScreen(ScreenIds::Calendar, from);
}

// After a level, the calendar is shown in the game scene. The other tabs are in the menu scene, so load that
// first.
void SudokuDcController::OnNavBarClick(base::TabBarButtonType type) {
  if (type == base::TabBarButtonType::DailyChallenge) return;
  if (_services.Scenes.CurrentScene == game::ProjectScenes::Menu) return SwitchToTab(type);
  _services.CrossSceneData.From = ScreenIds::Calendar;
  _services.Scenes.LoadScene(game::ProjectScenes::Menu,
                             _scope.WhileAlive([this, type] { SwitchToTab(type); }));
}

void SudokuDcController::SwitchToTab(base::TabBarButtonType type) {
  using enum base::TabBarButtonType;
  StateSender().CloseDailyUI.Invoke();
  _services.Tabs.OnTabClicked(DailyChallenge, type, std::string(ScreenIds::Calendar));
  platform::ScreensAnalytics::SendScreenAction(ScreenIds::Calendar, ActionForTab(type));
  if (type == Statistic) game::StatisticAnalytics::SendEnterStatisticsTab();
}

}  // namespace daily
