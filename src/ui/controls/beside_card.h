// On the button that lies beside a card and closes it. Only a tap does: a swipe there is meant for the card's
// list, and the thumb that holds the tablet may rest there while the other one taps.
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
    _otherThumb = engine().GetInput().Pressed.Subscribe([&pointer] { pointer.isClick = false; });
  }
  void OnPointerUp(engine::Pointer&) override { _otherThumb.Dispose(); }
  void OnDragBegin(engine::Pointer& pointer) override { pointer.isClick = false; }
  void OnDrag(engine::Pointer&) override {}

 private:
  base::Subscription _otherThumb;
};

}  // namespace ui
