#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/engine.h"
#include "features/tournaments/screens/ui_controller.h"
#include "tests/features/tournaments/competitor.h"

namespace tournaments {

namespace {

void JoinWithFewPoints(test::Story& story) {
  test::StartWithTournament(story, {.features = {{"me", "awards", "avatars", "tournaments"}}});
  test::JoinTournament(story, 100);
}

void OpensTheBoardsOfATournament(benchmark::State& state) {
  test::Story story;
  JoinWithFewPoints(story);
  for (auto _ : state) {
    test::TournamentsModule().UiController().OnBannerClicked();
    story.Engine().Frame();
    state.PauseTiming();
    story.Wait(1);
    if (!story.Sees("row_player")) return state.SkipWithError("the leaderboard has not opened");
    story.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheBoardsOfATournament)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures how the player's row climbs from the end of the leaderboard to its top, past names in all scripts.
// Each iteration is one frame.
void ClimbsAWholeTournamentBoard(benchmark::State& state) {
  test::Story story;
  JoinWithFewPoints(story);
  test::ScoreInTournament(story, 900'000);
  test::TournamentsModule().UiController().OnWidgetClicked();
  story.Engine().Frame();
  std::chrono::duration<double, std::milli> worst{};
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    story.Engine().Frame();
    worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
  }
  if (story.Read("row_player/place") != "1") state.SkipWithError("the player's row has not moved up");
  state.counters["worst_ms"] = worst.count();
}
BENCHMARK(ClimbsAWholeTournamentBoard)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace tournaments
