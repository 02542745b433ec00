#include <benchmark/benchmark.h>

#include "serialization/serializer.h"
#include "tests/serialization/saved_game.h"

namespace serialization {
namespace {

constexpr int BoardSize = 9, UndoSteps = 25;

// The game stores each saved game inside another record, which specifies its type.
base::Bytes SerializeSavedGame(const ClassicLevelSaveData& savedGame) {
  return Serialize(LevelDataSerialized{.Type = 0, .DataBytes = *Serialize(savedGame)}).value();
}

ClassicLevelSaveData DeserializeSavedGame(const base::Bytes& bytes) {
  const auto outerRecord = TryDeserialize<LevelDataSerialized>(bytes);
  return TryDeserialize<ClassicLevelSaveData>(outerRecord->DataBytes).value();
}

// Measures how long it takes to serialize a 9 × 9 level with all its undo steps. The game does this after
// every move.
void WriteSavedGame(benchmark::State& state) {
  const ClassicLevelSaveData savedGame = SavedGame(BoardSize, UndoSteps);
  for (auto _ : state) benchmark::DoNotOptimize(SerializeSavedGame(savedGame));
}
BENCHMARK(WriteSavedGame)->Unit(benchmark::kMicrosecond);

void ReadSavedGame(benchmark::State& state) {
  const base::Bytes bytes = SerializeSavedGame(SavedGame(BoardSize, UndoSteps));
  for (auto _ : state) benchmark::DoNotOptimize(DeserializeSavedGame(bytes));
}
BENCHMARK(ReadSavedGame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace serialization
