// For an invisible button that fills the space beside a card and closes the card. Only a tap closes it. A
// swipe there is meant to scroll the list in the card. On a tablet, the thumb that holds the device may also
// rest there, so the press doesn't count if the player presses something else in the meantime.
#pragma once

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace ui {

class BesideCard final : public engine::Component,
                         public engine::IPointerDown,
                         public engine::IPointerUp,
                         public engine::IDragBegin,
                         public engine::IDrag {
 public:
  void OnPointerDown(engine::Pointer& pointer) override {
    _otherPress = engine().GetInput().Pressed.Subscribe([&pointer] { pointer.isClick = false; });
  }
  void OnPointerUp(engine::Pointer&) override { _otherPress.Dispose(); }
  void OnDragBegin(engine::Pointer& pointer) override { pointer.isClick = false; }
  void OnDrag(engine::Pointer&) override {}

 private:
  base::Subscription _otherPress;
};

}  // namespace ui
