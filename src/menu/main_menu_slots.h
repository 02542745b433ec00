// What features put into the main menu: a strip of banners, and widgets such as the player's rank. They are
// components on the places that its layout keeps for them.
#pragma once

#include "ui/windows/window.h"

namespace menu {

class IMenuBanners {
 public:
  virtual ~IMenuBanners() = default;
  virtual void Initialize(ui::WindowsManager& windows) = 0;  // once
  // With each showing of the menu; the math puzzle's own one comes and goes with its mode.
  virtual void ShowMathPuzzleBanner(bool isShown) = 0;
  virtual void ShowAllOnce() = 0;
  virtual void HideAll() = 0;
  virtual void Subscribe() = 0;
  virtual void Unsubscribe() = 0;
  virtual void OnOrientationChanged() = 0;
};

class IMenuWidget {
 public:
  virtual ~IMenuWidget() = default;
  virtual void TryActivate() = 0;  // with each showing of the menu
};

}  // namespace menu
