// The interface through which scenes use GameTypeController.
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

  // Called before the game scene is loaded. When it has started, UpdateData() is called with the same values.
  virtual void RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;
  virtual void UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                          std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;

  // Opens the window that the player sees on returning to the menu.
  virtual void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                              const std::shared_ptr<ILevelMetaInfo>& metaInfo) = 0;
  virtual void OnUnloadMainScreen() = 0;

  // Called when the player is taken to the menu after a long absence. `scene` is the scene that was open.
  virtual void ForceQuitStart(ProjectScenes scene) = 0;
};

}  // namespace game
