#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/engine_types.h"
#include "engine/scene/scenes.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"
#include "ui/themes/game_theme_manager.h"

namespace ui {
namespace {

// Measures how long it takes to switch the theme while five windows with 100 rows each are open.
void SwitchTheme(benchmark::State& state) {
  const base::Path folder = test::SharedTemporaryFolder() / "themes";
  engine::Engine engine({.dataFolder = folder, .assetsFolder = test::AssetsFolder()});
  engine::RegisterEngineTypes(engine.GetTypes());
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  core::GlobalSettingsSerializationController settings(folder / "global_settings.dat", preferences, false);
  const PaletteDictionary palettes = PaletteDictionary::Load(engine);
  ThemeManager modules(store, ThemesCatalog::Load(engine, palettes));
  GameThemeManager themes(engine, settings, modules, palettes);

  constexpr int RowCount = 100, WindowCount = 5;
  std::string rows;
  for (int i = 0; i < RowCount; ++i)
    rows +=
        "<node><Row/><Image radius='18' color='@Settings_HeaderColor'/>"
        "<node><Image radius='18' soft='14' color='@ButtonShadowColor' target='false'/></node>"
        "<node><Image picture='icons/star' color='@UiElements:me_window_button_chevron'/></node>"
        "<node><Text font='fonts/manrope-bold' text='Daily challenge' color='@Settings_TextColor'/></node>"
        "<node><Text font='fonts/manrope-medium' text='12 of 31' "
        "color='@UiElements:me_window_description'/></node>"
        "</node>";
  const std::string layout = "<node><Canvas/><node anchors='fill'><Column/>" + rows + "</node></node>";
  for (int i = 0; i < WindowCount; ++i) {
    const bool isTopmost = i == WindowCount - 1;
    engine::CreateLayoutFromText(engine, layout, "window", &engine.GetScenes().PersistentRoot())
        .SetActive(isTopmost);
  }
  engine.Frame();

  bool isDark = false;
  for (auto _ : state) {
    isDark = !isDark;
    themes.SetTheme(isDark ? ThemeState::Black : ThemeState::White);
    engine.Frame();
  }
}
BENCHMARK(SwitchTheme)->Unit(benchmark::kMillisecond);

void LoadPalettes(benchmark::State& state) {
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  for (auto _ : state) {
    const PaletteDictionary palettes = PaletteDictionary::Load(engine);
    benchmark::DoNotOptimize(ThemesCatalog::Load(engine, palettes));
  }
}
BENCHMARK(LoadPalettes)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ui
