// Measures how long it takes to open a package and load its large picture, and to load the complete font for
// a glyph that isn't in the prebuilt fonts.
#include <benchmark/benchmark.h>

#include "engine/text/font.h"
#include "tests/support/folders.h"
#include "tests/support/made_pack.h"
#include "tests/support/programs_folder.h"
#include "ui/packs/pack.h"

namespace {

engine::EngineSettings PackBenchSettings() {
  return {.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()};
}

void MountPackAndLoadPicture(benchmark::State& state) {
  engine::Engine engine(PackBenchSettings());
  const base::Path file = test::SharedTemporaryFolder() / "bench.pack";
  const std::string largePicture = *engine.GetAssets().ReadText("illustrations/pause-cup");
  base::WriteFileSafely(file, test::CreatePack({{"cup.png", largePicture}}));
  for (auto _ : state) {
    const auto pack = ui::Pack::Mount(engine, file);
    benchmark::DoNotOptimize(engine.GetAssets().Find<engine::Picture>(pack->NameOf("cup")));
  }
}
BENCHMARK(MountPackAndLoadPicture)->Unit(benchmark::kMillisecond);

void LoadFirstCharacterOfCompleteFont(benchmark::State& state) {
  engine::Engine engine(PackBenchSettings());
  const engine::Font& font = *engine.GetAssets().Find<engine::Font>("fonts/manrope-bold");
  for (auto _ : state) {
    std::vector<engine::ShapedGlyph> glyphs;
    font.Shape(U"鷗", {}, glyphs);
    benchmark::DoNotOptimize(&glyphs[0].font->GetGlyph(glyphs[0].glyph));
    state.PauseTiming();
    for (const char* completeFont : {"fonts/whole/NotoSansCJK-Regular", "fonts/whole/NotoSansCJK-Bold"})
      engine.GetAssets().Unload(completeFont);
    state.ResumeTiming();
  }
}
BENCHMARK(LoadFirstCharacterOfCompleteFont)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
