// A fixture that plays the game with the daily challenge and its awards, with steps that several tests need.
#pragma once

#include <gtest/gtest.h>

#include "core/services/project_context.h"
#include "features/daily/host/sudoku_dc_controller.h"
#include "features/daily/rules/time_manager.h"
#include "tests/support/scenario.h"

namespace daily {

class DailyScenario : public test::ScenarioTest {
 protected:
  DailyScenario() { setup.features = {{"statistics", "awards", "me", "daily", "trends"}}; }

  static DailyChallengeContext& Module() { return DailyChallengeContext::Get(); }
  static SudokuDcController& Host() { return core::ProjectContext::Get<SudokuDcController>(); }
  static DailyChallengeController& Challenge() { return Host().RawController(); }
  static float GetProgress(int month, int day, int year = 2026) {
    return Module().Progress.GetProgressForDay({year, month, day});
  }

  void StartInMenu() {
    Start();
    ToMenu();
  }
  // Leaves the tutorial if it opens, and waits until the calendar accepts taps.
  void WaitForCalendar() {
    for (int pass = 0; pass < 2; ++pass) {
      GetTo("dc_calendar");
      WaitUntil("the calendar or its tutorial", [&] { return CanTap("play") || Screen() != "dc_calendar"; });
      Wait(0.1);
    }
    GetTo("dc_calendar");
  }
  void OpenCalendar() {
    Tap("tab_daily");
    WaitForCalendar();
  }
  void PlayToday() {
    Tap("banner_daily");
    GetTo("st_game");
  }
  void PlayDay(int day) {
    Tap("day_" + std::to_string(day));
    Tap("play");
    GetTo("st_game");
  }
  void WinAndCollect() {
    Win();
    GetTo("dc_win_screen");
    Tap("ok");
    WaitForScreen("dc_calendar");
  }
  bool HasStar(int day) const { return Sees("day_" + std::to_string(day) + "/mark/solved"); }
};

}  // namespace daily
