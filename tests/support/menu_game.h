// A test that plays the real game from its main menu, by the commands of the driver.
//
//   using OptionsTest = test::MenuGame;
//   TEST_F(OptionsTest, …) { StartInMenu(); Do("tap options"); EXPECT_THAT(Texts(), Contains("Help")); }
#pragma once

#include <gmock/gmock.h>

#include "core/json/json_value.h"
#include "game/flow/scenes/scene_helper.h"
#include "tests/support/events.h"
#include "tests/support/started_game.h"
#include "tools/drive/driver.h"
#include "tools/drive/screen.h"
#include "ui/windows/windows_manager.h"

namespace test {

class MenuGame : public StartedGame {
 protected:
  using StartedGame::StartedGame;

  void StartInMenu(std::string_view script = {}, app::StartOptions options = {});
  void WaitForMenu();

  // The command must work; what it starts is given a second.
  void Do(const std::string& command);
  bool IsRefused(const std::string& command) { return Run(command).Find("error"); }
  std::vector<std::string> Texts() { return drive::Screen(_engine).Texts(); }
  std::string Top();
  // A new one, which finds the features that were bound meanwhile.
  void ReloadMenu();

 private:
  core::Json Run(const std::string& command) { return core::Json::Parse(_driver.Run(command)).value(); }

  drive::Driver _driver{_engine};
};

}  // namespace test
