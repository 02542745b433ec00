#include <benchmark/benchmark.h>

#include "engine/canvas/canvas.h"
#include "engine/draw/camera.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"
#include "tests/support/texts.h"

namespace ui {
namespace {

// Returns the layout of a window with three cards of five settings each.
std::string SettingsWindow() {
  std::string cards;
  for (int card = 0; card < 3; ++card) {
    cards += "<use layout='layouts/controls/card'>";
    for (int row = 0; row < 5; ++row)
      cards +=
          "<use layout='layouts/controls/switch_row'><LocalizedText of='#label' "
          "key='settings_sounds'/></use>";
    cards += "</use>";
  }
  return "<use layout='layouts/controls/window'><node of='#pane/list'>" + cards + "</node></use>";
}

// Measures how long it takes to open a window, including its first frame. If the argument is 1, the window's
// layouts are read again, as if it was opened for the first time.
void OpenSettings(benchmark::State& state) {
  const bool isFirstTime = state.range(0) == 1;
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  const test::Texts texts(engine);
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<engine::Camera>();
  canvas.Add<engine::Canvas>();

  const std::string layout = SettingsWindow();
  engine::Node& original = engine::CreateLayoutFromText(engine, layout, "window", nullptr);
  const engine::Template window(original);
  for (auto _ : state) {
    engine::Node& made =
        isFirstTime ? engine::CreateLayoutFromText(engine, layout, "window", &canvas) : window.Make(canvas);
    engine.Frame();
    state.PauseTiming();
    made.Destroy();
    engine.Frame();
    state.ResumeTiming();
  }
  original.Destroy();
}
BENCHMARK(OpenSettings)->ArgName("first")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// Measures how long it takes to switch the language while five windows are open, of which only the topmost is
// visible.
void SwitchTheLanguage(benchmark::State& state) {
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  test::Texts texts(engine);
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<engine::Camera>();
  canvas.Add<engine::Canvas>();
  for (int i = 0; i < 5; ++i)
    engine::CreateLayoutFromText(engine, SettingsWindow(), "window", &canvas).SetActive(i == 4);
  engine.Frame();
  bool isGerman = false;
  for (auto _ : state) {
    isGerman = !isGerman;
    texts.localization.SetLanguage(isGerman ? "de" : "en");
    engine.Frame();
  }
}
BENCHMARK(SwitchTheLanguage)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ui
