// Measures animations (tweens) and the creation of a screen. Targets: less than 1 ms per frame for 10,000
// running tweens, no allocations in frames in which no tween starts or ends, and less than 10 ms to create a
// full game screen from its layout.
#include <benchmark/benchmark.h>

#include "base/text.h"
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
#include "engine/scene/theme_colours.h"
#include "engine/text/text.h"

namespace engine {
namespace {

constexpr float FrameSeconds = 1 / 60.0f;
constexpr int Endless = -1;  // number of loops

void MoveBackAndForth(Node& node) {
  MoveTo(node, {100, 50}, 1).SetLoops(Endless, LoopKind::BackAndForth);
}

void StepTweens(benchmark::State& state) {
  constexpr int TweenCount = 10'000;
  Engine engine({});
  Node& root = engine.GetScenes().PersistentRoot();
  for (int i = 0; i < TweenCount; ++i) MoveBackAndForth(root.AddChild("node"));
  for (auto _ : state) engine.GetTweens().Step(FrameSeconds, FrameSeconds);
}
BENCHMARK(StepTweens)->Unit(benchmark::kMicrosecond);

// Measures a frame with 100 running sequences of 100 movements each.
void StepSequences(benchmark::State& state) {
  Engine engine({});
  Node& root = engine.GetScenes().PersistentRoot();
  constexpr int SequenceCount = 100, MovementsPerSequence = 100;
  for (int i = 0; i < SequenceCount; ++i) {
    Sequence sequence = engine.GetTweens().AddSequence();
    for (int movement = 0; movement < MovementsPerSequence; ++movement)
      sequence.Join(MoveTo(root.AddChild("node"), {100, 50}, 1));
    sequence.SetLoops(Endless, LoopKind::BackAndForth);
  }
  for (auto _ : state) engine.GetTweens().Step(FrameSeconds, FrameSeconds);
}
BENCHMARK(StepSequences)->Unit(benchmark::kMicrosecond);

class WaitingComponent final : public Component {
 public:
  void OnEnable() override { Start(WaitAgainAndAgain()); }
  void OnUpdate() override { ++_updates; }

 private:
  Routine WaitAgainAndAgain() {
    while (true) co_await Seconds(0.05f);
  }
  int _updates = 0;
};

void RunFrameOfRunningAnimations(benchmark::State& state) {
  Engine engine({});
  for (int i = 0; i < 1000; ++i) {
    Node& node = engine.GetScenes().PersistentRoot().AddChild("node");
    node.Add<WaitingComponent>();
    MoveBackAndForth(node);
  }
  for (int i = 0; i < 10; ++i) engine.Frame();
  const std::size_t allocationsBefore = CountAllocations();
  for (auto _ : state) engine.Frame();
  state.counters["allocations"] = static_cast<double>(CountAllocations() - allocationsBefore);
}
BENCHMARK(RunFrameOfRunningAnimations)->Unit(benchmark::kMicrosecond);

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

std::string CreateScreenLayout() {
  constexpr int ButtonCount = 30;  // the number pad, the tools and the bar
  std::string cells, buttons;
  for (int cell = 0; cell < 81; ++cell)
    cells += base::Format(R"(<use layout="layouts/cell" name="cell_{0}_{1}" position="{0} {1}"/>)", cell % 9,
                          cell / 9);
  for (int button = 0; button < ButtonCount; ++button)
    buttons += base::Format(R"(<node name="button_{0}" size="40 60">
  <Image radius="8" color="@Button"/>
  <Button/>
  <node name="icon"><Image/></node>
  <node name="caption"><Text font="bold" size="13" text="caption" color="@Text"/></node>
</node>)",
                            button);
  return R"(<node name="screen" anchors="fill"><node name="board">)" + cells + "</node>" + buttons +
         "</node>";
}

class WhiteTheme final : public IColourSource {
  std::optional<base::Colour> FindColour(std::string_view, std::string_view) const override {
    return base::Colour::White();
  }
};

struct EngineWithLayouts {
  EngineWithLayouts() : root(engine.GetScenes().PersistentRoot()) {
    RegisterEngineTypes(engine.GetTypes());
    engine.GetTypes().Add<Cell>("Cell");
    engine.SetColours(&theme);
    engine.GetAssets().AddText("layouts/cell", CellLayout);
    engine.GetAssets().AddText("layouts/screen", CreateScreenLayout());
  }
  void DeleteScreens() {
    root.DestroyChildren();
    engine.GetLifecycle().DeleteDestroyedNodes();
  }
  WhiteTheme theme;
  Engine engine{{}};
  Node& root;
};

void CreateGameScreen(benchmark::State& state) {
  EngineWithLayouts game;
  for (auto _ : state) {
    CreateLayout(game.engine, "layouts/screen", &game.root);
    state.PauseTiming();
    game.DeleteScreens();
    state.ResumeTiming();
  }
}
BENCHMARK(CreateGameScreen)->Unit(benchmark::kMicrosecond);

void CopyGameScreen(benchmark::State& state) {
  EngineWithLayouts game;
  Node* const withoutParent = nullptr;
  Node& original = CreateLayout(game.engine, "layouts/screen", withoutParent);
  for (auto _ : state) {
    CopyNode(original, &game.root);
    state.PauseTiming();
    game.DeleteScreens();
    state.ResumeTiming();
  }
  original.Destroy();
}
BENCHMARK(CopyGameScreen)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
