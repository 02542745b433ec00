#include <benchmark/benchmark.h>

#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/hooks/window_records.h"
#include "game/window/window_features.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_by_record.h"

namespace stars {
namespace {

// Measures how long it takes to open the popup with the goals of a level. This includes finding the level's
// time limit and win rate, and the first frame.
void OpenGoalPopup(benchmark::State& state) {
  using core::ProjectContext;
  constexpr auto Easy = base::LevelDifficulty::Easy;
  constexpr int LevelId = 7;
  test::Scenario scenario;
  scenario.Start();
  scenario.NewGame();
  for (auto _ : state) {
    game::DiffProgressPopupConfig goals;
    goals.TimeLimit = ProjectContext::Get<game::IDifficultyProgressController>().GetTimeLimit(LevelId, Easy);
    goals.WinRate = ProjectContext::Get<game::IWinRateController>().GetWinRate(
        base::GameMode::Classic, base::GameType::Default, Easy, LevelId);
    const bool isPopup = true;
    ui::OpenFor(ProjectContext::Get<ui::WindowsManager>(), goals, isPopup);
    scenario.Engine().Frame();
    state.PauseTiming();
    scenario.Tap("ok");
    state.ResumeTiming();
  }
}
BENCHMARK(OpenGoalPopup)->Unit(benchmark::kMillisecond)->Iterations(10);

// Wins a level and stops as soon as the next screen opens. This isn't the player's first win, because that
// one earns no stars, and the reward screen for an avatar would interrupt the animations.
void WinSecondLevel(test::Scenario& scenario) {
  scenario.Start();
  scenario.PlayAndWin();
  scenario.NewGame("hard");
  scenario.Win();
}

// Measures the first five seconds after a win, in which the stars drop and the rank card fills up. Each
// iteration draws one frame.
void DrawFrameOfStarsAndRank(benchmark::State& state) {
  test::Scenario scenario;
  WinSecondLevel(scenario);
  scenario.Engine().GetRenderer().DrawOnlyForScreenshots(false);
  for (auto _ : state) scenario.Wait(1.0 / 60);
}
BENCHMARK(DrawFrameOfStarsAndRank)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace
}  // namespace stars
