// Measures the screen of the Team Race after its packs have been downloaded, without waiting for the server.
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

std::shared_ptr<TeamRaceEvent> StartARace(test::Story& story) {
  constexpr auto Type = events::EventCoreType::TeamRace;
  story.Start({.overlay = R"({"server": {"events": {"race": {"wins": 0}}}})",
               .features = {{"awards", "events", "team_race"}}});
  story.ToMenu();
  story.WaitFor("banner_team_race");
  const auto race = core::ProjectContext::Get<events::EventsController>()
                        .PublicApi()
                        .Find(Type, servers::EventIdOf(Type, 2931))
                        ->Shared<TeamRaceEvent>();
  race->CommonData().SetFlag(events::CommonFlags::TutorialShown);
  return race;
}

void OpenRaceScreen(const std::shared_ptr<TeamRaceEvent>& race) {
  race->Windows()->Open<TeamRaceEventScreenController>(TeamRaceScreenData{race, BannerPlacement});
}

void OpensTheRace(benchmark::State& state) {
  test::Story story;
  const auto race = StartARace(story);
  for (auto _ : state) {
    OpenRaceScreen(race);
    story.Engine().Frame();
    state.PauseTiming();
    story.Wait(0.5);
    story.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheRace)->Unit(benchmark::kMillisecond)->Iterations(10);

void AFrameOfFlyingRockets(benchmark::State& state) {
  test::Story story;
  OpenRaceScreen(StartARace(story));
  story.Wait(1);
  for (auto _ : state) story.Engine().Frame();
}
BENCHMARK(AFrameOfFlyingRockets)->Unit(benchmark::kMillisecond)->Iterations(120);

// Measures the slowest frame while the player's row climbs from the end of the team's list to its top.
void WorstFrameOfTheClimbingRow(benchmark::State& state) {
  test::Story story;
  const auto race = StartARace(story);
  core::ProjectContext::Get<events::EventsController>().PublicApi().AnyLevelCompleted({.Score = 50'000});
  story.Wait(1);
  test::FrameTimer timer;
  for (auto _ : state) {
    race->Progress().SeenPlayerRank = 40;
    OpenRaceScreen(race);
    for (int frame = 0; frame < 60; ++frame) timer.Frame(story.Engine());
    story.Tap("My team", 0);
    const std::string before = story.Read("race_row_me");
    double worst = 0;
    for (int frame = 0; frame < 240; ++frame) worst = std::max(worst, timer.Frame(story.Engine()));
    if (before == "1" || story.Read("race_row_me") != "1")
      return state.SkipWithError("the player's row has not moved up");
    state.SetIterationTime(worst);
    story.Back();
  }
}
BENCHMARK(WorstFrameOfTheClimbingRow)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace team_race
