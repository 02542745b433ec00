// Plays the real game as a person does: taps what they see, by its name, and reads what stands there.
//
//   class PauseTest : public test::PlayedLevel {};
//   TEST_F(PauseTest, …) { Open("classic easy"); Tap("pause"); EXPECT_TRUE(Sees("Paused")); }
#pragma once

#include "app/open_level.h"
#include "base/text.h"
#include "game/core/board/i_board_model.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/level_provider.h"
#include "tests/app/started_game.h"
#include "tests/support/events.h"
#include "tools/drive/driver.h"
#include "tools/drive/screen.h"
#include "ui/windows/windows_manager.h"

namespace test {

class LevelPlayer {
 public:
  explicit LevelPlayer(engine::Engine& engine) : _played(engine), _driver(engine) {}

  // Commands of the driver. One that is refused fails the test.
  void Do(const std::string& command) {
    const std::string answer = _driver.Run(command);
    EXPECT_NE(answer.find("\"ok\":true"), std::string::npos) << command << ": " << answer;
  }
  bool IsRefused(const std::string& command) {
    return _driver.Run(command).find("\"ok\":true") == std::string::npos;
  }
  void Wait(double seconds) { Do("wait " + std::to_string(seconds)); }
  void Tap(const std::string& name) { Do("tap " + name); }

  bool Sees(const std::string& text) const {
    const auto texts = drive::Screen(_played).Texts();
    return std::ranges::find(texts, text) != texts.end();
  }
  // What stands on the node of that name; empty when it can't be seen.
  std::string Read(const std::string& name) const {
    const drive::Screen screen(_played);
    const engine::Node* node = screen.Find(name);
    if (!node) return {};
    for (const drive::SeenNode& seen : screen.Nodes(node))
      if (!seen.text.empty()) return seen.text;
    return {};
  }

  base::Rect PlaceOf(const std::string& name) const {
    const drive::Screen screen(_played);
    const engine::Node* node = screen.Find(name);
    EXPECT_TRUE(node) << name;
    return node ? screen.Nodes(node)[0].place : base::Rect();
  }

  // Of a time such as "01:05".
  int Seconds(const std::string& name) const {
    const std::string time = Read(name);
    const auto colon = time.find(':');
    return std::stoi(time.substr(0, colon)) * 60 + std::stoi(time.substr(colon + 1));
  }

  // --- the board; cells count from the upper left
  static std::string CellName(int cell) {
    return "cell_" + std::to_string(cell % 9) + "_" + std::to_string(cell / 9);
  }
  int DigitAt(int cell) const {
    const std::string digit = Read(CellName(cell) + "/digit");
    return digit.empty() ? 0 : std::stoi(digit);
  }
  void Enter(int cell, int digit) {
    Tap(CellName(cell));
    Tap("digit_" + std::to_string(digit));
  }

 private:
  engine::Engine& _played;
  drive::Driver _driver;
};

class PlayedLevel : public StartedGame, public LevelPlayer {
 protected:
  explicit PlayedLevel(engine::EngineSettings settings = {})
      : StartedGame(std::move(settings)), LevelPlayer(_engine) {}

  // A new level, as in the driver: "killer hard". The player can begin when this returns.
  void Open(const std::string& level, std::string_view script = {}) {
    StartInMenu(script);
    Do("start " + level);
    Wait(1);
  }
  void StartInMenu(std::string_view script = {}, app::StartOptions options = {}) {
    Start(script, std::move(options));
    while (Scene() != "Menu") RunFrames(1);
    Wait(0.5);
    // Cells that fill by themselves and explained hints would get in the way of most tests.
    for (const auto item : {base::SettingsItemType::Autocomplete, base::SettingsItemType::SmartHint})
      Get<base::ISettings>().SetValue(item, false);
  }
  // A new game of a puzzle that the test has made, or that belongs to a feature.
  void Open(game::LevelConfig level, std::shared_ptr<game::ILevelMetaInfo> info = {}) {
    Get<game::StartLevelController>().LoadSavedGame({.Level = std::move(level)}, std::move(info), "", "",
                                                    false);
    Wait(1);
  }
  // An easy puzzle of which only the first cells are left to solve.
  static game::LevelConfig NearlySolved(int openCells = 1) {
    game::LevelConfig level = *Get<game::LevelProviders>().Default.TryGetLevelData(
        base::GameMode::Classic, base::LevelDifficulty::Easy, base::GameType::Default);
    for (int i = 0; i < level.CellCount(); ++i) level.CellsVisibilityData[i] = i >= openCells;
    return level;
  }
  void Lose() {
    const auto cells = OpenCells();
    for (const int cell : {0, 1, 2}) Enter(cells[cell], Wrong(cells[cell]));
  }
  bool IsTimerRunning() {
    const std::string time = Read("timer");
    Wait(1.7);  // it ticks once a second, and what it shows is rounded
    return Read("timer") != time;
  }
  // The process ends at once, and another one is started a minute later.
  template <class Then>
  void KillAndStart(Then then, const std::function<void(engine::Engine&)>& prepare = {}) {
    engine::EngineSettings settings = _engine.Settings();
    settings.now = _engine.GetRuntime().clock->UtcNow().AddSeconds(60);
    engine::Engine next(settings);
    next.GetRenderer().DrawOnlyWhenRead(true);
    if (prepare) prepare(next);
    StartPlainGame(next);
    LevelPlayer player(next);
    player.Wait(4);
    then(player);
  }

  template <class T>
  static void Bind(T& feature) {
    core::ProjectContext::Current()->Services().BindExisting<T>(feature);
  }
  static std::string Top() {
    const auto* top = Get<ui::WindowsManager>().GetTop();
    return top ? top->ScreenId() : "";
  }

  static const game::LevelConfig& Level() { return Get<game::CrossSceneData>().Config; }
  static int Answer(int cell) { return Level().CellsData[cell]; }
  static int Wrong(int cell) { return Answer(cell) % 9 + 1; }
  static std::vector<int> OpenCells() {
    std::vector<int> cells;
    for (int i = 0; i < Level().CellCount(); ++i)
      if (Level().CellsVisibilityData[i] == 0) cells.push_back(i);
    return cells;
  }
};

}  // namespace test
