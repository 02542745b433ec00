// A fixture that starts in the main menu of the core game and can open an empty window with any screen id.
//
//   Open(base::WindowsId::OptionsWindow);
#pragma once

#include "base/terms/window_ids.h"
#include "engine/content/assets.h"
#include "engine/input/input.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/scenes/scene_helper.h"
#include "tests/support/started_game.h"
#include "ui/windows/window_view_controller.h"
#include "ui/windows/windows_by_record.h"

namespace test {

// An empty window with any screen id. `GameInMenu` also shows it instead of the main menu and the game
// window.
class AnyWindow final : public ui::AbstractWindowViewController,
                        public ui::IOpen<std::string_view>,
                        public ui::IOpen<game::MainMenuWindowSettings>,
                        public ui::IOpen<game::GameWindowSettings> {
 public:
  std::string ScreenId() const override { return _id; }
  void Open(std::string_view id) override { _id = id; }
  void Open(game::MainMenuWindowSettings) override { _id = base::WindowsId::MainMenuWindow; }
  void Open(game::GameWindowSettings) override { _id = base::WindowsId::GameWindow; }

 protected:
  void OnSubscribe() override {}

 private:
  std::string _id;
};

class GameInMenu : public StartedGame {
 protected:
  void SetUp() override;
  // Registers AnyWindow and its layout. Call this before the game starts.
  static void AddAnyWindow(engine::Engine& engine);
  // Replaces the main menu and the game window with AnyWindow. Call this after the game has registered its
  // own windows.
  static void UseAnyWindow();

  void GoTo(game::ProjectScenes scene);
  // Closes all windows and opens one with the screen id `id`.
  static void Open(std::string_view id, ui::WindowsManager& windows);
  static void Open(std::string_view id) { Open(id, Get<ui::WindowsManager>()); }
};

}  // namespace test
