// Starts the game once while the device clock is 100 days behind. Tests that the team race is available again
// when the clock is right.
#include "features/team_race/race_event.h"
#include "tests/support/live_events.h"
#include "tests/support/scenario.h"

namespace team_race {
namespace {

using WrongClock = test::ScenarioTest;

TEST_F(WrongClock, RaceReturnsAfterOneStartWithWrongClock) {
  setup.features = {{"me", "awards", "events", "team_race"}};
  setup.overlay = R"({"server": {"events": {"croco": null, "book": null, "race": {"wins": 0}}}})";
  Start();
  ToMenu();
  WaitFor("banner_team_race");
  Kill();
  const base::DateTime correctTime = Now();
  SetNow(correctTime.AddDays(-100));
  Start();
  ToMenu();
  Wait(3);
  Kill();
  SetNow(correctTime.AddDays(1));
  Start();
  ToMenu();
  WaitFor("banner_team_race");
  constexpr int FirstRace = 2931;
  EXPECT_TRUE(test::EventOfRound<TeamRaceEvent>(events::EventCoreType::TeamRace, FirstRace)->IsActive());
}

}  // namespace
}  // namespace team_race
