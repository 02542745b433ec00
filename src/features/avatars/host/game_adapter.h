// Connects the avatars to the game's windows, sounds and toasts.
#pragma once

#include "base/scope.h"
#include "engine/scene/layout.h"
#include "features/avatars/host.h"
#include "ui/controls/timed_toast.h"

namespace menu {
class ISudokuMeController;
}

namespace avatars {

// Shows a toast on the win screen, and hides it when another window opens. Does nothing on other screens.
class AvatarToastController {
 public:
  explicit AvatarToastController(engine::Template toastTemplate) : _toastTemplate(std::move(toastTemplate)) {}
  void ShowToast(std::string title, std::string description);

 private:
  void TryCreateToast();

  engine::Template _toastTemplate;
  base::Ref<ui::ToastController> _toast;
  ui::TimedToast _timedToast;
  base::Scope _scope;
};

class AvatarsAdapter final : public IAvatarsAdapter {
 public:
  AvatarsAdapter(engine::Template toastTemplate, menu::ISudokuMeController& me)
      : _toastController(std::move(toastTemplate)), _me(me) {}

  void SoundRequest(AvatarsSoundPlacements placement) override;
  ui::WindowsManager* GetWindowsManager() override;
  void ShowToast(std::string title, std::string description) override;
  void ReturnToWinScreen() override;
  void ReturnToMainScreen() override { ReturnToWinScreen(); }
  void OpenAvatarsScreen() override;  // on tablets, opens the "Me" tab, which shows avatars beside its list
  std::vector<base::TabBarButtonType> GetTabBarButtons() override { return {}; }
  void ClickTabBar(base::TabBarButtonType) override {}
  void SetStatusBarState(platform::StatusBarStyle) override {}

 private:
  AvatarToastController _toastController;
  menu::ISudokuMeController& _me;
};

}  // namespace avatars
