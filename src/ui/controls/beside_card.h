// Ignores accidental touches on the invisible button that surrounds a card and closes it when tapped. Swipes
// don't count, because the player probably wants to scroll the list in the card. A press doesn't count either
// if the player touches something else before lifting the finger: on a tablet, it may be the thumb that holds
// the device.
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
