// Measures how long the engine takes to prepare a full game screen with about 1,250 glyphs for drawing.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "bench/engine/allocations.h"
#include "bench/engine/picture_builder.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "engine/draw/line.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "tests/support/programs_folder.h"

namespace engine {
namespace {

constexpr int CellsWithNotes = 70;  // all other cells contain a digit
constexpr int BoardLines = 20;
constexpr int Labels = 40;

class GameScreen {
 public:
  GameScreen()
      : engine({.dataFolder = test::SharedTemporaryFolder()}),
        canvas(engine.GetScenes().PersistentRoot().AddChild("canvas")) {
    canvas.Add<Canvas>();
    _font = LoadFont(engine, "font",
                     base::OwnedBytes::FromBytes(
                         *base::ReadFile(base::Path(FONT_FOLDER) / "manrope/Manrope-SemiBold.ttf")));
    AddBoard();
    AddLabels();
    engine.Frame();
  }

  Engine engine;
  Node& canvas;
  test::PictureBuilder picture;
  std::vector<Text*> notes;

 private:
  void AddBoard() {
    constexpr float CellSize = 39, FontSizeOfNotes = 11, FontSizeOfDigit = 28;
    constexpr const char* NotesOfCell =
        "<mspace=12><line-height=12>123\n4<b><#1B57B4>5</color></b>6\n7<#0000>0</color>9";
    Node& board = canvas.AddChild("board");
    for (int i = 0; i < 81; ++i) {
      const Vec2 position{static_cast<float>(i % 9 - 4) * CellSize, static_cast<float>(i / 9 - 4) * CellSize};
      Node& cell = AddBox(board, position, {CellSize, CellSize});
      if (i < CellsWithNotes)
        notes.push_back(&AddText(cell, NotesOfCell, FontSizeOfNotes));
      else
        AddText(cell, "8", FontSizeOfDigit);
    }
    for (int i = 0; i < BoardLines; ++i)
      board.AddChild("line").Add<Line>().SetEnds({0, 0}, {100, static_cast<float>(i)});
  }
  void AddLabels() {
    constexpr int LabelsPerRow = 8;
    constexpr float FontSize = 8;
    for (int i = 0; i < Labels; ++i) {
      const int column = i % LabelsPerRow, row = i / LabelsPerRow;
      const Vec2 position{static_cast<float>(column) * 40 - 160, -250 - static_cast<float>(row) * 30};
      AddText(AddBox(canvas, position, {38, 28}), "Twenty letters and 20", FontSize);
    }
  }
  Node& AddBox(Node& parent, Vec2 position, Vec2 size) {
    Node& node = parent.AddChild("box");
    node.SetPosition(position);
    node.SetSizeDelta(size);
    node.Add<Image>().SetRadius(4);
    return node;
  }
  Text& AddText(Node& parent, std::string_view content, float fontSize) {
    Node& node = parent.AddChild("text");
    node.SetAnchors({{0, 0}, {1, 1}});
    auto& text = node.Add<Text>();
    text.SetFont(_font.get());
    text.SetSize(fontSize);
    text.SetText(content);
    text.SetAlign(AlignX::Center, AlignY::Middle);
    return text;
  }
  std::unique_ptr<Font> _font;
};

// Measures a frame in which nothing has changed, without the graphics driver.
void PrepareUnchangedGameScreen(benchmark::State& state) {
  constexpr double IndicesPerQuad = 6;
  GameScreen screen;
  screen.picture.Build(screen.engine);
  const std::size_t allocationsBefore = CountAllocations();
  for (auto _ : state) screen.picture.Build(screen.engine);
  state.counters["allocations"] = static_cast<double>(CountAllocations() - allocationsBefore);
  const Batches& batches = screen.picture.Batches();
  state.counters["quads"] = static_cast<double>(batches.Indices().size()) / IndicesPerQuad;
  state.counters["calls"] = static_cast<double>(batches.All().size());
}
BENCHMARK(PrepareUnchangedGameScreen)->Unit(benchmark::kMicrosecond);

// Measures a frame in which the whole board moves, so that all positions have to be recalculated.
void PrepareMovingGameScreen(benchmark::State& state) {
  GameScreen screen;
  float x = 0;
  for (auto _ : state) {
    ++x;
    screen.canvas.Find("board")->SetX(x);
    screen.picture.Build(screen.engine);
  }
}
BENCHMARK(PrepareMovingGameScreen)->Unit(benchmark::kMicrosecond);

// Measures a frame in which the text of all notes changes.
void RewriteAllNotes(benchmark::State& state) {
  GameScreen screen;
  const std::array alternatingNotes{"<mspace=12><line-height=12>123\n456\n7<#0000>0</color>9",
                                    "<mspace=12><line-height=12>1<#0000>0</color>3\n456\n789"};
  std::size_t frame = 0;
  for (auto _ : state) {
    ++frame;
    for (Text* text : screen.notes) text->SetText(alternatingNotes[frame % 2]);
    screen.picture.Build(screen.engine);
  }
}
BENCHMARK(RewriteAllNotes)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
