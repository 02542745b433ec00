// Measures speed and memory usage after a year of play: at launch, in the idle menu and in a level.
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

// Measures the CPU time that the game needs to start and open the menu. Target: less than 120 ms.
void StartToMenuAfterAYear(benchmark::State& state) {
  const YearOfHistory history;
  for (auto _ : state) app::MeasureStartToMenu(state, history.CommandLine());
}
BENCHMARK(StartToMenuAfterAYear)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

struct GameInMenuAfterAYear {
  GameInMenuAfterAYear() {
    device.Start();
    player.ToMenu();
    device.Do("wait 10");  // for the day's downloads and popups
    player.ToMenu();
  }

  YearOfHistory history;
  TestDevice device{history.ParseOptions()};
  base::Random random{1};
  TestPlayer player{device, random, [] {}};
};

// Measures the CPU usage of all threads while the menu is open and nobody touches the screen. Target: less
// than 1 %.
void RunIdleMenuAfterAYear(benchmark::State& state) {
  GameInMenuAfterAYear game;
  engine::Engine& engine = game.device.Process().Engine();
  engine.GetRenderer().DrawOnlyForScreenshots(false);
  drive::PassTime(engine, 1);
  const std::uint64_t drawnFramesBefore = engine.GetRenderer().CountDrawnFrames();
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    engine.Frame();
    std::this_thread::sleep_for(std::chrono::duration<double>(drive::FrameSeconds));
  }
  const double processorSeconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  const std::uint64_t drawnFrames = engine.GetRenderer().CountDrawnFrames() - drawnFramesBefore;
  const double nominalSeconds = static_cast<double>(state.iterations()) * drive::FrameSeconds;
  state.counters["cpu_percent"] = 100 * processorSeconds / nominalSeconds;
  state.counters["drawn_frames"] = static_cast<double>(drawnFrames);
}
BENCHMARK(RunIdleMenuAfterAYear)->Unit(benchmark::kMillisecond)->Iterations(60 * 60);

// Measures the frame in which the player enters a digit, including saving. Target: less than 1 ms.
void EnterDigitAfterAYear(benchmark::State& state) {
  GameInMenuAfterAYear game;
  game.device.Do("start classic hard");
  game.device.Do("wait 3");
  game.device.Do("tap ok");  // closes the popup with the level's goals
  game.device.Do("wait 3");
  engine::Engine& engine = game.device.Process().Engine();
  auto& boardController = engine.GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController();
  const auto board = boardController.Model();
  test::FrameTimer timer;
  int cell = 0;
  for (auto _ : state) {
    while (board->Cells().GetCell(cell) != 0) ++cell;
    const int digit = board->Cells().GetCellAnswer(cell);
    double releaseSeconds = 0;
    // Try again if necessary, because the number pad is disabled while the game fills in the last digits
    // itself.
    for (int tries = 0; tries < 3 && board->Cells().GetCell(cell) == 0; ++tries) {
      for (int frame = 0; frame < 60; ++frame) timer.Frame(engine);
      boardController.View().Cells().CellClick.Invoke({cell % 9, cell / 9});
      timer.Frame(engine);
      const std::string buttonName = "digit_" + std::to_string(digit);
      const base::Vec2 button = drive::Screen(engine).FindTapPosition(buttonName).pixels;
      engine.GetInput().Press(drive::Finger, button);
      timer.Frame(engine);
      engine.GetInput().Release(drive::Finger);
      releaseSeconds = timer.Frame(engine);
    }
    state.SetIterationTime(releaseSeconds);
    if (board->Cells().GetCell(cell) != digit) return state.SkipWithError("the digit was not entered");
  }
}
BENCHMARK(EnterDigitAfterAYear)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(25);

// Measures the peak memory of the real game while it shows the menu and then a level. Target: at most 148 MB.
void PeakMemoryInLevelAfterAYear(benchmark::State& state) {
  for (auto _ : state) {
    const YearOfHistory history;
    const std::string startGame =
        base::Format("'{0}' {1} --start classic hard {2} >&2 & ", (base::ProgramFolder() / "sudoku").string(),
                     history.CommandLine(), HasDisplay() ? "" : "--offscreen");
    const std::string waitForLevel = "sleep 10; ", printStatus = "cat /proc/$!/status; ",
                      killGame = "kill -9 $!";
    const std::string shellScript = startGame + waitForLevel + printStatus + killGame;
    const std::string processStatus = base::RunProgram("/bin/sh", {"-c", shellScript}).value().output;
    ReportPeakMemory(state, processStatus);
  }
}
BENCHMARK(PeakMemoryInLevelAfterAYear)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace year
