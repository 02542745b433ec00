// Measures frame times on the screen of the Team Race event. The CPU times don't include waiting for the
// server. All files have already been downloaded.
#include <benchmark/benchmark.h>

#include "bench/engine/frame_timer.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/events/public_api.h"
#include "features/team_race/race_event.h"
#include "features/team_race/screens/race_screen.h"
#include "servers/events/event_kinds.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace team_race {
namespace {

std::shared_ptr<TeamRaceEvent> StartRace(test::Scenario& scenario) {
  constexpr auto Type = events::EventCoreType::TeamRace;
  constexpr int EventNumber = 2931;
  scenario.Start({.overlay = R"({"server": {"events": {"race": {"wins": 0}}}})",
                  .features = {{"awards", "events", "team_race"}}});
  scenario.ToMenu();
  scenario.WaitFor("banner_team_race");
  const auto race = core::ProjectContext::Get<events::EventsController>()
                        .PublicApi()
                        .Find(Type, servers::EventIdOf(Type, EventNumber))
                        ->Shared<TeamRaceEvent>();
  race->CommonData().SetFlag(events::CommonFlags::TutorialShown);
  return race;
}

void OpenRaceScreen(const std::shared_ptr<TeamRaceEvent>& race) {
  race->Windows()->Open<TeamRaceEventScreenController>(TeamRaceScreenData{race, BannerPlacement});
}

void OpenRace(benchmark::State& state) {
  test::Scenario scenario;
  const auto race = StartRace(scenario);
  for (auto _ : state) {
    OpenRaceScreen(race);
    scenario.Engine().Frame();
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenRace)->Unit(benchmark::kMillisecond)->Iterations(10);

void RunFrameOfFlyingRockets(benchmark::State& state) {
  test::Scenario scenario;
  OpenRaceScreen(StartRace(scenario));
  scenario.Wait(1);
  for (auto _ : state) scenario.Engine().Frame();
}
BENCHMARK(RunFrameOfFlyingRockets)->Unit(benchmark::kMillisecond)->Iterations(120);

// Measures the slowest frame while the player's row climbs from the bottom of the team's list to the top.
void SlowestFrameWhileRowClimbs(benchmark::State& state) {
  test::Scenario scenario;
  const auto race = StartRace(scenario);
  core::ProjectContext::Get<events::EventsController>().PublicApi().AnyLevelCompleted({.Score = 50'000});
  scenario.Wait(1);
  test::FrameTimer timer;
  for (auto _ : state) {
    const int lastPlace = 40;
    race->Progress().SeenPlayerRank = lastPlace;
    OpenRaceScreen(race);
    for (int frame = 0; frame < 60; ++frame) timer.Frame(scenario.Engine());
    scenario.Tap("My team", 0);
    const std::string placeBefore = scenario.Read("race_row_me");
    const double slowestFrame = timer.FindSlowestFrame(scenario.Engine(), 240);
    const std::string placeAfter = scenario.Read("race_row_me");
    if (placeBefore == "1" || placeAfter != "1")
      return state.SkipWithError("the player's row has not moved up");
    state.SetIterationTime(slowestFrame);
    scenario.Back();
  }
}
BENCHMARK(SlowestFrameWhileRowClimbs)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace team_race
