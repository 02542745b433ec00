// Put this component on the invisible button around a card, which closes the card. It prevents the card from
// closing by accident, when the player swipes or holds the tablet with a thumb on the screen.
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
