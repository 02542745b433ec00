// Plays the real game as a person does: taps what he sees, by its name, and reads what stands there.
//
//   class PauseTest : public test::PlayedLevel {};
//   TEST_F(PauseTest, …) { Open("classic easy"); Tap("pause"); EXPECT_TRUE(Sees("Paused")); }
#pragma once

#include "app/open_level.h"
#include "base/text.h"
#include "game/core/i_board_model.h"
#include "game/flow/cross_scene_data.h"
#include "tests/app/started_game.h"
#include "tools/drive/driver.h"
#include "tools/drive/screen.h"

namespace test {

class LevelPlayer {
 public:
  explicit LevelPlayer(engine::Engine& engine)
      : _played(engine), _driver({engine, [](const drive::LevelRequest& level) {
                                    return app::OpenLevel(level.mode, level.difficulty, level.id);
                                  }}) {}

  // Commands of the driver. One that is refused fails the test.
  void Do(const std::string& command) {
    const std::string answer = _driver.Run(command);
    EXPECT_NE(answer.find("\"ok\":true"), std::string::npos) << command << ": " << answer;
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
    Start(script);
    while (Scene() != "Menu") RunFrames(1);
    Wait(0.5);
    // Cells that fill by themselves and explained hints would get in the way of most tests.
    for (const auto item : {base::SettingsItemType::Autocomplete, base::SettingsItemType::SmartHint})
      Get<base::ISettings>().SetValue(item, false);
    Do("start " + level);
    Wait(1);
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
