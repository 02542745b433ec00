// Opens the daily challenge's calendar for other parts of the game, and switches from it to other tabs.
#pragma once

#include "features/awards/calendar.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/host/sudoku_dc_app_state_sender.h"
#include "game/flow/scenes/scene_helper.h"

namespace daily {

// Serves the game and the awards feature through two interfaces on top of one daily challenge
// module. It learns about closing and tab clicks from the sender's signals, so the module needs no
// reference to it.
class SudokuDcController final : public game::ISudokuDcController, public awards::ICalendar {
 public:
  struct Services {
    SudokuDcAppStateSender& Sender;
    DailyChallengeController& Module;
    menu::TabBarTabsProvider& Tabs;
    game::SceneHelper& Scenes;
    // Not const, because OnNavBarClick writes the origin into it before loading the menu scene.
    game::CrossSceneData& CrossSceneData;
  };
  // Subscribes to the scenes and the sender, so both must outlive this object.
  explicit SudokuDcController(const Services& services);

  void OpenCalendar(ShowCalendarPlacement placement, const std::string& from) override;
  void OpenCalendarFrom(const std::array<base::Vec2, 4>& corners, ShowCalendarPlacement placement,
                        const std::string& from) override;
  void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) override;
  // Becomes true in OnCalendarOpened and false on CloseDailyUI.
  bool IsCalendarActive() const { return _isCalendarActive; }

  // --- Currently unused
  DailyChallengeController& RawController() const { return _services.Module; }
  SudokuDcAppStateSender& StateSender() const { return _services.Sender; }
  base::Signal<base::DateTime>& MonthCompleted() const { return _services.Sender.MonthCompleted; }
  ShowCalendarPlacement ActualPlacement() const { return _services.Module.ActualPlacement(); }
  int GetAvailableDays() const { return _services.Module.GetAvailableDays(); }

 private:
  void OnCalendarOpened(const std::string& from);
  void OnNavBarClick(base::TabBarButtonType type);
  // Expects the menu scene to be loaded; OnNavBarClick takes care of that.
  void SwitchToTab(base::TabBarButtonType type);

  Services _services;
  base::Ref<ui::WindowsManager> _startScreenWindows;  // null outside the menu scene
  bool _isCalendarActive = false;
  // Destroyed before the fields above, which its listeners use.
  base::Scope _scope;
};

}  // namespace daily
