// Measures the whole game on the day after a year of play: its start, the menu without any input, and a
// level.
#include <benchmark/benchmark.h>

#include <ctime>
#include <thread>

#include "base/programs.h"
#include "base/text.h"
#include "bench/app/timed_start.h"
#include "bench/engine/frame_timer.h"
#include "bench/tools/play-year/history.h"
#include "bench/tools/play-year/memory.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"
#include "tools/play-year/test_player.h"

namespace year {
namespace {

// Measures the time until the menu opens. Target: less than 120 ms.
void StartToMenuAfterAYear(benchmark::State& state) {
  const History history;
  for (auto _ : state) app::TimeStartToMenu(state, history.Words());
}
BENCHMARK(StartToMenuAfterAYear)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

struct InTheMenu {
  InTheMenu() {
    device.Start();
    person.ToMenu();
    device.Do("wait 10");  // for the day's downloads and popups
    person.ToMenu();
  }

  History history;
  TestDevice device{history.Options()};
  base::Random random{1};
  TestPlayer person{device, random, [] {}};
};

// Measures how busy the processor is while the menu is open and nobody touches the screen. The game runs at
// its normal speed and draws its frames. All threads are included, even those of the graphics driver. Target:
// less than 1 %.
void AStillMenuAfterAYear(benchmark::State& state) {
  constexpr int Seconds = 60;
  InTheMenu game;
  engine::Engine& engine = game.device.Process().Engine();
  engine.GetRenderer().DrawOnlyWhenRead(false);
  drive::PassTime(engine, 1);
  const std::uint64_t drawn = engine.GetRenderer().CountDrawnFrames();
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    engine.Frame();
    std::this_thread::sleep_for(std::chrono::duration<double>(drive::FrameSeconds));
  }
  state.counters["percent"] = 100.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / Seconds;
  state.counters["pictures"] = static_cast<double>(engine.GetRenderer().CountDrawnFrames() - drawn);
}
BENCHMARK(AStillMenuAfterAYear)->Unit(benchmark::kMillisecond)->Iterations(60 * 60);

// Measures the frame in which the player releases the number button of a right digit, including saving. The
// player makes one move per second. Target: less than 1 ms.
void AMoveAfterAYear(benchmark::State& state) {
  InTheMenu game;
  game.device.Do("start classic hard");
  game.device.Do("wait 3");
  game.device.Do("tap ok");  // closes the popup with the level's goals
  game.device.Do("wait 3");
  engine::Engine& engine = game.device.Process().Engine();
  auto& controller = engine.GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController();
  const auto board = controller.Model();
  test::FrameTimer timer;
  int cell = 0;
  for (auto _ : state) {
    while (board->Cells().GetCell(cell) != 0) ++cell;
    const int digit = board->Cells().GetCellAnswer(cell);
    double seconds = 0;
    // If necessary, try again, because the number pad is disabled while the autocomplete fills cells.
    for (int tries = 0; tries < 3 && board->Cells().GetCell(cell) == 0; ++tries) {
      for (int frame = 0; frame < 60; ++frame) timer.Frame(engine);
      controller.View().Cells().CellClick.Invoke({cell % 9, cell / 9});
      timer.Frame(engine);
      const drive::TapPosition key = drive::Screen(engine).FindTapPosition("digit_" + std::to_string(digit));
      engine.GetInput().Press(drive::Finger, key.pixels);
      timer.Frame(engine);
      engine.GetInput().Release(drive::Finger);
      seconds = timer.Frame(engine);
    }
    state.SetIterationTime(seconds);
    if (board->Cells().GetCell(cell) != digit) return state.SkipWithError("the digit was not entered");
  }
}
BENCHMARK(AMoveAfterAYear)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(25);

// Measures the peak memory of the real game, which shows the menu and then opens a level. Target: at most 148
// MB.
void PeakMemoryInALevelAfterAYear(benchmark::State& state) {
  for (auto _ : state) {
    const History history;
    const std::string play = base::Format(
        "'{0}' {1} --start classic hard {2} >&2 & sleep 10; cat /proc/$!/status; kill -9 $!",
        (base::ProgramFolder() / "sudoku").string(), history.Words(), HasDisplay() ? "" : "--offscreen");
    ReportPeakMemory(state, base::RunProgram("/bin/sh", {"-c", play}).value().output);
  }
}
BENCHMARK(PeakMemoryInALevelAfterAYear)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace year
