// Beside the button or switch of a tool: shows its pressed look for as long as a release would count, so not
// after the finger has slid off it. What another finger presses next releases it, so the tool acts first.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"

namespace game {

class GameButtonPressedColor final : public engine::Component,
                                     public engine::IPointerDown,
                                     public engine::IPointerUp,
                                     public engine::IPointerExit {
 public:
  // image (in the pressed colour, seen only then), icon, pressedOpacity (of the icon)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { SetButtonColor(false); }

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer&) override { SetButtonColor(false); }
  void OnPointerExit(engine::Pointer&) override { SetButtonColor(false); }

 private:
  void SetButtonColor(bool isPressed);

  base::Ref<engine::Image> _buttonImage;
  base::Ref<engine::Image> _icon;
  float _pressedOpacity = 1;
};

}  // namespace game
