// A test that begins in the menu of the real game, with windows of any name.
//
//   Open(base::WindowsId::OptionsWindow);
#pragma once

#include "engine/content/assets.h"
#include "engine/input/input.h"
#include "game/flow/scene_helper.h"
#include "tests/app/started_game.h"
#include "ui/windows/window_view_controller.h"
#include "ui/windows/windows_manager.h"

namespace test {

class AnyWindow final : public ui::AbstractWindowViewController, public ui::IOpen<std::string_view> {
 public:
  std::string ScreenId() const override { return _id; }
  void Open(std::string_view id) override { _id = id; }

 protected:
  void OnSubscribe() override {}

 private:
  std::string _id;
};

class GameInMenu : public StartedGame {
 protected:
  void SetUp() override {
    Start();
    _engine.GetTypes().Add<AnyWindow, ui::AbstractWindowViewController>("AnyWindow");
    _engine.GetAssets().AddText("layouts/any_window", "<node name='window'><AnyWindow/></node>");
    _settings.Add("AnyWindow", engine::Template("layouts/any_window"));
    while (Scene() != "Menu") RunFrames(1);
  }
  void GoTo(game::ProjectScenes scene) {
    Get<game::SceneHelper>().LoadScene(scene);
    RunFrames(2);
  }
  // Instead of all that are open.
  void Open(std::string_view id, ui::WindowsManager& windows) {
    windows.AddUiSceneSettings(_settings);
    windows.CloseAll();
    windows.Open<AnyWindow>(id);
  }
  void Open(std::string_view id) { Open(id, Get<ui::WindowsManager>()); }

 private:
  ui::UiSceneSettings _settings{_engine.GetTypes()};
};

}  // namespace test
