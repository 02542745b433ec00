#include "ui/controls/press_button.h"

#include "engine/engine.h"

namespace ui {

void PressButton::Describe(engine::Fields& fields) {
  Control::Describe(fields);
  fields("longPress", _longPressEnabled);
  fields("longPressTime", _longPressTreshold);
  fields("drag", _dragEnabled);
}

void PressButton::OnPointerDown(engine::Pointer& pointer) {
  Control::OnPointerDown(pointer);
  _isExit = false;
  // If another finger has already held the button for a long time, the press stays a long one.
  if (_press == Press::None) _press = Press::Short;
  if (!_longPressEnabled) return;
  _longPressRoutine.Stop();
  _longPressRoutine = Start(WaitForLongPress());
  Pressed.Invoke(*this);
}

engine::Routine PressButton::WaitForLongPress() {
  for (float secondsLeft = _longPressTreshold; secondsLeft > 0;) {
    secondsLeft -= engine().UnscaledDeltaTime();
    if (!IsPressed()) co_return;
    co_await engine::NextFrame();
  }
  _press = Press::Long;
  LongPress.Invoke(*this);
  ShowState();
}

void PressButton::OnPointerUp(engine::Pointer& pointer) {
  Control::OnPointerUp(pointer);
  Released.Invoke(*this);
  _longPressRoutine.Stop();
  const bool isClick = _press == Press::Short && !HasDrag() && !pointer.isCancelled;
  if (!isClick) return ForgetPress();
  if (!pointer.isPrimary) return;
  InvokeClick();
  ForgetPress();
}

void PressButton::InvokeClick() {
  if (IsActiveAndEnabled() && IsInteractable()) Click.Invoke(*this);
}

void PressButton::OnPointerExit(engine::Pointer&) {
  _isExit = true;
  if (Exit) Exit(*this);
  _longPressRoutine.Stop();
}

void PressButton::OnDragBegin(engine::Pointer& pointer) {
  if (BeginDragNumber) BeginDragNumber(pointer);
}

void PressButton::OnDrag(engine::Pointer& pointer) {
  if (!_isExit) return;
  if (_dragEnabled) ForgetPress();
  if (DragNumber && DragNumber(pointer)) _isDrag = true;
}

// Called even if the press was cancelled before the drag ended.
void PressButton::OnDragEnd(engine::Pointer& pointer) {
  _isDrag = false;
  if (EndDragNumber) EndDragNumber(pointer);
}

void PressButton::OnSubmit() {
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  InvokeClick();
  ShowPressedForAMoment();
}

}  // namespace ui
