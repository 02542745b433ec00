/*
 * Puts a message on a ToastController and hides it by a timer, which also tells whether a message
 * is still up.
 */
#include "ui/controls/timed_toast.h"

namespace ui {

namespace {
constexpr float ToastDuration = 5;
}

void TimedToast::Show(ToastController& toast, ToastControllerSettings message) {
  if (IsShown()) return;
  message.OnClickEvent = _lifetime.WhileAlive([this, onClick = std::move(message.OnClickEvent)] {
    if (onClick) onClick();
    Hide();
  });
  _toast = toast;
  toast.OnInit(std::move(message));
  toast.OnSubscribe();
  toast.PlayShow();
  _hideTimer = toast.After(ToastDuration, _lifetime.WhileAlive([this] { Hide(); })).SetUnscaled();
}

void TimedToast::Hide(bool needAnimation) {
  // IsShown turns false here, so a new message can replace one still sliding away.
  _hideTimer.Kill();
  if (!_toast || !_toast->node().IsSelfActive()) return;
  _toast->OnUnsubscribe();
  _toast->PlayHide({}, needAnimation);
}

}  // namespace ui
