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
std::string CreateSettingsLayout() {
  constexpr int CardCount = 3, SettingsPerCard = 5;
  std::string settings, cards;
  for (int i = 0; i < SettingsPerCard; ++i)
    settings +=
        "<use layout='layouts/controls/switch_row'><LocalizedText of='#label' key='settings_sounds'/></use>";
  for (int i = 0; i < CardCount; ++i) cards += "<use layout='layouts/controls/card'>" + settings + "</use>";
  return "<use layout='layouts/controls/window'><node of='#pane/list'>" + cards + "</node></use>";
}

engine::Node& AddCanvas(engine::Engine& engine) {
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<engine::Camera>();
  canvas.Add<engine::Canvas>();
  return canvas;
}

// Measures how long it takes to open a window, including its first frame. If the argument is 1, its layouts
// aren't cached.
void OpenWindowWithSettings(benchmark::State& state) {
  const bool isFirstTime = state.range(0) == 1;
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  const test::Texts texts(engine);
  engine::Node& canvas = AddCanvas(engine);
  engine::Node* const withoutParent = nullptr;
  const std::string layout = CreateSettingsLayout();
  engine::Node& original = engine::CreateLayoutFromText(engine, layout, "window", withoutParent);
  const engine::Template windowTemplate(original);
  for (auto _ : state) {
    engine::Node& window = isFirstTime ? engine::CreateLayoutFromText(engine, layout, "window", &canvas)
                                       : windowTemplate.Make(canvas);
    engine.Frame();
    state.PauseTiming();
    window.Destroy();
    engine.Frame();
    state.ResumeTiming();
  }
  original.Destroy();
}
BENCHMARK(OpenWindowWithSettings)->ArgName("first")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// Measures how long it takes to switch the language while five windows are open.
void SwitchLanguage(benchmark::State& state) {
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  test::Texts texts(engine);
  engine::Node& canvas = AddCanvas(engine);
  constexpr int WindowCount = 5;
  for (int i = 0; i < WindowCount; ++i) {
    const bool isTopmost = i == WindowCount - 1;
    engine::CreateLayoutFromText(engine, CreateSettingsLayout(), "window", &canvas).SetActive(isTopmost);
  }
  engine.Frame();
  bool isGerman = false;
  for (auto _ : state) {
    isGerman = !isGerman;
    texts.localization.SetLanguage(isGerman ? "de" : "en");
    engine.Frame();
  }
}
BENCHMARK(SwitchLanguage)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ui
