// The parameters of the "Me" window, and the interface through which it uses the game.
#pragma once

#include "base/terms/global_signals.h"
#include "engine/motion/tween.h"
#include "features/me/rules/me_window_element.h"

namespace me {

class MeWindowController;

class IMeWindowAppStateSender {
 public:
  virtual ~IMeWindowAppStateSender() = default;
  base::Signal<> RequestUpdate;  // the availability of rows may have changed

  // Called each time the window is opened.
  virtual MeWindowElementsSettings GetElementsSettings(MeWindowController& window) = 0;
  virtual bool IsTabAvailable(base::TabBarButtonType /*type*/) const { return true; }
  virtual void OnTabBarClick(base::TabBarButtonType type) = 0;
  virtual void OnClickSound() = 0;
  virtual void OnBack() = 0;  // the back key was pressed and there is no pane to close
};

struct MeWindowLayoutSettings {
  // The fraction of the window's width that the list takes up on tablets.
  float TabletPortraitScreenPartControls = 0.413f;
  float TabletLandscapeScreenPartControls = 0.313f;
  // The left and right margin of a pane.
  float PhonesDefaultPaddingContent = 16;
  float TabletPortraitDefaultPaddingContent = 16;
  float TabletLandscapeDefaultPaddingContent = 56;
  bool OverrideSorting = false;
  int SortingOrder = 0;
  bool IsFadeAnimation = true;
  float FadeAnimationDuration = 0.2f;
  engine::Ease FadeAnimationEase = engine::Ease::InOutQuad;
};

struct MeWindowSettings {
  IMeWindowAppStateSender* AppStateSender = nullptr;  // must outlive the window
  engine::Template TabBarTemplate;
  engine::Template ToastTemplate;
  std::vector<base::TabBarButtonType> TabBarButtons;
  bool ShouldReopenContent = false;  // reopens the pane that was open when the window was hidden
  MeWindowLayoutSettings LayoutSettings;
  std::string ScreenId;  // if empty, "me" is used
};

}  // namespace me
