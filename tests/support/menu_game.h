// A test that plays the real game from its main menu, by the commands of the driver.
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

  // What a command starts is given a second.
  void Do(const std::string& command);
  void Tap(const std::string& name) { Do("tap " + name); }
  std::vector<std::string> Texts() { return drive::Screen(_engine).Texts(); }
  // A new one, which finds the features that were bound meanwhile.
  void ReloadMenu();
};

}  // namespace test
