// Measures how long the engine takes to prepare a full game screen for drawing. The screen has about 1,500
// glyphs. It consists of a number pad, a bar and 81 cells, most of them with nine notes.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "bench/engine/allocations.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "engine/draw/image.h"
#include "engine/draw/line.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "tests/support/programs_folder.h"

namespace engine {
namespace {

constexpr int Notes = 70;  // cells with notes; all other cells contain a digit
constexpr int Labels = 40;

class GameScreen {
 public:
  GameScreen()
      : engine({.dataFolder = test::SharedTemporaryFolder()}),
        canvas(engine.GetScenes().PersistentRoot().AddChild("canvas")) {
    canvas.Add<Canvas>();
    _font =
        LoadFont(engine, "font", *base::ReadFile(base::Path(FONT_FOLDER) / "manrope/Manrope-SemiBold.ttf"));
    Node& board = canvas.AddChild("board");
    for (int i = 0; i < 81; ++i) {
      const Vec2 place{static_cast<float>(i % 9 - 4) * 39, static_cast<float>(i / 9 - 4) * 39};
      Node& cell = Box(board, place, {39, 39});
      const std::string notes =
          "<mspace=12><line-height=12>123\n4<b><#1B57B4>5</color></b>6\n7<#0000>0</color>9";
      Text& text = Write(cell, i < Notes ? notes : "8", i < Notes ? 11 : 28);
      if (i < Notes) this->notes.push_back(&text);
    }
    for (int i = 0; i < 20; ++i)
      board.AddChild("line").Add<Line>().SetEnds({0, 0}, {100, static_cast<float>(i)});
    for (int i = 0; i < Labels; ++i)
      Write(Box(canvas, {static_cast<float>(i % 8) * 40 - 160, -250 - static_cast<float>(i / 8) * 30},
                {38, 28}),
            "Twenty letters and 20", 8);
    engine.Frame();
  }

  void Prepare() {
    order.Collect(engine);
    batches.Build(order, {216, 0, 0, 216, 540, 1080}, {1080, 2160});
  }

  Engine engine;
  Node& canvas;
  DrawOrder order;
  Batches batches;
  std::vector<Text*> notes;

 private:
  Node& Box(Node& parent, Vec2 place, Vec2 size) {
    Node& node = parent.AddChild("box");
    node.SetPosition(place);
    node.SetSizeDelta(size);
    node.Add<Image>().SetRadius(4);
    return node;
  }
  Text& Write(Node& parent, std::string_view content, float size) {
    Node& node = parent.AddChild("text");
    node.SetAnchors({{0, 0}, {1, 1}});
    auto& text = node.Add<Text>();
    text.SetFont(_font.get());
    text.SetSize(size);
    text.SetText(content);
    text.SetAlign(AlignX::Center, AlignY::Middle);
    return text;
  }
  std::unique_ptr<Font> _font;
};

// Measures a frame in which nothing has changed, without the graphics driver.
void FullGameScreen(benchmark::State& state) {
  GameScreen screen;
  screen.Prepare();
  const std::size_t before = CountAllocations();
  for (auto _ : state) screen.Prepare();
  state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
  state.counters["quads"] = static_cast<double>(screen.batches.Indices().size()) / 6;
  state.counters["calls"] = static_cast<double>(screen.batches.All().size());
}
BENCHMARK(FullGameScreen)->Unit(benchmark::kMicrosecond);

// Measures a frame in which the whole board moves, so that all positions have to be calculated again.
void FullGameScreenMoving(benchmark::State& state) {
  GameScreen screen;
  float x = 0;
  for (auto _ : state) {
    screen.canvas.Find("board")->SetX(x += 1);
    screen.Prepare();
  }
}
BENCHMARK(FullGameScreenMoving)->Unit(benchmark::kMicrosecond);

// Measures a frame in which the text of all notes changes. The engine then has to read the tags, shape the
// glyphs and lay out the lines again.
void AllNotesRewritten(benchmark::State& state) {
  GameScreen screen;
  const std::array texts{"<mspace=12><line-height=12>123\n456\n7<#0000>0</color>9",
                         "<mspace=12><line-height=12>1<#0000>0</color>3\n456\n789"};
  std::size_t turn = 0;
  for (auto _ : state) {
    ++turn;
    for (Text* text : screen.notes) text->SetText(texts[turn % 2]);
    screen.Prepare();
  }
}
BENCHMARK(AllNotesRewritten)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
