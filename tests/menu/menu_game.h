// A test that plays the real game from its main menu, by the commands of the driver.
//
//   using OptionsTest = test::MenuGame;
//   TEST_F(OptionsTest, …) { StartInMenu(); Do("tap options"); EXPECT_THAT(Texts(), Contains("Help")); }
#pragma once

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "game/flow/scenes/scene_helper.h"
#include "tests/app/started_game.h"
#include "tests/support/events.h"
#include "tools/drive/driver.h"
#include "ui/windows/windows_manager.h"

namespace test {

class MenuGame : public StartedGame {
 protected:
  using StartedGame::StartedGame;

  void StartInMenu(std::string_view script = {}, app::StartOptions options = {}) {
    ASSERT_TRUE(Start(script, std::move(options)));
    WaitForMenu();
  }
  void WaitForMenu() {
    while (Scene() != "Menu") RunFrames(1);
    RunSeconds(0.5);
    TakeEvents();
  }

  // The command must work; what it starts is given a second.
  void Do(const std::string& command) {
    const nlohmann::json answer = nlohmann::json::parse(_driver.Run(command));
    EXPECT_TRUE(answer["ok"]) << command << ": " << answer.dump();
    RunSeconds(1);
  }
  bool IsRefused(const std::string& command) { return !nlohmann::json::parse(_driver.Run(command))["ok"]; }
  std::vector<std::string> Texts() { return nlohmann::json::parse(_driver.Run("texts"))["texts"]; }
  std::string Top() {
    const auto* top = Get<ui::WindowsManager>().GetTop();
    return top ? top->ScreenId() : "";
  }
  // A new one, which finds the features that were bound meanwhile.
  void ReloadMenu() {
    Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
    RunSeconds(1);
  }

 private:
  drive::Driver _driver{_engine};
};

}  // namespace test
