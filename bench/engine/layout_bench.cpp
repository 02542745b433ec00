#include <benchmark/benchmark.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/groups.h"
#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "tests/support/programs_folder.h"

namespace engine {
namespace {

// A list of 100 rows with 15 nodes each, like a full menu.
struct Screen {
  Screen() {
    Node& list = canvas.AddChild("list");
    canvas.Add<Canvas>();
    list.Add<Column>().spacing = 4;
    list.Add<SizeFitter>().height = SizeFitter::Kind::Preferred;
    for (int i = 0; i < 100; ++i) {
      Node& row = list.AddChild("row");
      row.Add<Row>().padding = {8, 8, 4, 4};
      for (int j = 0; j < 7; ++j) {
        Node& cell = row.AddChild("cell");
        cell.Add<LayoutElement>().SetPreferred({40, 30});
        Node& picture = cell.AddChild("picture");
        picture.SetAnchors({{0, 0}, {1, 1}});
        picture.Add<Image>();
      }
    }
    engine.Frame();
  }
  Engine engine{{.dataFolder = test::SharedTemporaryFolder()}};
  Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
};

void LayOutWholeScreen(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) LayoutNow(screen.canvas);
}
BENCHMARK(LayOutWholeScreen)->Unit(benchmark::kMicrosecond);

void ResizeOneRow(benchmark::State& state) {
  Screen screen;
  auto& element = *screen.canvas.GetAllInChildren<LayoutElement>()[350];
  float height = 30;
  for (auto _ : state) {
    element.SetPreferred({40, height = 71 - height});
    screen.engine.GetLayout().UpdateMarked();
  }
}
BENCHMARK(ResizeOneRow)->Unit(benchmark::kMicrosecond);

void StillLayout(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) screen.engine.GetLayout().UpdateMarked();
}
BENCHMARK(StillLayout);

void FindWhatAFingerHits(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) benchmark::DoNotOptimize(screen.engine.GetInput().FindTarget({540, 5}));
}
BENCHMARK(FindWhatAFingerHits)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
