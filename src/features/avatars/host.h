// The interface and the services through which the avatars use the rest of the game: sounds, windows, toasts
// and the tab bar. The interface is implemented in `host/`.
#pragma once

#include <string>
#include <vector>

#include "base/terms/global_signals.h"
#include "core/saves/application_folders.h"
#include "core/settings/config_controller.h"
#include "engine/scene/layout.h"
#include "features/avatars/sync/avatars_backend_controller.h"
#include "platform/services/status_bar_style.h"

namespace ui {
class WindowsManager;
}

namespace avatars {

enum class AvatarsSoundPlacements { click = 0 };

class IAvatarsAdapter {
 public:
  virtual ~IAvatarsAdapter() = default;
  virtual void SoundRequest(AvatarsSoundPlacements placement) = 0;
  virtual ui::WindowsManager* GetWindowsManager() = 0;
  virtual void ShowToast(std::string title, std::string description) = 0;
  // ReturnToWinScreen and ReturnToMainScreen close the reward screen.
  virtual void ReturnToWinScreen() = 0;
  virtual void ReturnToMainScreen() = 0;
  virtual void OpenAvatarsScreen() = 0;
  // The following two functions belong to the tab bar of the avatars window.
  virtual std::vector<base::TabBarButtonType> GetTabBarButtons() = 0;
  virtual void ClickTabBar(base::TabBarButtonType buttonType) = 0;
  virtual void SetStatusBarState(platform::StatusBarStyle style) = 0;
};

// The types of avatars to enable.
struct AvatarsModes {
  bool Basic = false;
  bool Special = false;
};

struct AvatarsControllerSetup {
  engine::Engine& Engine;
  const core::ApplicationFolders& Folders;
  const core::IConfigController& ConfigController;
  AvatarsBackendController::Services Backend;
  IAvatarsAdapter& AvatarsAdapter;
  engine::Template TabBarControllerTemplate;
  AvatarsModes Modes;
  bool IsEnabledDefaultValue = false;  // used if the remote configuration has no value

  // Takes the services from the service container.
  static AvatarsControllerSetup FromContainer(engine::Engine& engine, IAvatarsAdapter& adapter,
                                              AvatarsModes modes);
};

}  // namespace avatars
