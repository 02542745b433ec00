// Shows a toast if a cup's picture can't be loaded, at most once for each kind of error while the window is
// open.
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

  void OnWindowShown(const ui::IWindowController& window, ToastScreen screen);
  // Call this when the window starts to accept input. A toast that was requested earlier appears after
  // `framesToWait` frames.
  void OnWindowSubscribed(int framesToWait);
  void OnWindowHidden();
  void OnOrientationChanged();
  void OnLanguageChanged();

  void Request(DailyChallengeToastType type);
  bool IsShown() const { return _timedToast.IsShown(); }
  // Prevents new toasts until the window is shown again.
  void BlockNewToasts() { _mayShowToast = {}; }

 private:
  ui::ToastControllerSettings GetToastSettings() const;

  engine::Template _template;
  std::string _errorKey;
  std::string _offlineKey;

  const ui::IWindowController* _window = nullptr;  // the window that contains the toast
  ToastScreen _screen = ToastScreen::calendar;
  std::array<bool, 2> _mayShowToast{};  // whether a toast may still appear, by DailyChallengeToastType
  bool _isToastPending = false;         // whether a toast was requested before the window accepted input
  base::Ref<ui::ToastController> _toast;
  ui::TimedToast _timedToast;
};

}  // namespace daily
