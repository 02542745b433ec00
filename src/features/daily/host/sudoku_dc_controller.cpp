#include "features/daily/host/sudoku_dc_controller.h"

#include <stdexcept>

#include "features/daily/screens/calendar/calendar_window.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/main_menu_window.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/statistic_analytics.h"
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
  SudokuDcAppStateSender& appStateSender = services.Sender;
  _scope.Listen(services.Scenes.MenuWindowsChanged,
                [this](ui::WindowsManager* windows) { _startScreenWindows = windows; });
  _scope.Listen(appStateSender.CloseProjectUi, [this] {
    if (_startScreenWindows)
      _startScreenWindows->Close<menu::MainMenuWindowController>(/*withOpenPrevious*/ false);
  });
  _scope.Listen(appStateSender.CloseDailyUI, [this] {
    _isCalendarActive = false;
    StateSender().SetStatusBarState(platform::StatusBarStyle::Default, true);
  });
  _scope.Listen(appStateSender.NavBarClick, [this](base::TabBarButtonType type) { OnNavBarClick(type); });
  appStateSender.FindPlayButton = [&module = services.Module] {
    const DailyChallengeCalendarWindow* calendar = module.CalendarWindow();
    return calendar ? &calendar->GetPlayButtonRect() : nullptr;
  };
  _scope.Listen(services.App.EngineFocusChanged, [this](bool hasFocus) {
    if (!hasFocus) _services.Reminders.OnNotificationsRequest();
  });
  _scope.Listen(services.Module.WindowsManager().OpenWindow, [this](ui::IWindowController& window) {
    _services.AdScreens.SetActiveScreenToModule(window.ScreenId());
  });
}

void SudokuDcController::OpenCalendar(ShowCalendarPlacement placement, const std::string& from) {
  RawController().OpenCalendar(placement, /*resetSelectedMonth*/ true);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFrom(const std::array<base::Vec2, 4>& corners,
                                          ShowCalendarPlacement placement, const std::string& from) {
  RawController().OpenCalendar(
      DailyChallengeUiUtils::ToViewport(_services.Engine, corners, /*isArabic*/ false), placement);
  OnCalendarOpened(from);
}

void SudokuDcController::OpenCalendarFromAwards(base::DateTime firstDayOfMonth) {
  RawController().OpenCalendar(ShowCalendarPlacement::awards, firstDayOfMonth);
}

void SudokuDcController::OnCalendarOpened(const std::string& from) {
  _isCalendarActive = true;
  platform::ScreensAnalytics::SendScreen(ScreenIds::Calendar, from);
}

// After a level, the calendar is shown in the game scene. The other tabs exist only in the menu scene, so
// load that scene first.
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
  if (type == Statistic) platform::StatisticAnalytics::SendEnterStatisticsTab();
}

}  // namespace daily
