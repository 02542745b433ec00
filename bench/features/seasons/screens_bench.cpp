// Measures the screens of the seasonal events after their packs have been downloaded. The argument selects
// the kind of event: 0 for a map, 1 for postcards.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void VisitSeasonOnce(test::SeasonScreensStory& story, benchmark::State& state) {
  state.range(0) == 0 ? story.StartMap() : story.StartPostcards();
  story.Enter();
}

// Runs a frame. This benchmark doesn't draw any frames, so this function decodes the pictures that drawing
// would need.
void FrameWithPictures(test::SeasonScreensStory& story) {
  story.Engine().Frame();
  for (const auto* image : story.Controller().WindowsManager().node().GetAllInChildren<engine::Image>(false))
    if (image->IsEnabled()) benchmark::DoNotOptimize(image->GetTexture());
}

void OpensASeasonScreen(benchmark::State& state) {
  test::SeasonScreensStory story;
  VisitSeasonOnce(story, state);
  for (auto _ : state) {
    state.PauseTiming();
    story.Controller().HideAllLiveOpsUi();
    story.Wait(0.1);
    state.ResumeTiming();
    // Open the screen within the frame, as a tap does. If it was opened earlier, this would also measure work
    // that the screen leaves to its second frame.
    story.Engine().Post([&story] { story.Controller().OpenLiveOpsFromBanner(); });
    FrameWithPictures(story);
  }
}
BENCHMARK(OpensASeasonScreen)->Arg(0)->Arg(1)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the time from the player's return to the screen until the next stage can be played.
void CelebratesASeasonStage(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  test::SeasonScreensStory story;
  VisitSeasonOnce(story, state);
  story.Controller().HideAllLiveOpsUi();
  story.Wait(0.1);
  story.Engine().Post([&] { story.ReturnAfter(1, state.range(0) == 0 ? 7 : 9); });
  FrameWithPictures(story);
  std::chrono::duration<double, std::milli> slowest{};
  const auto watch = [&](int frames) {
    while (frames-- > 0) {
      const auto start = Clock::now();
      FrameWithPictures(story);
      slowest = std::max<decltype(slowest)>(slowest, Clock::now() - start);
    }
  };
  for (auto _ : state) {
    watch(220);
    story.Tap("page_next", 0);
    watch(200);
  }
  state.counters["slowest_frame_ms"] = slowest.count();
}
BENCHMARK(CelebratesASeasonStage)->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
