// A tool that is on or off, as notes are. Its badge says which; the mark of the switch lies under its icon
// while it is on.
#pragma once

#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "game/screen/pad/interactable_button.h"

namespace game {

class ToggleButtonWithText final : public InteractableButton<engine::Toggle> {
 public:
  // Those of a Toggle; badge, text, and for each state: onKey, offKey, onColour, offColour (of the badge),
  // onTextColour, offTextColour
  void Describe(engine::Fields& fields) override;

 protected:
  // The words are those of the language at that moment.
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
