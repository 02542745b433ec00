#include "game/core/play/local_level_settings.h"

namespace game {

using base::SettingsItemType;

void LocalLevelSettings::ConnectToPlayerSettings(base::ISettings& playerSettings,
                                                 const IGameplayRules& rules) {
  _playerSettings = &playerSettings;
  _rules = &rules;
  UpdateErrorsLimit();
  _playerSettingsChanged = playerSettings.Changed.Subscribe([this](SettingsItemType item) {
    if (item == SettingsItemType::MistakesLimit) UpdateErrorsLimit();
    Changed.Invoke(item);
  });
}

void LocalLevelSettings::UpdateErrorsLimit() {
  _hasErrorsLimit = _hasErrorsLimit && _playerSettings->GetValue(SettingsItemType::MistakesLimit);
}

bool LocalLevelSettings::GetValue(SettingsItemType item) const {
  const bool isEvent = _type == LocalSettingsType::LiveOps;
  switch (item) {
    case SettingsItemType::MistakesLimit:
      return isEvent || _hasErrorsLimit;
    case SettingsItemType::AutoCheckMistakes:
      if (isEvent) return true;
      break;
    case SettingsItemType::Score:
      if (_type != LocalSettingsType::Default && _rules && _rules->OnlyStandardDifficultyScores())
        return false;
      break;
    default:
      break;
  }
  return _playerSettings && _playerSettings->GetValue(item);
}

void LocalLevelSettings::SetValue(SettingsItemType item, bool value) {
  if (_playerSettings) _playerSettings->SetValue(item, value);
}

void LocalLevelSettings::SetHideInSettingsPanelValue(SettingsItemType item, bool value) {
  if (_playerSettings) _playerSettings->SetHideInSettingsPanelValue(item, value);
}

}  // namespace game
