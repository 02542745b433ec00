// Switches between the scenes of the game.
//
//   scenes.ReturnToMenu(ScreenId());
//   fade.Show([&] { scenes.LoadScene(ProjectScenes::Game); });
//
// Cover the screen before changing the scene. The new scene uncovers it when it is ready.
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

  // Replaces the scene at the end of the frame. `onLoaded` is called when the new scene has been created. It
  // is dropped if another scene is requested before that.
  void LoadScene(ProjectScenes scene, std::function<void()> onLoaded = {});
  // Covers the screen and loads the menu. Which window the menu opens depends on `previousScreenId`, the
  // screen that the player leaves. If it is empty, the previous value is used again.
  void ReturnToMenu(std::string previousScreenId = {});
  // Loads the game scene immediately, without covering the screen or showing an advertisement.
  void LoadGameScene(const CrossSceneData& level);

  // The most recently requested scene. It may not have been loaded yet.
  ProjectScenes CurrentScene = ProjectScenes::GDPR;
  // Raised while the old scene still exists, so that its objects can finish their work.
  base::Signal<> BeforeSceneUnloaded;
  // Passes the menu's window manager when the menu has opened, and null when the player leaves it.
  base::Signal<ui::WindowsManager*> MenuWindowsChanged;

 private:
  void OnLoaded();

  engine::Engine& _engine;
  std::function<void()> _onLoaded;
  base::Subscription _loadedSubscription;
};

}  // namespace game
