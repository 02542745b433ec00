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
  fields("onTextColour", _onTextColor);
  fields("offTextColour", _offTextColor);
  fields("icon", _icon);
  fields("onIconColour", _onIconColour);
  fields("offIconColour", _offIconColour);
  fields.Optional("name", _name);
  fields("onNameColour", _onNameColour);
  fields("offNameColour", _offNameColour);
  fields("face", _face);
  fields("onFaceColour", _onFaceColour);
  fields("offFaceColour", _offFaceColour);
}

void ToggleButtonWithText::OnValueShown(bool isOn) {
  if (_image) _image->SetColour(isOn ? _onImageColor : _offImageColor);
  if (_icon) _icon->SetColour(isOn ? _onIconColour : _offIconColour);
  if (_name) _name->SetColour(isOn ? _onNameColour : _offNameColour);
  if (_face) _face->SetColour(isOn ? _onFaceColour : _offFaceColour);
  if (!_text) return;
  _text->SetColour(isOn ? _onTextColor : _offTextColor);
  const std::string& textKey = isOn ? _onLocalizationTextKey : _offLocalizationTextKey;
  const auto* localization = ui::LocalizationController::Instance();
  if (localization) _text->SetText(ui::GetLocalization(*localization, textKey));
}

}  // namespace game
