// A button on the number pad. Besides clicks, it reports presses, releases, long presses and, if enabled,
// drags that leave the button. Neither long presses nor these drags count as clicks.
//
//   Listen(_digit->LongPress, [this](PressButton& button) { Lock(button); });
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
  // Fields: longPress, longPressTime, drag; plus those of Control
  void Describe(engine::Fields& fields) override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnPointerExit(engine::Pointer& pointer) override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;
  void OnSubmit() override;
  void OnFocusedChanged() override { ShowState(); }

  base::Signal<PressButton&> Click;
  base::Signal<PressButton&> Pressed;  // only raised if long presses are enabled
  base::Signal<PressButton&> LongPress;
  base::Signal<PressButton&> Released;  // raised before Click
  // Called for each movement of a drag, once the finger has left the button. Returns whether the drag is
  // accepted.
  std::function<bool(engine::Pointer&)> DragNumber;
  std::function<void(engine::Pointer&)> BeginDragNumber;
  std::function<void(engine::Pointer&)> EndDragNumber;

  bool IsPressed() const { return _press != Press::None; }
  bool HasDrag() const { return _dragEnabled && _isDrag; }
  void ForgetPress() { _press = Press::None; }  // suppresses the click when the button is released
  void SetLongPressEnabled(bool isEnabled) { _longPressEnabled = isEnabled; }
  void SetDragEnabled(bool isEnabled) { _dragEnabled = isEnabled; }

  // Currently unused
  void StopLongPress() { _longPressRoutine.Stop(); }
  void SetLongPressTreshold(float seconds) { _longPressTreshold = seconds; }
  std::function<void(PressButton&)> Exit;  // called when the pointer leaves the button

 private:
  enum class Press { None, Short, Long };

  engine::Routine WaitForLongPress();
  void InvokeClick();

  bool _longPressEnabled = true;
  float _longPressTreshold = 1;
  bool _dragEnabled = false;
  Press _press = Press::None;
  bool _isExit = false;  // the pointer has left the button
  bool _isDrag = false;  // `DragNumber` has accepted the drag
  engine::RoutineHandle _longPressRoutine;
};

}  // namespace ui
