// Measures animations (tweens) and how long it takes to create a screen. Targets: 10,000 running tweens take
// less than 1 ms per frame. A frame in which no tween starts or ends allocates no memory. Creating a full
// game screen from its layout takes less than 10 ms.
#include <benchmark/benchmark.h>

#include "bench/engine/allocations.h"
#include "engine/content/assets.h"
#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/engine_types.h"
#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "engine/scene/node_lifecycle.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"

namespace engine {
namespace {

void StepTweens(benchmark::State& state) {
  Engine engine({});
  Node& root = engine.GetScenes().PersistentRoot();
  for (int i = 0; i < 10000; ++i) {
    Node& node = root.AddChild("node");
    MoveTo(node, {100, 50}, 1).SetLoops(-1, LoopKind::BackAndForth);
  }
  for (auto _ : state) engine.GetTweens().Step(1 / 60.0f, 1 / 60.0f);
}
BENCHMARK(StepTweens)->Unit(benchmark::kMicrosecond);

// Measures a frame with 100 running sequences of 100 movements each.
void StepSequences(benchmark::State& state) {
  Engine engine({});
  Node& root = engine.GetScenes().PersistentRoot();
  for (int i = 0; i < 100; ++i) {
    Sequence sequence = engine.GetTweens().AddSequence();
    for (int k = 0; k < 100; ++k) sequence.Join(MoveTo(root.AddChild("node"), {100, 50}, 1));
    sequence.SetLoops(-1, LoopKind::BackAndForth);
  }
  for (auto _ : state) engine.GetTweens().Step(1 / 60.0f, 1 / 60.0f);
}
BENCHMARK(StepSequences)->Unit(benchmark::kMicrosecond);

class Ticking final : public Component {
 public:
  void OnEnable() override { Start(Tick()); }
  void OnUpdate() override { ++_updates; }

 private:
  Routine Tick() {
    while (true) co_await Seconds(0.05f);
  }
  int _updates = 0;
};

void QuietFrame(benchmark::State& state) {
  Engine engine({});
  for (int i = 0; i < 1000; ++i) {
    Node& node = engine.GetScenes().PersistentRoot().AddChild("node");
    node.Add<Ticking>();
    MoveTo(node, {100, 50}, 1).SetLoops(-1, LoopKind::BackAndForth);
  }
  for (int i = 0; i < 10; ++i) engine.Frame();
  const std::size_t before = CountAllocations();
  for (auto _ : state) engine.Frame();
  state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(QuietFrame)->Unit(benchmark::kMicrosecond);

class Cell final : public Component {
 public:
  void Describe(Fields& fields) override {
    fields("digit", _digit);
    fields("notes", _notes);
    fields("background", _background);
  }

 private:
  Ref<Text> _digit, _notes;
  Ref<Image> _background;
};

constexpr const char* CellLayout = R"(<node name="cell" size="1.03 1.03">
  <Image color="@Board_CellColors"/>
  <Cell digit="#digit" notes="#notes" background="#cell"/>
  <node name="digit" anchors="fill">
    <Text font="board" size="7.4" align="center middle" color="@Board_NumberColors"/>
  </node>
  <node name="notes" anchors="fill" insets="0.1">
    <Text font="board" size="3" align="center middle" color="@Board_NoteColors"/>
  </node>
  <node name="overlay" anchors="fill" active="false"><Image color="#FFFFFF00"/></node>
</node>)";

std::string ScreenLayout() {
  std::string text = "<node name=\"screen\" anchors=\"fill\"><node name=\"board\">";
  for (int i = 0; i < 81; ++i)
    text += "<use layout=\"layouts/cell\" name=\"cell_" + std::to_string(i % 9) + "_" +
            std::to_string(i / 9) + "\" position=\"" + std::to_string(i % 9) + " " + std::to_string(i / 9) +
            "\"/>";
  text += "</node>";
  for (int i = 0; i < 30; ++i)  // the number pad, the tools and the bar
    text += "<node name=\"button_" + std::to_string(i) +
            "\" size=\"40 60\"><Image radius=\"8\" color=\"@Button\"/><Button/><node "
            "name=\"icon\"><Image/></node>"
            "<node name=\"caption\"><Text font=\"bold\" size=\"13\" text=\"caption\" "
            "color=\"@Text\"/></node></node>";
  return text + "</node>";
}

class Theme final : public IColourSource {
  std::optional<base::Colour> FindColour(std::string_view, std::string_view) const override {
    return base::Colour::White();
  }
};

struct MovingScreen {
  MovingScreen() : root(engine.GetScenes().PersistentRoot()) {
    RegisterEngineTypes(engine.GetTypes());
    engine.GetTypes().Add<Cell>("Cell");
    engine.SetColours(&theme);
    engine.GetAssets().AddText("layouts/cell", CellLayout);
    engine.GetAssets().AddText("layouts/screen", ScreenLayout());
  }
  void Clear() {
    root.DestroyChildren();
    engine.GetLifecycle().DeleteDestroyedNodes();
  }
  Theme theme;
  Engine engine{{}};
  Node& root;
};

void MakeGameScreen(benchmark::State& state) {
  MovingScreen screen;
  for (auto _ : state) {
    CreateLayout(screen.engine, "layouts/screen", &screen.root);
    state.PauseTiming();
    screen.Clear();
    state.ResumeTiming();
  }
}
BENCHMARK(MakeGameScreen)->Unit(benchmark::kMicrosecond);

void CopyGameScreen(benchmark::State& state) {
  MovingScreen screen;
  Node& original = CreateLayout(screen.engine, "layouts/screen", nullptr);
  for (auto _ : state) {
    CopyNode(original, &screen.root);
    state.PauseTiming();
    screen.Clear();
    state.ResumeTiming();
  }
  original.SetParent(&screen.root);
}
BENCHMARK(CopyGameScreen)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
