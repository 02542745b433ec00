// The screen of a book whose packs are there.
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "tests/features/book/book_story.h"

namespace book {
namespace {

void StartABook(BookStory& story, int levelIndex) {
  story.StartToBanner();
  story.Book()->Controller().CommonData().IsTutorialPopUpShown = true;
  story.SkipTo(levelIndex);
}

void OpenTheBook(BookStory& story) {
  story.Book()->OpenEventScreen("bench");
  story.Engine().Frame();
}

void OpensTheBook(benchmark::State& state) {
  BookStory story;
  StartABook(story, 8);
  for (auto _ : state) {
    OpenTheBook(story);
    state.PauseTiming();
    story.Wait(0.5);
    story.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheBook)->Unit(benchmark::kMillisecond)->Iterations(10);

// The slowest frame of a turn: a new picture and a chapter's text come with it.
void BeginsToTurnAPage(benchmark::State& state) {
  BookStory story;
  StartABook(story, 39);
  OpenTheBook(story);
  auto& view = *story.ScreenNode().GetInChildren<EventsBookStoryScreenView>();
  for (auto _ : state) {
    view.FlipToLeft(false);
    story.Engine().Frame();
    state.PauseTiming();
    story.Wait(1.5);
    state.ResumeTiming();
  }
}
BENCHMARK(BeginsToTurnAPage)->Unit(benchmark::kMillisecond)->Iterations(4);

void AFrameOfATurningPage(benchmark::State& state) {
  BookStory story;
  StartABook(story, 8);
  OpenTheBook(story);
  story.ScreenNode().GetInChildren<EventsBookStoryScreenView>()->FlipToLeft(false);
  story.Engine().Frame();
  for (auto _ : state) story.Engine().Frame();
}
BENCHMARK(AFrameOfATurningPage)->Unit(benchmark::kMillisecond)->Iterations(52);

void AFrameOfAChapterThatOpens(benchmark::State& state) {
  BookStory story;
  StartABook(story, 5);
  story.CountAWin();
  OpenTheBook(story);
  for (auto _ : state) story.Engine().Frame();
}
BENCHMARK(AFrameOfAChapterThatOpens)->Unit(benchmark::kMillisecond)->Iterations(190);

}  // namespace
}  // namespace book
