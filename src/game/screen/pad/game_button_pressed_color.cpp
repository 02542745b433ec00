#include "game/screen/pad/game_button_pressed_color.h"

#include "engine/controls/control.h"
#include "engine/scene/node.h"

namespace game {

void GameButtonPressedColor::Describe(engine::Fields& fields) {
  fields("image", _buttonImage);
  fields("icon", _icon);
  fields("pressedOpacity", _pressedOpacity);
  fields("edge", _edge);
}

void GameButtonPressedColor::OnPointerDown(engine::Pointer& pointer) {
  pointer.endsWhenOtherFingerPresses = true;
  const bool isEnabled = node().Get<engine::Control>()->IsInteractable();
  SetButtonColor(pointer.isPrimary && isEnabled);
}

void GameButtonPressedColor::SetButtonColor(bool isPressed) {
  _buttonImage->SetEnabled(isPressed);
  _icon->SetAlpha(isPressed ? _pressedOpacity : 1);
  _edge->SetPressed(isPressed, /*isInstant*/ false);
}

}  // namespace game
