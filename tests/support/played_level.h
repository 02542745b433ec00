// Plays the core game like a person: taps visible nodes by their names, and reads the visible text.
//
//   class PauseTest : public test::PlayedLevel {};
//   TEST_F(PauseTest, …) { Open("classic easy"); Tap("pause"); EXPECT_TRUE(Sees("Paused")); }
#pragma once

#include "app/open_level.h"
#include "base/text.h"
#include "game/core/board/board_model.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/selection/level_provider.h"
#include "tests/support/events.h"
#include "tests/support/started_game.h"
#include "tools/drive/driver.h"
#include "tools/drive/screen.h"
#include "ui/windows/windows_manager.h"

namespace test {

class LevelPlayer {
 public:
  explicit LevelPlayer(engine::Engine& engine) : _drivenEngine(engine), _driver(engine) {}

  // Runs a command of `sudoku-drive` (see tools/README.md). The test fails if the command returns an error.
  void Do(const std::string& command);
  bool IsRefused(const std::string& command);
  void TryCommand(const std::string& command) { IsRefused(command); }  // ignores errors
  void Wait(double seconds) { Do("wait " + std::to_string(seconds)); }
  void Tap(const std::string& name) { Do("tap " + name); }

  bool Sees(const std::string& text) const;
  // Returns the first visible text in the node `name` and its descendants, or "" if there is none.
  std::string Read(const std::string& name) const;

  base::Rect PlaceOf(const std::string& name) const;

  // Reads a time such as "01:05" from the node `name` and converts it to seconds.
  int ReadSeconds(const std::string& name) const;

  // --- the board; cells are numbered row by row, beginning with 0 in the upper left corner
  static std::string CellName(int cell);
  int DigitAt(int cell) const;
  void Enter(int cell, int digit);

 private:
  engine::Engine& _drivenEngine;
  drive::Driver _driver;
};

class PlayedLevel : public StartedGame, public LevelPlayer {
 protected:
  explicit PlayedLevel(engine::EngineSettings settings = {})
      : StartedGame(std::move(settings)), LevelPlayer(_engine) {}

  // Starts the game and a new level, such as "killer hard", and waits until the player can begin.
  void Open(const std::string& level, std::string_view script = {});
  void StartInMenu(std::string_view script = {}, app::StartOptions options = {});
  // Starts a level in the running game. `info` is only needed for levels that belong to a feature, such as
  // daily challenges.
  void Open(game::LevelConfig level, std::shared_ptr<game::ILevelMetaInfo> info = {});
  // Returns an easy puzzle in which only the first `openCells` cells are empty.
  static game::LevelConfig CreateNearlySolvedLevel(int openCells = 1);
  void Lose();
  bool IsTimerRunning();
  // Starts a second game with the same files, without closing the first one, as if the operating system had
  // killed it. The clock of the second game is one minute ahead. Then calls `playSecondGame` with a
  // `LevelPlayer` for the second game.
  template <class PlaySecondGame>
  void KillAndStart(PlaySecondGame playSecondGame, const std::function<void(engine::Engine&)>& prepare = {}) {
    engine::EngineSettings settings = _engine.Settings();
    settings.now = _engine.GetRuntime().clock->UtcNow().AddSeconds(60);
    engine::Engine secondEngine(settings);
    secondEngine.GetRenderer().DrawOnlyForScreenshots(true);
    if (prepare) prepare(secondEngine);
    StartCoreGame(secondEngine);
    LevelPlayer player(secondEngine);
    player.Wait(4);
    playSecondGame(player);
  }

  template <class T>
  static void Bind(T& feature) {
    core::ProjectContext::Current()->Services().BindExisting<T>(feature);
  }

  static const game::LevelConfig& Level() { return Get<game::CrossSceneData>().Config; }
  static int CorrectDigit(int cell) { return Level().CellsData[cell]; }
  static int WrongDigit(int cell) { return CorrectDigit(cell) % 9 + 1; }
  static std::vector<int> FindEmptyCells();
};

}  // namespace test
