// Shows a button of the number pad in its pressed colour while a finger is on it.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"

namespace game {

class GameButtonPressedColor final : public engine::Component,
                                     public engine::IPointerDown,
                                     public engine::IPointerUp,
                                     public engine::IPointerExit {
 public:
  // Fields:
  //   image: visible while pressed
  //   icon, pressedOpacity
  //   edge, edgeHeight: the lower edge that makes the button look raised
  //   top: everything that moves down onto the edge while the button is pressed
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { SetButtonColor(false); }

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer&) override { SetButtonColor(false); }
  void OnPointerExit(engine::Pointer&) override { SetButtonColor(false); }

 private:
  void SetButtonColor(bool isPressed);

  base::Ref<engine::Image> _buttonImage;
  base::Ref<engine::Image> _icon;
  base::Ref<engine::Image> _edge;
  base::Ref<engine::Node> _top;
  float _pressedOpacity = 1;
  float _edgeHeight = 0;
};

}  // namespace game
