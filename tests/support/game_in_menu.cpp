/*
 * Starts the game with an additional empty window type, runs it to the main menu and puts that
 * window in place of two of the game's own. The type is added to the existing window settings, so
 * the other windows keep theirs.
 */
#include "tests/support/game_in_menu.h"

namespace test {

void GameInMenu::SetUp() {
  AddAnyWindow(_engine);
  Start();
  RunToMenu();
  UseAnyWindow();
}

void GameInMenu::AddAnyWindow(engine::Engine& engine) {
  engine.GetTypes().Add<AnyWindow, ui::AbstractWindowViewController>("AnyWindow");
  engine::Assets& assets = engine.GetAssets();
  assets.AddText("layouts/any_window", "<node name='window'><AnyWindow/></node>");
  std::string settings = *assets.ReadText("config/windows/common");
  // The last closing tag is that of the root element, so the new entry becomes its last child.
  settings.insert(settings.rfind("</"), "<phone type='AnyWindow' template='layouts/any_window'/>");
  assets.AddText("config/windows/common", std::move(settings));
}

void GameInMenu::UseAnyWindow() {
  auto& windows = Get<ui::WindowsByRecord>();
  windows.Replace<game::MainMenuWindowSettings, AnyWindow>();
  windows.Replace<game::GameWindowSettings, AnyWindow>();
}

void GameInMenu::GoTo(game::ProjectScenes scene) {
  Get<game::SceneHelper>().LoadScene(scene);
  RunFrames(2);
}

void GameInMenu::Open(std::string_view id, ui::WindowsManager& windows) {
  windows.CloseAll();
  windows.Open<AnyWindow>(id);
}

}  // namespace test
