// Measures the screen of the Story Book event, without the graphics driver. The event's packs have already
// been downloaded.
#include <benchmark/benchmark.h>

#include "bench/engine/frame_timer.h"
#include "tests/features/book/book_scenario.h"

namespace book {
namespace {

double SlowestOfTheNextFrames(BookScenario& scenario, int frames) {
  test::FrameTimer timer;
  double slowest = 0;
  while (frames-- > 0) slowest = std::max(slowest, timer.Frame(scenario.Engine()));
  return slowest;
}

// Opens the Story Book's screen, and returns after the first frame in which it is visible. The screen doesn't
// appear until the menu has disappeared.
void OpenTheBook(BookScenario& scenario) {
  scenario.Book()->Controller().CommonData().IsTutorialPopUpShown = true;
  scenario.Book()->OpenEventScreen("bench");
  test::FrameTimer timer;
  do timer.Frame(scenario.Engine());
  while (!scenario.Book()->Windows()->GetTop()->IsShown());
}

// Measures how long it takes to open the Story Book. The benchmark with a single iteration measures the first
// time after a start of the game, when the game also has to open and check the pack.
void OpensTheBook(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(6);
  for (auto _ : state) {
    OpenTheBook(scenario);
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheBook)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(OpensTheBook)->Unit(benchmark::kMillisecond)->Iterations(10);

// Turns the pages of the book. Each page has a new picture and the text of a chapter.
void SlowestFrameOfTurningABookPage(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(29);
  OpenTheBook(scenario);
  scenario.Wait(0.5);
  auto& button = *scenario.GetBookWindow().Find("stage/previous_page")->Get<ui::VardButton>();
  for (auto _ : state) {
    button.After(0, [&button] { button.Click(); });  // makes the click happen during a measured frame
    state.SetIterationTime(SlowestOfTheNextFrames(scenario, 80));
  }
  if (scenario.Read("page/pageNumber") != "1/5") state.SkipWithError("the pages have not turned");
}
BENCHMARK(SlowestFrameOfTurningABookPage)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(4);

void SlowestFrameOfAChapterThatOpens(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(5);
  scenario.AddWin();
  OpenTheBook(scenario);
  for (auto _ : state) state.SetIterationTime(SlowestOfTheNextFrames(scenario, 4 * 60));
  if (!scenario.Sees("page/open/story/window/lines/heading"))
    state.SkipWithError("the chapter has not opened");
}
BENCHMARK(SlowestFrameOfAChapterThatOpens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
}  // namespace book
