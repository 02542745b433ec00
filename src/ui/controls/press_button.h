// The button of the number pad: besides clicks it tells of presses, releases and long presses, and hands on a
// drag that leaves it.
//
//   Listen(_digit->LongPress, [this](PressButton& button) { Lock(button); });
//
// A long press is no click, nor is a drag that DragNumber has accepted.
#pragma once

#include <functional>

#include "engine/controls/control.h"

namespace ui {

class PressButton final : public engine::Control,
                          public engine::IPointerExit,
                          public engine::IDragBegin,
                          public engine::IDrag,
                          public engine::IDragEnd,
                          public engine::ISubmit {
 public:
  void Describe(engine::Fields& fields) override;  // longPress, longPressTime, drag
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnPointerExit(engine::Pointer& pointer) override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;
  void OnSubmit() override;
  void OnFocusedChanged() override { ShowState(false); }

  base::Signal<PressButton&> Click;
  base::Signal<PressButton&> Pressed;  // only of buttons with long presses
  base::Signal<PressButton&> LongPress;
  base::Signal<PressButton&> Released;  // before the click
  std::function<void(PressButton&)> Exit;
  std::function<bool(engine::Pointer&)> DragNumber;  // whether it takes this step of the drag
  std::function<void(engine::Pointer&)> BeginDragNumber;
  std::function<void(engine::Pointer&)> EndDragNumber;

  bool IsPressed() const { return _isPressed; }
  bool HasDrag() const { return _dragEnabled && _isDrag; }
  void ForgetPress() { _isPressed = false; }  // its release will be no click
  void StopLongPress() { _timer.Stop(); }
  void SetLongPressEnabled(bool isEnabled) { _longPressEnabled = isEnabled; }
  void SetLongPressTreshold(float seconds) { _longPressTreshold = seconds; }
  void SetDragEnabled(bool isEnabled) { _dragEnabled = isEnabled; }

 private:
  engine::Routine WaitForLongPress();
  void InvokeClick();

  bool _longPressEnabled = true;
  float _longPressTreshold = 1;
  bool _dragEnabled = false;
  bool _isPressed = false;
  bool _lastPressIsLong = false;
  bool _isExit = false;  // the finger has left the button
  bool _isDrag = false;
  engine::RoutineHandle _timer;
};

}  // namespace ui
