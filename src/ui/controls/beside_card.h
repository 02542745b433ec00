// Prevents accidental taps next to a card from closing the card. Put this component on the invisible button
// that surrounds the card. It ignores swipes, because the player probably wants to scroll. It also ignores a
// touch that is followed by a second finger, because the first one may be the thumb that holds the tablet.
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
    _otherPressSubscription = engine().GetInput().Pressed.Subscribe([&pointer] { pointer.isClick = false; });
  }
  void OnPointerUp(engine::Pointer&) override { _otherPressSubscription.Dispose(); }
  void OnDragBegin(engine::Pointer& pointer) override { pointer.isClick = false; }
  void OnDrag(engine::Pointer&) override {}

 private:
  base::Subscription _otherPressSubscription;
};

}  // namespace ui
