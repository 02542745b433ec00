#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/engine.h"
#include "features/tournaments/screens/ui_controller.h"
#include "tests/features/tournaments/competitor.h"

namespace tournaments {

namespace {

void JoinWithFewPoints(test::Scenario& scenario) {
  test::StartWithTournament(scenario, {.features = {{"me", "awards", "avatars", "tournaments"}}});
  test::JoinTournament(scenario, 100);
}

void OpensTheBoardsOfATournament(benchmark::State& state) {
  test::Scenario scenario;
  JoinWithFewPoints(scenario);
  for (auto _ : state) {
    test::GetTournamentsModule().UiController().OnBannerClicked();
    scenario.Engine().Frame();
    state.PauseTiming();
    scenario.Wait(1);
    if (!scenario.Sees("row_player")) return state.SkipWithError("the leaderboard has not opened");
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheBoardsOfATournament)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the animation in which the player's row climbs from the bottom of the leaderboard to the top. The
// other rows contain names in many scripts. Each iteration is one frame.
void ClimbsAWholeTournamentBoard(benchmark::State& state) {
  test::Scenario scenario;
  JoinWithFewPoints(scenario);
  test::AddTournamentScore(scenario, 900'000);
  test::GetTournamentsModule().UiController().OnWidgetClicked();
  scenario.Engine().Frame();
  std::chrono::duration<double, std::milli> worst{};
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    scenario.Engine().Frame();
    worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
  }
  if (scenario.Read("row_player/place") != "1") state.SkipWithError("the player's row has not moved up");
  state.counters["worst_ms"] = worst.count();
}
BENCHMARK(ClimbsAWholeTournamentBoard)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace tournaments
