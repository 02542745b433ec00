// Shows a toast (a small message card) for five seconds, or until the player closes it. Messages that arrive
// while another one is visible are ignored.
//
//   _message.Show(toast, {.TitleText = "You are offline", .OnClickEvent = [] { PlayClick(); }});
#pragma once

#include "base/scope.h"
#include "engine/motion/tween.h"
#include "ui/controls/toast_controller.h"

namespace ui {

class TimedToast {
 public:
  // The close button calls `message.OnClickEvent`, if set, and then hides the toast.
  void Show(ToastController& toast, ToastControllerSettings message);
  void Hide(bool needAnimation = true);
  bool IsShown() const { return _toast && _hideTimer.IsActive(); }  // false while the toast slides away

 private:
  base::Ref<ToastController> _toast;
  engine::Tween _hideTimer;
  base::Scope _lifetime;
};

}  // namespace ui
