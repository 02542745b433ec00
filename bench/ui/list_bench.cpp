#include <benchmark/benchmark.h>

#include <charconv>

#include "bench/engine/allocations.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/camera.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"
#include "tests/support/texts.h"
#include "ui/lists/recycling_list.h"

namespace ui {
namespace {

constexpr const char* ListLayout = R"(
  <node size="343 600">
    <ScrollRectEx content="#rows" horizontal="false" clamped="true"/>
    <RecyclingList> <row value="layouts/controls/row"/> </RecyclingList>
    <node name="rows"/>
  </node>)";

RecyclingList& CreateList(engine::Engine& engine) {
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<engine::Camera>();
  canvas.Add<engine::Canvas>();
  return *engine::CreateLayoutFromText(engine, ListLayout, "list", &canvas).Get<RecyclingList>();
}

void ShowRowNumber(engine::Node& row, int index) {
  char digits[16];  // doesn't allocate memory
  const char* const end = std::to_chars(digits, std::end(digits), 10000 + index).ptr;
  row.GetInChildren<engine::Text>()->SetText({digits, end});
}

// Scrolls a list up and down by one and a half rows per frame. Each iteration is one frame.
void ScrollList(benchmark::State& state) {
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  const test::Texts texts(engine);
  RecyclingList& list = CreateList(engine);
  const int rowCount = static_cast<int>(state.range(0));
  list.Show({.Count = rowCount, .Fill = ShowRowNumber});

  constexpr int WarmUpFrames = 200;
  float scrollStep = 78;
  const auto scrollForOneFrame = [&] {
    const float newOffset = list.ScrollOffset() + scrollStep;
    const bool isBeyondEnd = newOffset < 0 || newOffset > list.ContentLength() - list.ViewLength();
    if (isBeyondEnd) scrollStep = -scrollStep;
    list.SetScrollOffset(newOffset);
    engine.Frame();
  };
  for (int i = 0; i < WarmUpFrames; ++i) scrollForOneFrame();
  const std::size_t allocationsBefore = CountAllocations();
  for (auto _ : state) scrollForOneFrame();
  state.counters["allocations"] = static_cast<double>(CountAllocations() - allocationsBefore);
}
BENCHMARK(ScrollList)->ArgName("rows")->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace ui
