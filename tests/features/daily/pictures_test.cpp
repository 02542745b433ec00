#include "tests/features/daily/daily_scenario.h"
#include "tests/support/players.h"

namespace daily {
namespace {

class DailyOnEveryDevice : public DailyScenario, public testing::WithParamInterface<std::size_t> {};

// Fails if a text is missing in the player's language, or if a button can't be tapped on the player's device.
TEST_P(DailyOnEveryDevice, LeadsFromTheBannerToTheCup) {
  const auto saveScreenshot = [&](const std::string& screen) {
    SaveScreenshot("daily_" + std::to_string(GetParam()) + "_" + screen);
  };
  setup.player = &test::Players[GetParam()];
  SetNow({2026, 8, 31, 10, 0, 0, base::DateKind::Utc});
  StartInMenu();
  constexpr int LastDay = 31;
  constexpr float Solved = 1, PartlySolved = 0.6f;
  for (int day = 1; day < LastDay; ++day) Module().Progress.UpdateProgressForDay({2026, 8, day}, Solved);
  Module().Progress.UpdateProgressForDay({2026, 8, LastDay}, PartlySolved);
  Wait(0.1);
  saveScreenshot("banner");
  Tap("tab_daily", 1.5);
  saveScreenshot("tutorial");
  WaitForCalendar();
  Tap("day_30");
  saveScreenshot("calendar");
  PlayDay(LastDay);
  Win();
  GetTo("dc_win_screen");
  saveScreenshot("win");
  Tap("ok");
  WaitForScreen("dc_get_award");
  Wait(1.3);
  saveScreenshot("cup");
  Tap("ok");
  EXPECT_EQ(Read("month_stars"), "31/31");
}

INSTANTIATE_TEST_SUITE_P(, DailyOnEveryDevice, testing::Range(std::size_t{0}, std::size(test::Players)));

}  // namespace
}  // namespace daily
