// Switches between the scenes of the game.
//
//   scenes.ReturnToMenu(ScreenId());
//   fade.Show([&] { scenes.LoadScene(ProjectScenes::Game); });
//
// The screen must be covered before the scene changes (see ui/views/global_fade.h). The new scene uncovers it
// when it is ready.
#pragma once

#include <functional>
#include <string>

#include "base/enum_names.h"
#include "base/signal.h"

namespace engine {
class Engine;
}
namespace ui {
class WindowsManager;
}

namespace game {

struct CrossSceneData;

// Each name is also the name of a layout in assets/scenes.
enum class ProjectScenes { GDPR = 0, Bootstrap = 1, Menu = 2, MoreLessGameScene = 6, Game = 7 };
constexpr auto NamesOf(ProjectScenes) {
  using enum ProjectScenes;
  return base::EnumNames<ProjectScenes>({{GDPR, "GDPR"},
                                         {Bootstrap, "Bootstrap"},
                                         {Menu, "Menu"},
                                         {MoreLessGameScene, "MoreLessGameScene"},
                                         {Game, "Game"}});
}

class SceneHelper {
 public:
  explicit SceneHelper(engine::Engine& engine);

  // Replaces the scene at the end of the frame. `onLoaded` is called once, when the objects of the new scene
  // exist. If this function is called again before that, the first request and its callback are dropped.
  void LoadScene(ProjectScenes scene, std::function<void()> onLoaded = {});
  // Covers the screen and loads the menu. `previousScreenId` is the id of the screen that the player leaves.
  // It decides which window the menu opens. If it is empty, the previous value is used again.
  void ReturnToMenu(std::string previousScreenId = {});
  // Prepares the level's game type and loads the game scene, without showing an advertisement or covering the
  // screen.
  void LoadGameScene(const CrossSceneData& level);

  // The most recently requested scene. It may not have been loaded yet.
  ProjectScenes CurrentScene = ProjectScenes::GDPR;
  // Raised while the objects of the old scene still exist, so that they can finish their work.
  base::Signal<> BeforeSceneUnloaded;
  // Passes the menu's window manager when the first window has opened in the menu, and null when the player
  // leaves the menu.
  base::Signal<ui::WindowsManager*> MenuWindowsChanged;

 private:
  void OnLoaded();

  engine::Engine& _engine;
  std::function<void()> _completed;
  base::Subscription _loaded;
};

}  // namespace game
