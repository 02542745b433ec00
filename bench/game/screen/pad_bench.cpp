// Measures how long the bar above the board takes to show the next second, and how long the number pad takes
// to handle a touch.
#include <benchmark/benchmark.h>

#include "bench/engine/allocations.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/engine_types.h"
#include "engine/input/input.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "game/flow/play/fast_mode.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/screen/input/input_controller.h"
#include "game/screen/pad/pad_types.h"
#include "tests/game/core/boards.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"
#include "ui/ui_types.h"

namespace game::tests {
namespace {

class Screen {
 public:
  Screen() {
    engine::RegisterEngineTypes(engine.GetTypes());
    ui::RegisterUiTypes(engine.GetTypes());
    RegisterPadTypes(engine.GetTypes());
    engine.GetRenderer().DrawOnlyWhenRead(true);
    canvas.Add<engine::Canvas>();
  }
  template <class View>
  View& Add(const char* layout) {
    return *engine::CreateLayout(engine, layout, &canvas).GetInChildren<View>();
  }

  // Runs a frame and prepares everything that the graphics driver would receive.
  void Frame() {
    engine.Frame();
    order.Collect(engine);
    batches.Build(order, {216, 0, 0, 216, 540, 1080}, {1080, 2160});
  }

  engine::Engine engine{{.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()}};
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  engine::DrawOrder order;
  engine::Batches batches;
};

// Measures the frame in which the timer shows the next second.
void TickTheTimer(benchmark::State& state) {
  Screen screen;
  InGameBarController bar;
  bar.SetView(screen.Add<InGameBarView>("layouts/game/bar_phone"));
  bar.Model().TimerEnabled.Set(true);
  float seconds = 0;
  const auto tick = [&] {
    bar.Model().PlayTime.Set(++seconds);
    screen.Frame();
  };
  for (int i = 0; i < 100; ++i) tick();
  const std::size_t before = CountAllocations();
  for (auto _ : state) tick();
  state.counters["allocations"] =
      static_cast<double>(CountAllocations() - before) / static_cast<double>(seconds - 100);
}
BENCHMARK(TickTheTimer)->Unit(benchmark::kMicrosecond);

// Measures the frame that handles the click when the player releases a number button. There is no board on
// the screen.
void ReleaseADigit(benchmark::State& state) {
  Screen screen;
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  base::GlobalSignals signals;
  FastModeHelper fastMode(
      store, [] { return false; }, [] {});
  FastModeController board(fastMode, signals);
  HintsData hints;
  InputController input(fastMode, board, hints);
  auto& pad = screen.Add<InputViewBase>("layouts/game/pad_phone");
  pad.node().SetSize({375, 265});
  input.SetView(pad);
  LevelData data(GameMode::Classic);
  input.Initialize(data);
  input.SetMaxNumber(9);
  int clicks = 0;
  const base::Subscription clicked = input.NumberClick.Subscribe([&](int) { ++clicks; });
  screen.Frame();
  const engine::Node& button = *pad.node().FindDeep("digit_5");
  const base::Vec2 place = engine::WorldToScreen(screen.engine, button.WorldPosition());
  for (auto _ : state) {
    state.PauseTiming();
    screen.engine.GetInput().Press(0, place);
    screen.Frame();
    screen.engine.GetInput().Release(0);
    state.ResumeTiming();
    screen.Frame();
  }
  if (clicks == 0) state.SkipWithError("the button of the digit received no click");
}
BENCHMARK(ReleaseADigit)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game::tests
