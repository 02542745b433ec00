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

// A list of 100 rows with seven cells each. Each cell contains a picture.
struct ScreenWithList {
  static constexpr int Rows = 100, CellsPerRow = 7;
  ScreenWithList() {
    Node& list = canvas.AddChild("list");
    canvas.Add<Canvas>();
    list.Add<Column>().SetSettings({.spacing = 4});
    list.Add<SizeFitter>().height = SizeFitter::Kind::Preferred;
    for (int rowIndex = 0; rowIndex < Rows; ++rowIndex) {
      Node& row = list.AddChild("row");
      row.Add<Row>().SetSettings({.padding = {8, 8, 4, 4}});
      for (int cellIndex = 0; cellIndex < CellsPerRow; ++cellIndex) {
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
  ScreenWithList screen;
  for (auto _ : state) LayoutNow(screen.canvas);
}
BENCHMARK(LayOutWholeScreen)->Unit(benchmark::kMicrosecond);

void ResizeOneRow(benchmark::State& state) {
  ScreenWithList screen;
  auto& cellInMiddle =
      *screen.canvas
           .GetAllInChildren<LayoutElement>()[ScreenWithList::Rows * ScreenWithList::CellsPerRow / 2];
  bool isTall = false;
  for (auto _ : state) {
    isTall = !isTall;
    cellInMiddle.SetPreferred({40, isTall ? 41.0f : 30.0f});
    screen.engine.GetLayout().UpdateMarked();
  }
}
BENCHMARK(ResizeOneRow)->Unit(benchmark::kMicrosecond);

void UpdateUnchangedLayout(benchmark::State& state) {
  ScreenWithList screen;
  for (auto _ : state) screen.engine.GetLayout().UpdateMarked();
}
BENCHMARK(UpdateUnchangedLayout);

void FindTouchedNode(benchmark::State& state) {
  ScreenWithList screen;
  const Vec2 touchedPixel{540, 5};
  for (auto _ : state) benchmark::DoNotOptimize(screen.engine.GetInput().FindTarget(touchedPixel));
}
BENCHMARK(FindTouchedNode)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
