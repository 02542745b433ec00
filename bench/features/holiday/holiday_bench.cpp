// Measures frame times on the screen of the holiday event. All files have already been downloaded.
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

std::shared_ptr<PreparationEvent> StartHolidayEvent(test::Scenario& scenario, int wonLevels,
                                                    int revealedLevels) {
  constexpr auto Type = events::EventCoreType::PreparationForHoliday;
  constexpr int EventNumber = 1465;
  scenario.setup.config = "holiday";
  scenario.setup.features = {{"awards", "events", "holiday"}};
  scenario.Start();
  scenario.ToMenu();
  scenario.WaitFor("banner_holiday");
  const auto event = core::ProjectContext::Get<events::EventsController>()
                         .PublicApi()
                         .Find(Type, servers::EventIdOf(Type, EventNumber))
                         ->Shared<PreparationEvent>();
  event->Controller().CommonData().IsTutorialPopUpShown = true;
  event->SetCurrentLevel(wonLevels);
  event->SetLastAwardedLevel(revealedLevels - 1);
  return event;
}

// Runs frames and returns the CPU time of the slowest one.
double MeasureSlowestFrameMilliseconds(test::Scenario& scenario, int frameCount) {
  double slowestSeconds = 0;
  for (int frame = 0; frame < frameCount; ++frame) {
    const double start = test::ThreadSeconds();
    scenario.Engine().Frame();
    slowestSeconds = std::max(slowestSeconds, test::ThreadSeconds() - start);
  }
  return slowestSeconds * 1000;
}

// Opens the screen and waits until it has faded in. The first argument is the number of won levels: 0 for a
// screen without decorations, 16 for nearly all of them. The second one is 1 for a tablet.
void OpenHolidayScreen(benchmark::State& state) {
  const int wonLevels = static_cast<int>(state.range(0));
  const bool isTablet = state.range(1) == 1;
  test::Scenario scenario;
  scenario.setup.options = isTablet ? "--device tablet" : "";
  const auto event = StartHolidayEvent(scenario, wonLevels, wonLevels);
  double sumOfSlowestFrames = 0;
  for (auto _ : state) {
    scenario.Engine().Post([&event] { event->OpenEventScreen("banner"); });
    sumOfSlowestFrames += MeasureSlowestFrameMilliseconds(scenario, 24);
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
  state.counters["longest_frame_ms"] = {sumOfSlowestFrames, benchmark::Counter::kAvgIterations};
}
BENCHMARK(OpenHolidayScreen)->ArgsProduct({{0, 16}, {0, 1}})->Unit(benchmark::kMillisecond)->Iterations(10);

// Measures the animation that adds new decorations and changes the light from sunset to dusk.
void RevealHolidayDecorations(benchmark::State& state) {
  test::Scenario scenario;
  const int wonLevels = 10, revealedLevels = 9;
  StartHolidayEvent(scenario, wonLevels, revealedLevels)->OpenEventScreen("banner");
  scenario.Wait(0.2);
  for (auto _ : state) state.counters["longest_frame_ms"] = MeasureSlowestFrameMilliseconds(scenario, 8 * 60);
}
BENCHMARK(RevealHolidayDecorations)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace holiday
