// Measures the CPU time of moves and animations on the board, without the graphics driver.
#include <benchmark/benchmark.h>

#include "bench/engine/picture_builder.h"
#include "tests/game/screen/board_on_screen.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"

namespace game::tests {
namespace {

// A board whose cells are full of notes, except in the last row. On boards of 9 × 9 cells, only one digit is
// missing from that row.
class BoardFullOfNotes {
 public:
  explicit BoardFullOfNotes(GameMode mode = GameMode::Classic)
      : BoardFullOfNotes(CreateSampleLevel(mode, GivensOfLastRow)) {}
  explicit BoardFullOfNotes(LevelConfig level) : config(std::move(level)) {
    stage.Open(config);
    WriteNotes();
  }
  // Writes all notes into all cells above the last row, and waits until the animations have ended.
  void WriteNotes() {
    const int side = config.Width, allNotes = (2 << side) - 2;
    for (int row = 0; row < side - 1; ++row)
      for (int column = 0; column < side; ++column)
        stage.Model().Edits().SetEditsBits({column, row}, allNotes);
    for (int i = 0; i < 100; ++i) RunFrame();
  }
  void RunFrame() {
    engine.Frame();
    picture.Build(engine);
  }

  engine::Engine engine{{.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()}};
  LevelConfig config;
  BoardOnScreen stage{RegisterTypes(engine), test::SharedTemporaryFolder() / "board"};
  test::PictureBuilder picture;

 private:
  static constexpr std::initializer_list<int> GivensOfLastRow{72, 73, 74, 75, 76, 77, 78, 79};
};

// Measures how long it takes to enter the digit of the last cell. Removing it again isn't measured.
void MeasureDigitInLastCell(benchmark::State& state, BoardFullOfNotes& screen) {
  const int last = screen.config.Width - 1;
  const CellPosition lastCell{last, last};
  const int rightDigit = screen.config.CellsData.back();
  const bool asNote = false;
  screen.stage.view->Cells().CellClick.Invoke(lastCell);
  for (auto _ : state) {
    screen.stage.board->TrySetValue(lastCell, rightDigit, asNote);
    screen.RunFrame();
    state.PauseTiming();
    screen.stage.Model().Undo();
    screen.WriteNotes();
    state.ResumeTiming();
  }
}

// Measures the time from a tap on a cell until the new frame is ready to be drawn.
void SelectCell(benchmark::State& state) {
  BoardFullOfNotes screen;
  int click = 0;
  for (auto _ : state) {
    ++click;
    const CellPosition anotherCell{click % 9, click % 7};
    screen.stage.view->Cells().CellClick.Invoke(anotherCell);
    screen.RunFrame();
  }
}
BENCHMARK(SelectCell)->Unit(benchmark::kMicrosecond);

// Measures how long it takes to enter a digit that completes its row and removes notes from twelve cells.
void EnterDigitThatCompletesRow(benchmark::State& state) {
  BoardFullOfNotes screen;
  MeasureDigitInLastCell(state, screen);
}
BENCHMARK(EnterDigitThatCompletesRow)->Unit(benchmark::kMicrosecond);

// Measures how long it takes to enter a digit on a giant board, where 240 cells have sixteen notes each.
void EnterDigitOnGiantBoard(benchmark::State& state) {
  BoardFullOfNotes screen(CreateGiantLevel());
  MeasureDigitInLastCell(state, screen);
}
BENCHMARK(EnterDigitOnGiantBoard)->Unit(benchmark::kMicrosecond)->Iterations(30);

// Measures a frame in which the player zooms a giant board in or out with two fingers.
void ZoomGiantBoard(benchmark::State& state) {
  BoardFullOfNotes screen(CreateGiantLevel());
  constexpr int LeftFinger = 0, RightFinger = 1, FramesPerPinch = 120;
  constexpr float StartDistance = 100, PixelsPerFrame = 4;
  const base::Vec2 middle = screen.stage.PixelsOf(8, 8);
  engine::Input& input = screen.engine.GetInput();
  input.Press(LeftFinger, middle - base::Vec2{StartDistance, 0});
  input.Press(RightFinger, middle + base::Vec2{StartDistance, 0});
  int frame = 0;
  for (auto _ : state) {
    ++frame;
    // The right finger moves towards the other one, then back again.
    const int framesFromTurn = std::abs(frame % FramesPerPinch - FramesPerPinch / 2);
    const float distance = StartDistance + PixelsPerFrame * static_cast<float>(framesFromTurn);
    input.Move(RightFinger, middle + base::Vec2{distance, 0});
    screen.RunFrame();
  }
}
BENCHMARK(ZoomGiantBoard)->Unit(benchmark::kMicrosecond);

// Measures a frame of the animation in which a wave of light runs over the whole board.
void RunFrameOfLightWave(benchmark::State& state) {
  BoardFullOfNotes screen;
  constexpr int FramesPerWave = 60;
  constexpr CellPosition Centre{4, 4};
  int frame = 0;
  for (auto _ : state) {
    const bool isNewWave = frame % FramesPerWave == 0;
    if (isNewWave) screen.stage.view->AnimateFullBoard(Centre);
    screen.RunFrame();
    ++frame;
  }
}
BENCHMARK(RunFrameOfLightWave)->Unit(benchmark::kMicrosecond);

void OpenBoard(benchmark::State& state) {
  const bool isKiller = state.range(0) == 1;
  BoardFullOfNotes screen(isKiller ? GameMode::Killer : GameMode::Classic);
  for (auto _ : state) {
    screen.stage.board->Initialize(screen.config, nullptr);
    screen.RunFrame();
  }
}
BENCHMARK(OpenBoard)->ArgName("killer")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game::tests
