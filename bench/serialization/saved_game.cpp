#include <benchmark/benchmark.h>

#include "serialization/serializer.h"
#include "tests/serialization/saved_game.h"

namespace serialization {
namespace {

base::Bytes Write(const ClassicLevelSaveData& game) {
  return Serialize(LevelDataSerialized{.Type = 0, .DataBytes = *Serialize(game)}).value();
}

ClassicLevelSaveData Read(const base::Bytes& bytes) {
  return TryDeserialize<ClassicLevelSaveData>(TryDeserialize<LevelDataSerialized>(bytes)->DataBytes).value();
}

// Measures how long it takes to serialize a 9 × 9 level with all its undo steps. The game does this after
// every move.
void WriteSavedGame(benchmark::State& state) {
  const ClassicLevelSaveData game = SavedGame(9, 25);
  for (auto _ : state) benchmark::DoNotOptimize(Write(game));
}
BENCHMARK(WriteSavedGame)->Unit(benchmark::kMicrosecond);

void ReadSavedGame(benchmark::State& state) {
  const base::Bytes bytes = Write(SavedGame(9, 25));
  for (auto _ : state) benchmark::DoNotOptimize(Read(bytes));
}
BENCHMARK(ReadSavedGame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace serialization
