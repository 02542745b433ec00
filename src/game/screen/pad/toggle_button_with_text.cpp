#include "game/screen/pad/toggle_button_with_text.h"

#include "ui/texts/localization_extension.h"

namespace game {

void ToggleButtonWithText::Describe(engine::Fields& fields) {
  Toggle::Describe(fields);
  fields("badge", _image);
  fields("text", _text);
  fields("onKey", _onLocalizationTextKey);
  fields("offKey", _offLocalizationTextKey);
  fields("onColour", _onImageColor);
  fields("offColour", _offImageColor);
}

void ToggleButtonWithText::OnValueShown(bool isOn, bool /*atOnce*/) {
  if (_image) _image->SetColour(isOn ? _onImageColor : _offImageColor);
  const auto* localization = ui::LocalizationController::Instance();
  if (_text && localization)
    _text->SetText(
        ui::GetLocalization(*localization, isOn ? _onLocalizationTextKey : _offLocalizationTextKey));
}

}  // namespace game
