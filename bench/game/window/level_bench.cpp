// Measures how much CPU time a level takes on the main thread. Runs the core game without the graphics
// driver.
#include <benchmark/benchmark.h>

#include "app/open_level.h"
#include "app/start_game.h"
#include "core/services/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/support/folders.h"
#include "tests/support/plain_game.h"
#include "tests/support/programs_folder.h"
#include "tests/support/thread_clock.h"
#include "ui/views/global_fade.h"

namespace game {
namespace {

using core::ProjectContext;

class StartedGame {
 public:
  StartedGame() {
    engine.GetRenderer().DrawOnlyWhenRead(true);
    test::StartCoreGame(engine);
    for (int i = 0; i < 240; ++i) Frame();
    // Draw once, so that the benchmarks don't include the initialisation of the graphics driver. A real game
    // has drawn many frames by now.
    engine.GetRenderer().ReadScreen();
  }
  ~StartedGame() {
    engine.GetScenes().CloseAll();
    std::filesystem::remove_all(engine.Settings().dataFolder);
  }
  // Runs one frame and returns its CPU time in seconds.
  double Frame() {
    const double before = test::ThreadSeconds();
    engine.Frame();
    order.Collect(engine);
    batches.Build(order, {216, 0, 0, 216, 540, 1080}, {1080, 2160});
    return test::ThreadSeconds() - before;
  }
  // Opens a level. Returns the CPU time of all frames in which the screen is completely hidden by the fade
  // between scenes.
  double OpenLevel(base::GameMode mode) {
    const auto& fade = *ui::GlobalFade::Instance()->node().GetInChildren<engine::Image>();
    app::OpenLevel(mode, base::LevelDifficulty::Hard);
    double secondsCovered = 0;
    for (int i = 0; i < 60; ++i) {
      const bool isClosed = fade.Alpha() == 1;
      const double frame = Frame();
      if (isClosed) secondsCovered += frame;
    }
    return secondsCovered;
  }
  BoardController& Board() {
    const engine::Node& scene = engine.GetScenes().Find("ClassicGameScene")->Root();
    return scene.GetInChildren<BoardScene>()->Level()->BoardController();
  }

  engine::Engine engine{
      {.dataFolder = test::SharedTemporaryFolder() / "level", .assetsFolder = test::AssetsFolder()}};
  engine::DrawOrder order;
  engine::Batches batches;
};

// Opens a level. Target: less than 50 ms.
void OpenALevel(benchmark::State& state) {
  StartedGame game;
  for (auto _ : state) state.SetIterationTime(game.OpenLevel(static_cast<base::GameMode>(state.range(0))));
}
BENCHMARK(OpenALevel)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseManualTime();

// Measures the time from the release of a number button until the new frame is ready, including saving. The
// digit completes its row and is removed from the notes around it. All other empty cells are full of notes.
// Target: less than 2 ms.
void AMoveWithNotesAndAWave(benchmark::State& state) {
  StartedGame game;
  ProjectContext::Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, false);
  game.OpenLevel(base::GameMode::Classic);
  BoardController& board = game.Board();
  const auto model = board.Model();
  const std::vector<int>& answers = model->Config().CellsData;
  int last = 0;
  while (model->Cells().GetCell(last) != 0) ++last;
  for (int cell = last + 1; cell < 81; ++cell) {
    if (model->Cells().GetCell(cell) != 0) continue;
    if (cell / 9 == last / 9)
      board.TrySetValue({cell % 9, cell / 9}, answers[cell], false);
    else
      model->Edits().SetEditsBits({cell % 9, cell / 9}, 0x3FE);
  }
  bool isComplete = false;
  int removedNotes = 0;
  const base::Subscription watching = model->CellChanged.Subscribe([&](const CellChangedMeta& meta) {
    isComplete |= Has(meta.Type, EventType::HLineComplete);
    removedNotes += model->Cells().IndexOf(meta.CellPosition) != last;
  });
  const engine::Node& window = game.engine.GetScenes().Find("Game")->Root();
  const engine::Node& button = *window.FindDeep("digit_" + std::to_string(answers[last]));
  for (auto _ : state) {
    board.View().Cells().CellClick.Invoke({last % 9, last / 9});
    game.engine.GetInput().Press(0, engine::WorldToScreen(game.engine, button.WorldPosition()));
    for (int i = 0; i < 90; ++i) game.Frame();  // until the previous animation has ended
    isComplete = false;
    removedNotes = 0;
    game.engine.GetInput().Release(0);
    state.SetIterationTime(game.Frame());
    if (!isComplete || removedNotes == 0)
      return state.SkipWithError("the move did not have all expected effects");
    model->Undo();
  }
}
BENCHMARK(AMoveWithNotesAndAWave)->Unit(benchmark::kMillisecond)->Iterations(100)->UseManualTime();

// Measures the slowest frame while a level is played to the end, including the win screen. Target: less than
// 16 ms.
void WorstFrameOfAGame(benchmark::State& state) {
  StartedGame game;
  double worst = 0;
  for (auto _ : state) {
    game.OpenLevel(base::GameMode::Classic);
    const LevelConfig level = ProjectContext::Get<CrossSceneData>().Config;
    BoardController& board = game.Board();
    worst = 0;
    for (int cell = 0; cell < level.CellCount(); ++cell) {
      if (board.Model()->Cells().GetCell(cell) != 0) continue;
      board.View().Cells().CellClick.Invoke({cell % 9, cell / 9});
      worst = std::max(worst, game.Frame());
      board.TrySetValue({cell % 9, cell / 9}, level.CellsData[cell], false);
      for (int i = 0; i < 30; ++i) worst = std::max(worst, game.Frame());
    }
    for (int i = 0; i < 600; ++i) worst = std::max(worst, game.Frame());
    state.SetIterationTime(worst);
  }
}
BENCHMARK(WorstFrameOfAGame)->Unit(benchmark::kMillisecond)->Iterations(3)->UseManualTime();

}  // namespace
}  // namespace game
