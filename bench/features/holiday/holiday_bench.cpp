// Measures the screen of the holiday event. The event's packs have already been downloaded.
#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/events/public_api.h"
#include "features/holiday/preparation_controller.h"
#include "servers/events/event_kinds.h"
#include "tests/support/scenario.h"
#include "tests/support/thread_clock.h"

namespace holiday {
namespace {

std::shared_ptr<PreparationEvent> StartAHoliday(test::Scenario& scenario, int levelsWon, int levelsRevealed) {
  constexpr auto Type = events::EventCoreType::PreparationForHoliday;
  scenario.setup.config = "holiday";
  scenario.setup.features = {{"awards", "events", "holiday"}};
  scenario.Start();
  scenario.ToMenu();
  scenario.WaitFor("banner_holiday");
  const auto event = core::ProjectContext::Get<events::EventsController>()
                         .PublicApi()
                         .Find(Type, servers::EventIdOf(Type, 1465))
                         ->Shared<PreparationEvent>();
  event->Controller().CommonData().IsTutorialPopUpShown = true;
  event->SetCurrentLevel(levelsWon);
  event->SetLastAwardedLevel(levelsRevealed - 1);
  return event;
}

// Returns the CPU time of the slowest frame in milliseconds.
double LongestFrame(test::Scenario& scenario, int frames) {
  double longest = 0;
  while (frames-- > 0) {
    const double start = test::ThreadSeconds();
    scenario.Engine().Frame();
    longest = std::max(longest, test::ThreadSeconds() - start);
  }
  return longest * 1000;
}

// Opens the screen and waits until it has faded in. The first argument is the number of levels that the
// player has won: 0 for a screen without decorations, 16 for nearly all of them. The second argument is 1 for
// a tablet.
void OpensTheHoliday(benchmark::State& state) {
  test::Scenario scenario;
  scenario.setup.options = state.range(1) == 1 ? "--device tablet" : "";
  const int won = static_cast<int>(state.range(0));
  const auto event = StartAHoliday(scenario, won, won);
  double longest = 0;
  for (auto _ : state) {
    scenario.Engine().Post([&event] { event->OpenEventScreen("banner"); });
    longest += LongestFrame(scenario, 24);
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
  state.counters["longest_frame_ms"] = {longest, benchmark::Counter::kAvgIterations};
}
BENCHMARK(OpensTheHoliday)->ArgsProduct({{0, 16}, {0, 1}})->Unit(benchmark::kMillisecond)->Iterations(10);

// Measures the animation that adds new decorations and changes the scene from day to evening. It includes a
// gift, trails of particles, and a decoration that replaces an old one.
void RevealsAHolidayStage(benchmark::State& state) {
  test::Scenario scenario;
  StartAHoliday(scenario, 10, 9)->OpenEventScreen("banner");
  scenario.Wait(0.2);
  for (auto _ : state) state.counters["longest_frame_ms"] = LongestFrame(scenario, 8 * 60);
}
BENCHMARK(RevealsAHolidayStage)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace holiday
