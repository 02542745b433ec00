#include <benchmark/benchmark.h>

#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

template <int N>
struct Service {};

template <int... N>
void BindServices(ContextBase& context, std::integer_sequence<int, N...>) {
  (context.Bind(std::make_unique<Service<N>>()), ...);
}

void FindService(benchmark::State& state) {
  ProjectContext project;
  constexpr int ServiceCount = 150;
  BindServices(project.Services(), std::make_integer_sequence<int, ServiceCount>());
  for (auto _ : state) benchmark::DoNotOptimize(ProjectContext::GetInstance<Service<100>>());
}
BENCHMARK(FindService);

// The save database of a player who has played 5000 levels and is in the middle of another one.
struct DatabaseOfExperiencedPlayer {
  DatabaseOfExperiencedPlayer() {
    constexpr int PlayedLevels = 5000;
    const auto addLevels = [](DbCommand& command) {
      for (int level = 0; level < PlayedLevels; ++level) {
        command.Execute("INSERT INTO started_levels (level_id, difficulty, mode) VALUES (@id, 1, 0)",
                        {{"@id", level}});
        command.Execute("INSERT INTO statistics VALUES (@id, 300.5, 1000, 1)", {{"@id", level}});
      }
      command.Execute("INSERT INTO saved_progress (excluded_id, data, level) VALUES (1, x'00', x'00')");
    };
    DbProvider(file).DoTransactionCommand(addLevels, "bench");
  }

  const TemporaryFolder folder;
  const base::Path file = folder.path / "db.sqlite";
};

void UpdateSavedGame(benchmark::State& state) {
  const DatabaseOfExperiencedPlayer player;
  DbProvider database(player.file);
  constexpr std::size_t SavedGameSize = 6000;
  const base::Bytes savedGame(SavedGameSize, 7);
  const auto updateSavedGame = [&](DbCommand& command) {
    command.Execute("UPDATE saved_progress SET data = @data WHERE excluded_id = 1", {{"@data", savedGame}});
  };
  for (auto _ : state) database.DoTransactionCommand(updateSavedGame, "bench");
}
BENCHMARK(UpdateSavedGame)->Unit(benchmark::kMicrosecond)->UseRealTime();

void OpenDatabase(benchmark::State& state) {
  const DatabaseOfExperiencedPlayer player;
  for (auto _ : state) DbProvider(player.file).Vacuum();
}
BENCHMARK(OpenDatabase)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace core
