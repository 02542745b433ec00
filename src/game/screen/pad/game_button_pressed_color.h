// Shows a button of the number pad in its pressed colour while a finger is on it.
#pragma once

#include "engine/draw/image.h"
#include "engine/input/pointer.h"
#include "ui/controls/raised_edge.h"

namespace game {

class GameButtonPressedColor final : public engine::Component,
                                     public engine::IPointerDown,
                                     public engine::IPointerUp,
                                     public engine::IPointerExit {
 public:
  // Fields: image (visible while pressed), icon, pressedOpacity, edge
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { SetButtonColor(false); }

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer&) override { SetButtonColor(false); }
  void OnPointerExit(engine::Pointer&) override { SetButtonColor(false); }

 private:
  void SetButtonColor(bool isPressed);

  base::Ref<engine::Image> _buttonImage;
  base::Ref<engine::Image> _icon;
  base::Ref<ui::RaisedEdge> _edge;
  float _pressedOpacity = 1;
};

}  // namespace game
