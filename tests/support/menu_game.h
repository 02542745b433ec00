// A fixture that uses the main menu of the core game as a player does, with the commands of `sudoku-drive`
// (see tools/README.md).
//
//   using OptionsTest = test::MenuGame;
//   TEST_F(OptionsTest, …) { StartInMenu(); Do("tap options"); EXPECT_THAT(Texts(), Contains("Help")); }
#pragma once

#include <gmock/gmock.h>

#include "game/flow/scenes/scene_helper.h"
#include "tests/support/played_level.h"

namespace test {

class MenuGame : public StartedGame, public LevelPlayer {
 protected:
  explicit MenuGame(engine::EngineSettings settings = {})
      : StartedGame(std::move(settings)), LevelPlayer(_engine) {}

  void StartInMenu(std::string_view script = {}, app::StartOptions options = {});
  void WaitForMenu();

  // Runs a command and then one second of game time, so that animations can end.
  void Do(const std::string& command);
  void Tap(const std::string& name) { Do("tap " + name); }
  std::vector<std::string> Texts() { return drive::Screen(_engine).Texts(); }
  // Loads the menu again, so that it finds the features that were added to the service container in the
  // meantime.
  void ReloadMenu();
};

}  // namespace test
