// The holiday's screen once its packs are there.
#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/events/public_api.h"
#include "features/holiday/preparation_controller.h"
#include "servers/events/event_kinds.h"
#include "tests/support/story.h"
#include "tests/support/thread_clock.h"

namespace holiday {
namespace {

std::shared_ptr<PreparationEvent> StartAHoliday(test::Story& story, int levelsWon, int levelsRevealed) {
  constexpr auto Type = events::EventCoreType::PreparationForHoliday;
  story.setup.config = "holiday";
  story.setup.features = {{"awards", "events", "holiday"}};
  story.Start();
  story.ToMenu();
  story.WaitFor("banner_holiday");
  const auto event = core::ProjectContext::Get<events::EventsController>()
                         .PublicApi()
                         .Find(Type, servers::EventIdOf(Type, 1465))
                         ->Shared<PreparationEvent>();
  event->Controller().CommonData().IsTutorialPopUpShown = true;
  event->SetCurrentLevel(levelsWon);
  event->SetLastAwardedLevel(levelsRevealed - 1);
  return event;
}

// In milliseconds of the processor.
double LongestFrame(test::Story& story, int frames) {
  double longest = 0;
  while (frames-- > 0) {
    const double start = test::ThreadSeconds();
    story.Engine().Frame();
    longest = std::max(longest, test::ThreadSeconds() - start);
  }
  return longest * 1000;
}

// The main thread until the screen has faded in: bare and with nearly all of its decorations, on a phone and
// on a tablet.
void OpensTheHoliday(benchmark::State& state) {
  test::Story story;
  story.setup.options = state.range(1) == 1 ? "--device tablet" : "";
  const int won = static_cast<int>(state.range(0));
  const auto event = StartAHoliday(story, won, won);
  double longest = 0;
  for (auto _ : state) {
    story.Engine().Post([&event] { event->OpenEventScreen("banner"); });
    longest += LongestFrame(story, 24);
    state.PauseTiming();
    story.Wait(0.5);
    story.Back();
    state.ResumeTiming();
  }
  state.counters["longest_frame_ms"] = {longest, benchmark::Counter::kAvgIterations};
}
BENCHMARK(OpensTheHoliday)->ArgsProduct({{0, 16}, {0, 1}})->Unit(benchmark::kMillisecond)->Iterations(10);

// The stage that brings dusk: gift, trails, an item that makes way for another, and the change of light.
void RevealsAHolidayStage(benchmark::State& state) {
  test::Story story;
  StartAHoliday(story, 10, 9)->OpenEventScreen("banner");
  story.Wait(0.2);
  for (auto _ : state) state.counters["longest_frame_ms"] = LongestFrame(story, 8 * 60);
}
BENCHMARK(RevealsAHolidayStage)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace holiday
