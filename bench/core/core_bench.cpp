#include <benchmark/benchmark.h>

#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

template <int N>
struct Service {};

template <int... N>
void BindMany(ContextBase& context, std::integer_sequence<int, N...>) {
  (context.Bind(std::make_unique<Service<N>>()), ...);
}

void FindAService(benchmark::State& state) {
  ProjectContext project;
  BindMany(project.Services(), std::make_integer_sequence<int, 150>());
  for (auto _ : state) benchmark::DoNotOptimize(ProjectContext::GetInstance<Service<100>>());
}
BENCHMARK(FindAService);

// The save database of a player who has played 5000 levels and is in the middle of another one.
struct PlayersDatabase {
  PlayersDatabase() {
    DbProvider(file).DoTransactionCommand(
        [](DbCommand& command) {
          for (int i = 0; i < 5000; ++i) {
            command.Execute("INSERT INTO started_levels (level_id, difficulty, mode) VALUES (@id, 1, 0)",
                            {{"@id", i}});
            command.Execute("INSERT INTO statistics VALUES (@id, 300.5, 1000, 1)", {{"@id", i}});
          }
          command.Execute("INSERT INTO saved_progress (excluded_id, data, level) VALUES (1, x'00', x'00')");
        },
        "bench");
  }

  const TemporaryFolder folder;
  const base::Path file = folder.path / "db.sqlite";
};

void SaveAGame(benchmark::State& state) {
  const PlayersDatabase player;
  DbProvider db(player.file);
  const base::Bytes data(6000, 7);
  for (auto _ : state)
    db.DoTransactionCommand(
        [&](DbCommand& command) {
          command.Execute("UPDATE saved_progress SET data = @data WHERE excluded_id = 1", {{"@data", data}});
        },
        "bench");
}
BENCHMARK(SaveAGame)->Unit(benchmark::kMicrosecond)->UseRealTime();

void OpenTheDatabaseAtStart(benchmark::State& state) {
  const PlayersDatabase player;
  for (auto _ : state) DbProvider(player.file).Vacuum();
}
BENCHMARK(OpenTheDatabaseAtStart)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace core
