// A message on a toast that goes by itself: after five seconds, or when the player taps its cross. It is
// never interrupted: another one that comes meanwhile is dropped.
//
//   _message.Show(toast, {.TitleText = "You are offline", .OnClickEvent = [] { PlayClick(); }});
#pragma once

#include "base/scope.h"
#include "engine/motion/tween.h"
#include "ui/controls/toast_controller.h"

namespace ui {

class TimedToast {
 public:
  // OnClickEvent need not hide it.
  void Show(ToastController& toast, ToastControllerSettings message);
  void Hide(bool needAnimation = true);
  bool IsShown() const { return _toast && _closing.IsActive(); }  // not while it slides away

 private:
  base::Ref<ToastController> _toast;
  engine::Tween _closing;
  base::Scope _lifetime;
};

}  // namespace ui
