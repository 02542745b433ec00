// The interface through which the rest of the game uses the daily challenge, for example to open the calendar
// or to report levels.
#pragma once

#include "features/awards/calendar.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/host/notification_adapter.h"
#include "features/daily/host/sudoku_dc_app_state_sender.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/ad_module_screen_provider.h"

namespace daily {

class SudokuDcController final : public game::ISudokuDcController, public awards::ICalendar {
 public:
  struct Services {
    engine::Engine& Engine;
    SudokuDcAppStateSender& Sender;
    SudokuDcNotificationAdapter& Reminders;
    DailyChallengeController& Module;
    platform::VardAppController& App;
    platform::AdModuleScreenProvider& AdScreens;
    menu::TabBarTabsProvider& Tabs;
    game::SceneHelper& Scenes;
    game::CrossSceneData& CrossSceneData;
  };
  explicit SudokuDcController(const Services& services);

  void OpenCalendar(ShowCalendarPlacement placement, const std::string& from) override;
  void OpenCalendarFrom(const std::array<base::Vec2, 4>& corners, ShowCalendarPlacement placement,
                        const std::string& from) override;
  void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) override;
  bool IsCalendarActive() const { return _isCalendarActive; }

  DailyChallengeController& RawController() const { return _services.Module; }
  SudokuDcAppStateSender& StateSender() const { return _services.Sender; }
  base::Signal<base::DateTime>& MonthCompleted() const { return StateSender().MonthCompleted; }
  ShowCalendarPlacement ActualPlacement() const { return RawController().ActualPlacement(); }
  int GetAvailableDays() const { return RawController().GetAvailableDays(); }

 private:
  void ConnectSignals();
  void CloseMainMenu();
  void OnCalendarClosed();
  engine::Node* FindPlayButton() const;
  void OnCalendarOpened(const std::string& from);
  void OnNavBarClick(base::TabBarButtonType type);
  void SwitchToTab(base::TabBarButtonType type);

  Services _services;
  base::Ref<ui::WindowsManager> _startScreenWindows;  // null outside the menu scene
  bool _isCalendarActive = false;
  base::Scope _scope;
};

}  // namespace daily
