// Measures how much slower the game gets after many played levels. Covers opening the statistics, switching
// between their tabs, comparing a win with earlier levels, and saving a move.
#include <benchmark/benchmark.h>

#include <chrono>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "game/core/play/level_services.h"
#include "game/levels/save_managers.h"
#include "menu/features.h"
#include "tests/features/statistics/played_games.h"
#include "ui/windows/windows_by_record.h"

namespace statistics {
namespace {

using core::ProjectContext;

void StartWithGames(test::Scenario& scenario, int games, int difficulties) {
  scenario.Start({.features = {{"statistics", "trends"}}});
  scenario.ToMenu();
  auto& database = ProjectContext::Get<core::DbProvider>();
  test::AddFinishedLevels(database, test::MakeFinishedLevels(games, difficulties, scenario.Now()));
  database.Flush();
}

void OpensTheStatisticsOf50000Games(benchmark::State& state) {
  test::Scenario scenario;
  StartWithGames(scenario, 50'000, static_cast<int>(state.range(0)));
  auto& windows = ProjectContext::Get<ui::WindowsManager>();
  for (auto _ : state) {
    ui::OpenFor(windows, menu::StatisticsWindowSettings{}, false, std::make_shared<ui::EmptyTransition>());
    scenario.Engine().Frame();
    state.PauseTiming();
    scenario.Back();
    state.ResumeTiming();
  }
}
BENCHMARK(OpensTheStatisticsOf50000Games)->Arg(1)->Arg(4)->Iterations(10)->Unit(benchmark::kMillisecond);

// Switches from one tab to the next, and draws the frames in which the game reads the data of the new page.
void TheWorstFrameOfTurningAStatisticsPage(benchmark::State& state) {
  test::Scenario scenario;
  StartWithGames(scenario, static_cast<int>(state.range(0)), 4);
  scenario.Tap("tab_statistics");
  scenario.Engine().GetRenderer().DrawOnlyWhenRead(false);
  int turns = 0;
  for (auto _ : state) {
    scenario.Tap(++turns % 2 ? "statistics_medium" : "statistics_easy", 0);
    std::chrono::duration<double> worst{};
    for (int frame = 0; frame < 40; ++frame) {
      const auto start = std::chrono::steady_clock::now();
      scenario.Wait(1.0 / 60);
      worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
    }
    state.SetIterationTime(worst.count());
  }
}
BENCHMARK(TheWorstFrameOfTurningAStatisticsPage)
    ->Arg(1000)
    ->Arg(50'000)
    ->Iterations(6)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// Measures how long it takes to compare a win with all earlier levels. The win is slow and has mistakes, so
// it isn't a record, and the whole list has to be searched.
void FindsTheTrendAmong50000Games(benchmark::State& state) {
  test::Scenario scenario;
  StartWithGames(scenario, 50'000, static_cast<int>(state.range(0)));
  auto& trends = ProjectContext::Get<game::ITrends>();
  game::TrendRegistrant game(&trends);
  constexpr auto Type = base::GameType::Default;
  constexpr auto Mode = base::GameMode::Classic;
  constexpr auto Easy = base::LevelDifficulty::Easy;
  for (auto _ : state) {
    game.Win(Type, Mode, Easy, false);
    game.StartNewGame(Type, Mode, Easy);
    game.Win(Type, Mode, Easy, true);
    game.Score(Type, Mode, Easy, 0);
    game.MistakesCount(Type, Mode, Easy, 1);
    game.Time(Type, Mode, Easy, 9000);
    benchmark::DoNotOptimize(trends.TryGetCurrentTrend(Type, Mode, Easy));
  }
}
BENCHMARK(FindsTheTrendAmong50000Games)->Arg(1)->Arg(4)->Iterations(20)->Unit(benchmark::kMillisecond);

// Measures how long it takes to save a move. The argument is the number of levels that the player has played.
void SavesAMoveAfterManyGames(benchmark::State& state) {
  test::Scenario scenario;
  StartWithGames(scenario, static_cast<int>(state.range(0)), 1);
  // Also mark these levels as played, as the real game does. It skips them when it chooses a new level.
  ProjectContext::Get<core::DbProvider>().DoCommand([](core::DbCommand& command) {
    command.Execute(
        "INSERT INTO excluded_levels (level_id, mode, difficulty) SELECT id, 0, 1 FROM started_levels");
  });
  scenario.NewGame();
  const auto board =
      scenario.Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  auto& saves = ProjectContext::Get<game::IProgressSaveManager>();
  for (auto _ : state) saves.SaveLevelProgress(*board);
}
BENCHMARK(SavesAMoveAfterManyGames)->Arg(0)->Arg(50'000)->Iterations(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace statistics
