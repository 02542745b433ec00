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

constexpr const char* Leaderboard = R"(
  <node size="343 600">
    <ScrollRectEx content="#rows" horizontal="false" clamped="true"/>
    <RecyclingList> <row value="layouts/controls/row"/> </RecyclingList>
    <node name="rows"/>
  </node>)";

// Scrolls a list up and down by one and a half rows per frame. Each iteration is one frame.
void ScrollAList(benchmark::State& state) {
  engine::Engine engine({.dataFolder = test::SharedTemporaryFolder(), .assetsFolder = test::AssetsFolder()});
  const test::Texts texts(engine);
  engine::Node& canvas = engine.GetScenes().PersistentRoot().AddChild("canvas");
  canvas.Add<engine::Camera>();
  canvas.Add<engine::Canvas>();
  auto& list = *engine::CreateLayoutFromText(engine, Leaderboard, "list", &canvas).Get<RecyclingList>();
  list.Show({.Count = static_cast<int>(state.range(0)), .Fill = [](engine::Node& row, int index) {
               char digits[16];
               row.GetInChildren<engine::Text>()->SetText(
                   {digits, std::to_chars(digits, std::end(digits), 10000 + index).ptr});
             }});

  float step = 78;
  const auto frame = [&] {
    const float wanted = list.ScrollOffset() + step;
    if (wanted < 0 || wanted > list.ContentLength() - list.ViewLength()) step = -step;
    list.SetScrollOffset(wanted);
    engine.Frame();
  };
  for (int warming = 0; warming < 200; ++warming) frame();
  const std::size_t before = CountAllocations();
  for (auto _ : state) frame();
  const std::size_t allocations = CountAllocations() - before;
  state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(ScrollAList)->ArgName("rows")->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace ui
