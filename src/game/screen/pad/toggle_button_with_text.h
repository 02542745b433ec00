// A tool button that can be switched on and off, for example notes. Its badge shows the state as text.
#pragma once

#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "game/screen/pad/interactable_button.h"

namespace game {

class ToggleButtonWithText final : public InteractableButton<engine::Toggle> {
 public:
  // Fields: badge, text, and for both states the text key (onKey, offKey), the colour of the badge (onColour,
  // offColour) and the colour of the text (onTextColour, offTextColour); plus those of Toggle
  void Describe(engine::Fields& fields) override;

 protected:
  // The text isn't translated again if the language changes later.
  void OnValueShown(bool isOn, bool atOnce) override;

 private:
  base::Ref<engine::Image> _image;
  base::Ref<engine::Text> _text;
  std::string _onLocalizationTextKey;
  std::string _offLocalizationTextKey;
  base::Colour _onImageColor;
  base::Colour _offImageColor;
  base::Colour _onTextColor;
  base::Colour _offTextColor;
};

}  // namespace game
