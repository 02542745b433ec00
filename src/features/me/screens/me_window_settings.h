// What the Me window is opened with. It knows nothing of the game: its rows come from a state sender, which
// also hears where the player wants to go.
#pragma once

#include "base/terms/global_signals.h"
#include "engine/motion/tween.h"
#include "features/me/rules/me_window_element.h"

namespace me {

class MeWindowController;

class IMeWindowAppStateSender {
 public:
  virtual ~IMeWindowAppStateSender() = default;
  base::Signal<> RequestUpdate;  // rows may have come or gone

  virtual MeWindowElementsSettings GetElementsSettings(MeWindowController& window) = 0;  // at each opening
  virtual bool IsTabAvailable(base::TabBarButtonType /*type*/) const { return true; }
  virtual void OnTabBarClick(base::TabBarButtonType type) = 0;
  virtual void OnClickSound() = 0;
  virtual void OnBack() = 0;  // the back key, with no pane to close
};

struct MeWindowLayoutSettings {
  // The list's share of the width.
  float TabletPortraitScreenPartControls = 0.413f;
  float TabletLandscapeScreenPartControls = 0.313f;
  // On each side of a pane.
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
  IMeWindowAppStateSender* AppStateSender = nullptr;  // outlives the window
  engine::Template TabBarTemplate;
  engine::Template ToastTemplate;
  std::vector<base::TabBarButtonType> TabBarButtons;
  bool ShouldReopenContent = false;  // the pane that was open when the window was hidden
  MeWindowLayoutSettings LayoutSettings;
  std::string ScreenId;  // empty: "me"
};

}  // namespace me
