// Measures the processor time of the board whenever a player has to wait for it, without the graphics driver.
#include <benchmark/benchmark.h>

#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "tests/game/screen/board_on_screen.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"

namespace game::tests {
namespace {

// A level in which only the last cell of the last row is missing. All rows above it are empty and full of
// notes.
class Play {
 public:
  explicit Play(GameMode mode = GameMode::Classic)
      : Play(CreateSampleLevel(mode, {72, 73, 74, 75, 76, 77, 78, 79})) {}
  explicit Play(LevelConfig level) : config(std::move(level)) {
    stage.Open(config);
    WriteNotes();
  }
  void WriteNotes() {
    const int side = config.Width;
    for (int i = 0; i < side * (side - 1); ++i)
      stage.Model().Edits().SetEditsBits({i % side, i / side}, (2 << side) - 2);
    for (int i = 0; i < 100; ++i) Frame();
  }
  void Frame() {
    engine.Frame();
    order.Collect(engine);
    batches.Build(order, {216, 0, 0, 216, 540, 1080}, {1080, 2160});
  }

  engine::Engine engine{{.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()}};
  LevelConfig config;
  BoardOnScreen stage{RegisterTypes(engine), test::SharedTemporaryFolder() / "board"};
  engine::DrawOrder order;
  engine::Batches batches;
};

// Measures the time from a press on a cell until the new frame is ready for the graphics driver.
void SelectACell(benchmark::State& state) {
  Play play;
  int turn = 0;
  for (auto _ : state) {
    ++turn;
    play.stage.view->Cells().CellClick.Invoke({turn % 9, turn % 7});
    play.Frame();
  }
}
BENCHMARK(SelectACell)->Unit(benchmark::kMicrosecond);

// Measures how long it takes to enter a digit that completes its row. The digit is removed from the notes of
// twelve cells, and highlighted in the notes of all others.
void PlaceADigit(benchmark::State& state) {
  Play play;
  play.stage.view->Cells().CellClick.Invoke({8, 8});
  for (auto _ : state) {
    play.stage.board->TrySetValue({8, 8}, SolvedDigit(8, 8), false);
    play.Frame();
    state.PauseTiming();
    play.stage.Model().Undo();
    play.WriteNotes();
    state.ResumeTiming();
  }
}
BENCHMARK(PlaceADigit)->Unit(benchmark::kMicrosecond);

// Measures how long it takes to enter a digit on a giant board, where 240 cells have sixteen notes each.
void PlaceADigitOnAGiantBoard(benchmark::State& state) {
  Play play(CreateGiantLevel());
  play.stage.view->Cells().CellClick.Invoke({15, 15});
  for (auto _ : state) {
    play.stage.board->TrySetValue({15, 15}, play.config.CellsData.back(), false);
    play.Frame();
    state.PauseTiming();
    play.stage.Model().Undo();
    play.WriteNotes();
    state.ResumeTiming();
  }
}
BENCHMARK(PlaceADigitOnAGiantBoard)->Unit(benchmark::kMicrosecond)->Iterations(30);

// Measures a frame in which the player zooms in on a giant board with two fingers.
void AFrameOfAPinch(benchmark::State& state) {
  Play play(CreateGiantLevel());
  const base::Vec2 middle = play.stage.PixelsOf(8, 8);
  engine::Input& fingers = play.engine.GetInput();
  fingers.Press(0, middle - base::Vec2{100, 0});
  fingers.Press(1, middle + base::Vec2{100, 0});
  int frame = 0;
  for (auto _ : state) {
    fingers.Move(1, middle + base::Vec2{100 + 4 * static_cast<float>(std::abs(++frame % 120 - 60)), 0});
    play.Frame();
  }
}
BENCHMARK(AFrameOfAPinch)->Unit(benchmark::kMicrosecond);

// Measures a frame of the light wave that runs over the whole board.
void AFrameOfTheWave(benchmark::State& state) {
  Play play;
  int frame = 0;
  for (auto _ : state) {
    if (frame++ % 60 == 0) play.stage.view->AnimateFullBoard({4, 4});
    play.Frame();
  }
}
BENCHMARK(AFrameOfTheWave)->Unit(benchmark::kMicrosecond);

void OpenABoard(benchmark::State& state) {
  Play play(state.range(0) == 0 ? GameMode::Classic : GameMode::Killer);
  for (auto _ : state) {
    play.stage.board->Initialize(play.config, nullptr);
    play.Frame();
  }
}
BENCHMARK(OpenABoard)->ArgName("killer")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game::tests
