#include <benchmark/benchmark.h>

#include "bench/engine/slowest_frame_timer.h"
#include "engine/engine.h"
#include "features/tournaments/screens/ui_controller.h"
#include "tests/features/tournaments/competitor.h"

namespace tournaments {

namespace {

void JoinTournamentWithFewPoints(test::Scenario& scenario) {
  test::StartWithTournament(scenario, {.features = {{"me", "awards", "avatars", "tournaments"}}});
  const int score = 100;
  test::JoinTournament(scenario, score);
}

void OpenTournamentLeaderboard(benchmark::State& state) {
  test::Scenario scenario;
  JoinTournamentWithFewPoints(scenario);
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
BENCHMARK(OpenTournamentLeaderboard)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the animation in which the player's row climbs to the top of the leaderboard. The names of the
// other players use many scripts. Each iteration is one frame.
void ClimbTournamentLeaderboard(benchmark::State& state) {
  test::Scenario scenario;
  JoinTournamentWithFewPoints(scenario);
  const int scoreOfFirstPlace = 900'000;
  test::AddTournamentScore(scenario, scoreOfFirstPlace);
  test::GetTournamentsModule().UiController().OnWidgetClicked();
  scenario.Engine().Frame();
  test::SlowestFrameTimer timer;
  for (auto _ : state) timer.RunFrame(scenario.Engine());
  if (scenario.Read("row_player/place") != "1") state.SkipWithError("the player's row has not moved up");
  state.counters["worst_ms"] = timer.Milliseconds();
}
BENCHMARK(ClimbTournamentLeaderboard)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace tournaments
