// A test that begins in the menu of the real game, with windows of any name.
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

// Also in the place of menu and game.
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
  // Before a game is started, and once it has bound its own.
  static void AddAnyWindow(engine::Engine& engine);
  static void UseAnyWindow();

  void GoTo(game::ProjectScenes scene);
  // Instead of all that are open.
  static void Open(std::string_view id, ui::WindowsManager& windows);
  static void Open(std::string_view id) { Open(id, Get<ui::WindowsManager>()); }
};

}  // namespace test
