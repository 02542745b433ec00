// Measures how much the game slows down after the player has finished many levels.
#include <benchmark/benchmark.h>

#include "bench/engine/slowest_frame_timer.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "game/core/play/level_services.h"
#include "game/levels/saves/save_managers.h"
#include "menu/features.h"
#include "tests/features/statistics/played_games.h"
#include "ui/windows/windows_by_record.h"

namespace statistics {
namespace {

using core::ProjectContext;

// Starts the game with `levelCount` finished levels, distributed over `difficultyCount` difficulties.
void StartWithFinishedLevels(test::Scenario& scenario, int levelCount, int difficultyCount) {
  scenario.Start({.features = {{"statistics", "trends"}}});
  scenario.ToMenu();
  auto& database = ProjectContext::Get<core::DbProvider>();
  test::AddFinishedLevels(database, test::MakeFinishedLevels(levelCount, difficultyCount, scenario.Now()));
  database.Flush();
}

void OpenStatisticsOf50000Levels(benchmark::State& state) {
  const int difficultyCount = static_cast<int>(state.range(0));
  test::Scenario scenario;
  StartWithFinishedLevels(scenario, 50'000, difficultyCount);
  auto& windows = ProjectContext::Get<ui::WindowsManager>();
  const bool isPopup = false;
  for (auto _ : state) {
    ui::OpenFor(windows, menu::StatisticsWindowSettings{}, isPopup, std::make_shared<ui::EmptyTransition>());
    scenario.Engine().Frame();
    state.PauseTiming();
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenStatisticsOf50000Levels)->Arg(1)->Arg(4)->Iterations(10)->Unit(benchmark::kMillisecond);

// Switches from one tab to the next, and measures the slowest frame.
void SlowestFrameWhileTurningStatisticsPage(benchmark::State& state) {
  test::Scenario scenario;
  StartWithFinishedLevels(scenario, static_cast<int>(state.range(0)), 4);
  scenario.Tap("tab_statistics");
  scenario.Engine().GetRenderer().DrawOnlyForScreenshots(false);
  bool showsMedium = false;
  for (auto _ : state) {
    showsMedium = !showsMedium;
    scenario.Tap(showsMedium ? "statistics_medium" : "statistics_easy", 0);
    test::SlowestFrameTimer timer;
    timer.RunFrames(scenario.Engine(), 40);
    state.SetIterationTime(timer.Milliseconds() / 1000);
  }
}
BENCHMARK(SlowestFrameWhileTurningStatisticsPage)
    ->Arg(1000)
    ->Arg(50'000)
    ->Iterations(6)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// Measures how long it takes to compare a win with all earlier levels. The win screen shows the result, for
// example that the player was faster than usual.
void FindTrendAmong50000Levels(benchmark::State& state) {
  const int difficultyCount = static_cast<int>(state.range(0));
  test::Scenario scenario;
  StartWithFinishedLevels(scenario, 50'000, difficultyCount);
  auto& trends = ProjectContext::Get<game::ITrends>();
  game::TrendRegistrant registrant(&trends);
  constexpr auto Type = base::GameType::Default;
  constexpr auto Mode = base::GameMode::Classic;
  constexpr auto Easy = base::LevelDifficulty::Easy;
  constexpr bool Lost = false, Won = true;
  const auto reportResult = [&](bool isWon) { registrant.Win(Type, Mode, Easy, isWon); };
  // A slow win after a loss is rarely a record, so the game also has to check other kinds of trends.
  for (auto _ : state) {
    reportResult(Lost);
    registrant.StartNewGame(Type, Mode, Easy);
    reportResult(Won);
    registrant.Score(Type, Mode, Easy, 0);
    registrant.MistakesCount(Type, Mode, Easy, 1);
    registrant.Time(Type, Mode, Easy, 9000);
    benchmark::DoNotOptimize(trends.TryGetCurrentTrend(Type, Mode, Easy));
  }
}
BENCHMARK(FindTrendAmong50000Levels)->Arg(1)->Arg(4)->Iterations(20)->Unit(benchmark::kMillisecond);

// Adds an entry for each finished level to the list of played levels. The game searches this list whenever it
// saves a move.
void ExcludeFinishedLevelsFromNewGames() {
  ProjectContext::Get<core::DbProvider>().DoCommand([](core::DbCommand& command) {
    command.Execute(
        "INSERT INTO excluded_levels (level_id, mode, difficulty) SELECT id, 0, 1 FROM started_levels");
  });
}

// Measures how long it takes to save a move. The argument is the number of levels that the player has played.
void SaveMoveAfterManyLevels(benchmark::State& state) {
  test::Scenario scenario;
  StartWithFinishedLevels(scenario, static_cast<int>(state.range(0)), 1);
  ExcludeFinishedLevelsFromNewGames();
  scenario.NewGame();
  auto& boardScene = *scenario.Engine().GetScenes().FindFirst<game::BoardScene>();
  const auto board = boardScene.Level()->BoardController().Model();
  auto& saves = ProjectContext::Get<game::IProgressSaveManager>();
  for (auto _ : state) saves.SaveLevelProgress(*board);
}
BENCHMARK(SaveMoveAfterManyLevels)->Arg(0)->Arg(50'000)->Iterations(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace statistics
