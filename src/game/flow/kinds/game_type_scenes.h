// What the change of scenes asks of whoever knows the kinds of games: an ordinary one, a day's, an event's.
// Each kind has its own screen to come back to. The controller of kinds implements this beside what a running
// level asks of it (game/core/play/level_services.h), and is bound under it.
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

  // Before the game's scene is loaded, and again with the same values when it has started.
  virtual void RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                                std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;
  virtual void UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                          std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;

  // Opens the window that the player lands on in the menu.
  virtual void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                              const std::shared_ptr<ILevelMetaInfo>& metaInfo) = 0;
  virtual void OnUnloadMainScreen() = 0;

  // The player was away too long; `scene` is what is left behind.
  virtual void ForceQuitStart(ProjectScenes scene) = 0;
};

}  // namespace game
