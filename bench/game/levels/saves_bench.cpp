// Measures how long it takes to save a move in the database, and to load a new level from the packs.
#include <benchmark/benchmark.h>

#include "game/core/board/board_model.h"
#include "game/levels/packs/board_storage_provider.h"
#include "game/levels/saves/progress_save_manager.h"
#include "tests/core/temporary_folder.h"
#include "tests/game/core/boards.h"
#include "tests/support/folders.h"

namespace game {
namespace {

void SaveLevelInProgress(benchmark::State& state) {
  core::TemporaryFolder folder;
  core::DbProvider database(folder.path / "db.sqlite");
  ProgressSaveManager saves(database);
  tests::Board board(tests::CreateSampleLevel(base::GameMode::Classic));
  constexpr int FilledCells = 40;
  for (int cell = 0; cell < FilledCells; ++cell)
    board->Cells().SetCell(cell, board->Cells().GetCellAnswer(cell));
  for (auto _ : state) saves.SaveLevelProgress(*board);
}
BENCHMARK(SaveLevelInProgress)->Unit(benchmark::kMicrosecond);

void LoadLevelInProgress(benchmark::State& state) {
  core::TemporaryFolder folder;
  core::DbProvider database(folder.path / "db.sqlite");
  ProgressSaveManager saves(database);
  saves.SaveLevelProgress(*tests::Board(tests::CreateSampleLevel(base::GameMode::Classic)));
  for (auto _ : state) benchmark::DoNotOptimize(saves.LoadLevelProgress(base::GameMode::Classic));
}
BENCHMARK(LoadLevelInProgress)->Unit(benchmark::kMicrosecond);

void ChooseNewLevel(benchmark::State& state) {
  BoardStorageProvider levels(test::AssetsFolder() / "levels");
  ILevelStorage& classic = *levels.NormalGameStorage().at(base::GameMode::Classic);
  for (auto _ : state)
    benchmark::DoNotOptimize(classic.TryGetLevelFilteredOrAny(base::LevelDifficulty::Hard, {}));
}
BENCHMARK(ChooseNewLevel)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
