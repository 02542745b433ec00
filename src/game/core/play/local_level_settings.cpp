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
  const bool isDailyChallengeOrEvent = _type != LocalSettingsType::Default;
  if (item == SettingsItemType::MistakesLimit) return isEvent || _hasErrorsLimit;
  if (item == SettingsItemType::AutoCheckMistakes && isEvent) return true;
  if (item == SettingsItemType::Score && isDailyChallengeOrEvent && _rules &&
      _rules->OnlyStandardDifficultyScores())
    return false;
  return _playerSettings && _playerSettings->GetValue(item);
}

void LocalLevelSettings::SetValue(SettingsItemType item, bool value) {
  if (_playerSettings) _playerSettings->SetValue(item, value);
}

void LocalLevelSettings::SetHideInSettingsPanelValue(SettingsItemType item, bool value) {
  if (_playerSettings) _playerSettings->SetHideInSettingsPanelValue(item, value);
}

}  // namespace game
