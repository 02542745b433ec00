// The holiday's screen once its packs are there.
#include <benchmark/benchmark.h>

#include <chrono>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/events/public_api.h"
#include "features/holiday/preparation_controller.h"
#include "servers/events/event_kinds.h"
#include "tests/support/story.h"

namespace holiday {
namespace {

std::shared_ptr<PreparationEvent> StartAHoliday(test::Story& story, int levelsWon, int levelsRevealed) {
  constexpr auto Type = events::EventCoreType::PreparationForHoliday;
  story.Start({.config = "holiday", .features = {{"awards", "events", "holiday"}}});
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

// Bare, and with all but the last of its decorations.
void OpensTheHoliday(benchmark::State& state) {
  test::Story story;
  const int won = static_cast<int>(state.range(0));
  const auto event = StartAHoliday(story, won, won);
  for (auto _ : state) {
    event->OpenEventScreen("banner");
    story.Engine().Frame();
    state.PauseTiming();
    story.Wait(0.5);
    story.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheHoliday)->Arg(0)->Arg(39)->Unit(benchmark::kMillisecond)->Iterations(10);

// The stage that brings dusk: gift, trails, an item that makes way for another, and the change of light.
void AFrameOfTheReveal(benchmark::State& state) {
  test::Story story;
  const auto event = StartAHoliday(story, 20, 17);
  event->OpenEventScreen("banner");
  story.Engine().Frame();
  std::chrono::duration<double, std::milli> longest{};
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    story.Engine().Frame();
    longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - start);
  }
  state.counters["longest_ms"] = longest.count();
}
BENCHMARK(AFrameOfTheReveal)->Unit(benchmark::kMillisecond)->Iterations(8 * 60);

}  // namespace
}  // namespace holiday
