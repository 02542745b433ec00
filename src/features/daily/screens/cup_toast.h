// Tells the player that a cup's picture can't be loaded, at most once for each kind of error while the window
// is open.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/layout.h"
#include "features/daily/rules/analytics.h"
#include "ui/controls/timed_toast.h"
#include "ui/windows/window.h"

namespace daily {

class CupToast final : public engine::Component {
 public:
  // Fields: toast (a template); errorKey and offlineKey (localization keys of the two messages).
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // Allows one toast for each kind of error until Hide() is called. `window` contains this component.
  void AllowToasts(const ui::IWindowController& window, ToastScreen screen);
  void BlockNewToasts() { _mayShowToast = {}; }
  void Hide();  // also blocks new toasts

  // Shows a toast. If the window doesn't accept input yet, the toast waits until ShowPendingToast() is
  // called.
  void Request(DailyChallengeToastType type);
  void ShowPendingToast(int framesToWait);
  bool IsShown() const { return _timedToast.IsShown(); }

  void OnOrientationChanged();

 private:
  ui::ToastControllerSettings GetToastSettings() const;

  engine::Template _template;
  std::string _errorKey;
  std::string _offlineKey;

  const ui::IWindowController* _window = nullptr;
  ToastScreen _screen = ToastScreen::calendar;
  std::array<bool, 2> _mayShowToast{};  // whether a toast may still appear, by DailyChallengeToastType
  bool _isToastPending = false;
  base::Ref<ui::ToastController> _toast;
  ui::TimedToast _timedToast;
};

}  // namespace daily
