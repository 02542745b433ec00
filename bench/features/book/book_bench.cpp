// Measures frame times on the Story Book screen, excluding the graphics driver. All files have already been
// downloaded.
#include <benchmark/benchmark.h>

#include "bench/engine/frame_timer.h"
#include "tests/features/book/book_scenario.h"

namespace book {
namespace {

// Opens the Story Book's screen, and returns after the first frame in which it is visible.
void OpenBookAndWaitUntilVisible(BookScenario& scenario) {
  scenario.Book()->Controller().CommonData().IsTutorialPopUpShown = true;
  scenario.Book()->OpenEventScreen("bench");
  test::FrameTimer timer;
  do timer.Frame(scenario.Engine());
  while (!scenario.Book()->Windows()->GetTop()->IsShown());
}

// Measures how long it takes to open the Story Book. The first time also includes opening and checking its
// downloaded package.
void OpenBook(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(6);
  for (auto _ : state) {
    OpenBookAndWaitUntilVisible(scenario);
    state.PauseTiming();
    scenario.Wait(0.5);
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenBook)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(OpenBook)->Unit(benchmark::kMillisecond)->Iterations(10);

// Turns the pages of the book. Each page has a new picture and the text of a chapter.
void SlowestFrameWhileTurningBookPage(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(29);
  OpenBookAndWaitUntilVisible(scenario);
  scenario.Wait(0.5);
  auto& button = *scenario.GetBookWindow().Find("stage/previous_page")->Get<ui::VardButton>();
  test::FrameTimer timer;
  for (auto _ : state) {
    button.After(0, [&button] { button.Click(); });  // makes the click happen during a measured frame
    state.SetIterationTime(timer.FindSlowestFrame(scenario.Engine(), 80));
  }
  if (scenario.Read("page/pageNumber") != "1/5") state.SkipWithError("the pages have not turned");
}
BENCHMARK(SlowestFrameWhileTurningBookPage)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(4);

void SlowestFrameWhileOpeningChapter(benchmark::State& state) {
  BookScenario scenario;
  scenario.StartAndWaitForBanner();
  scenario.SkipToLevel(5);
  scenario.AddWin();
  OpenBookAndWaitUntilVisible(scenario);
  test::FrameTimer timer;
  for (auto _ : state) state.SetIterationTime(timer.FindSlowestFrame(scenario.Engine(), 4 * 60));
  if (!scenario.Sees("page/open/story/window/lines/heading"))
    state.SkipWithError("the chapter has not opened");
}
BENCHMARK(SlowestFrameWhileOpeningChapter)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
}  // namespace book
