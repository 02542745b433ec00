#include "ui/controls/vard_button_with_image.h"

#include "engine/draw/image.h"
#include "ui/texts/localized_text.h"

namespace ui {

void VardButtonWithImage::Describe(engine::Fields& fields) {
  VardButton::Describe(fields);
  fields("image", _image);
  fields.Optional("separator", _separator);
  fields("lockIcon", _lockIcon);
  fields("xpIcon", _xpIcon);
  fields("xpText", _xpText);
  fields.Optional("difficultyIcon", _difficultyIcon);
  fields("mainText", _mainText);
  fields("descriptionText", _descriptionText);
  fields.Optional("diffProgressItem", _diffProgressItem);
  fields("needUpdateState", _needUpdateState);
  fields("needUpdateIcon", _needUpdateIcon);
  fields("defaultIcon", _defaultIcon);
  fields("specialIcon", _specialIcon);
  fields("unlockedColour", _unlockedColour);
  fields("lockedColour", _lockedColour);
}

void VardButtonWithImage::OnFieldsChanged() {
  VardButton::OnFieldsChanged();
  if (_mainText) _mainText->SetColour(_isLocked ? _lockedColour : _unlockedColour);
}

void VardButtonWithImage::SetSprite(std::string picture) {
  _image->SetPicture(std::move(picture));
}

void VardButtonWithImage::SetTextKey(std::string key) {
  _mainText->SetKey(std::move(key));
}

void VardButtonWithImage::SetSeparatorEnable(bool isVisible) {
  if (_separator) _separator->SetActive(isVisible);
}

void VardButtonWithImage::SetState(DifficultyState state, std::string_view descriptionText) {
  if (!_needUpdateState) return;
  _isLocked = state == DifficultyState::locked;
  _descriptionText->SetText(descriptionText);
  _descriptionText->node().SetActive(_isLocked);
  _lockIcon->SetActive(_isLocked);
  if (_difficultyIcon) _difficultyIcon->node().SetActive(!_isLocked);
  _mainText->SetColour(_isLocked ? _lockedColour : _unlockedColour);
  SetInteractable(!_isLocked);
}

void VardButtonWithImage::SetDifficulty(base::LevelDifficulty difficulty) {
  if (!_diffProgressItem) _diffProgressItem = node().GetInChildren<IDifficultyProgressItem>();
  if (!_isLocked && _diffProgressItem) _diffProgressItem->Initialize(difficulty);
}

void VardButtonWithImage::SetExperience(int experience) {
  if (_isLocked) return;
  _xpIcon->SetActive(true);
  _xpText->SetText(std::to_string(experience));
}

void VardButtonWithImage::UpdateIcon(bool isSpecial) {
  if (_needUpdateIcon && _difficultyIcon)
    _difficultyIcon->SetPicture(isSpecial ? _specialIcon : _defaultIcon);
}

}  // namespace ui
