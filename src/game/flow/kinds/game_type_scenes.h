// The interface through which scenes use GameTypeController. After a level, each game type can take the
// player to a different screen.
#pragma once

#include <memory>
#include <string>

#include "game/flow/scenes/scene_helper.h"

namespace ui {
class WindowsManager;
}

namespace game {

struct LevelConfig;
struct LevelData;
class ILevelMetaInfo;

class IGameTypeScenes {
 public:
  virtual ~IGameTypeScenes() = default;

  // RequestGameStart() is called before the game scene is loaded. UpdateData() is called with the same values
  // after the scene has started.
  virtual void RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;
  virtual void UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                          std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;

  // Opens the window that players see when they return to the menu scene.
  virtual void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                              const std::shared_ptr<ILevelMetaInfo>& metaInfo) = 0;
  virtual void OnUnloadMainScreen() = 0;

  // Called when the player is taken to the menu after a long absence. `scene` is the scene that was open.
  virtual void ForceQuitStart(ProjectScenes scene) = 0;
};

}  // namespace game
