#include "tests/support/menu_game.h"

namespace test {

void MenuGame::StartInMenu(std::string_view script, app::StartOptions options) {
  ASSERT_TRUE(Start(script, std::move(options)));
  WaitForMenu();
}

void MenuGame::WaitForMenu() {
  RunToMenu();
  RunSeconds(0.5);
  TakeEvents();
}

void MenuGame::Do(const std::string& command) {
  LevelPlayer::Do(command);
  RunSeconds(1);
}

void MenuGame::ReloadMenu() {
  Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
  RunSeconds(1);
}

}  // namespace test
