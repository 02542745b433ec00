// What the avatars feature needs from the rest of the game: sounds, windows, toasts and the tab bar.
#pragma once

#include <string>
#include <vector>

#include "base/terms/global_signals.h"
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

}  // namespace avatars
