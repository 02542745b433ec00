// A test that begins in the menu of the real game, with windows of any name.
//
//   Open(base::WindowsId::OptionsWindow);
#pragma once

#include "base/terms/window_ids.h"
#include "engine/content/assets.h"
#include "engine/input/input.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/scenes/scene_helper.h"
#include "tests/app/started_game.h"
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
  void SetUp() override {
    AddAnyWindow(_engine);
    Start();
    while (Scene() != "Menu") RunFrames(1);
    UseAnyWindow();
  }
  // Before a game is started, and once it has bound its own.
  static void AddAnyWindow(engine::Engine& engine) {
    engine.GetTypes().Add<AnyWindow, ui::AbstractWindowViewController>("AnyWindow");
    engine::Assets& assets = engine.GetAssets();
    assets.AddText("layouts/any_window", "<node name='window'><AnyWindow/></node>");
    std::string settings = *assets.ReadText("config/windows/common");
    settings.insert(settings.rfind("</"), "<phone type='AnyWindow' template='layouts/any_window'/>");
    assets.AddText("config/windows/common", std::move(settings));
  }
  static void UseAnyWindow() {
    auto& windows = Get<ui::WindowsByRecord>();
    windows.Replace<game::MainMenuWindowSettings, AnyWindow>();
    windows.Replace<game::GameWindowSettings, AnyWindow>();
  }

  void GoTo(game::ProjectScenes scene) {
    Get<game::SceneHelper>().LoadScene(scene);
    RunFrames(2);
  }
  // Instead of all that are open.
  static void Open(std::string_view id, ui::WindowsManager& windows) {
    windows.CloseAll();
    windows.Open<AnyWindow>(id);
  }
  static void Open(std::string_view id) { Open(id, Get<ui::WindowsManager>()); }
};

}  // namespace test
