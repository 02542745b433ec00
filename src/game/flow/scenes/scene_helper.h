// The scenes of the game, and the change from one to the next.
//
//   scenes.ReturnToMenu(ScreenId());
//   fade.Show([&] { scenes.LoadScene(ProjectScenes::Game); });
//
// The screen is covered first (ui/views/global_fade.h); the new scene uncovers it when it is ready.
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

// The name of a value is that of its layout below assets/scenes.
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

  // The old scene goes and the new one comes after this frame. `completed` is called once, by the first scene
  // that has loaded since: its objects exist by then. A second request takes the place of the first.
  void LoadScene(ProjectScenes scene, std::function<void()> completed = {});
  // Covers the screen and loads the menu. `from`: the screen that is left, for the menu opens what fits it;
  // without one the last answer holds.
  void ReturnToMenu(std::string from = {});
  // Tells the kind of game which level comes, then asks for its scene: no advertisement, no `GlobalFade`.
  void LoadGameScene(const CrossSceneData& level);

  // Asked for most recently, also while it is still to come.
  ProjectScenes CurrentScene = ProjectScenes::GDPR;
  // For everything that belongs to the old scene; it still stands.
  base::Signal<> BeforeSceneUnloaded;
  // Those of the menu, once its first window has opened; none when the menu is left.
  base::Signal<ui::WindowsManager*> MenuWindowsChanged;

 private:
  void OnLoaded();

  engine::Engine& _engine;
  std::function<void()> _completed;
  base::Subscription _loaded;
};

}  // namespace game
