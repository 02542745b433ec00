#include "game/core/play/local_level_settings.h"

namespace game {

using base::SettingsItemType;

void LocalLevelSettings::Link(base::ISettings& player, const IGameplayRules& rules) {
  _player = &player;
  _rules = &rules;
  UpdateErrorsLimit();
  _playerChanged = player.Changed.Subscribe([this](SettingsItemType item) {
    if (item == SettingsItemType::MistakesLimit) UpdateErrorsLimit();
    Changed.Invoke(item);
  });
}

void LocalLevelSettings::UpdateErrorsLimit() {
  _errorsLimit = _errorsLimit && _player->GetValue(SettingsItemType::MistakesLimit);
}

bool LocalLevelSettings::GetValue(SettingsItemType item) const {
  const bool isEvent = _type == LocalSettingsType::LiveOps;
  switch (item) {
    case SettingsItemType::MistakesLimit:
      return isEvent || _errorsLimit;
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
  return _player && _player->GetValue(item);
}

void LocalLevelSettings::SetValue(SettingsItemType item, bool value) {
  if (_player) _player->SetValue(item, value);
}

void LocalLevelSettings::SetHideInSettingsPanelValue(SettingsItemType item, bool value) {
  if (_player) _player->SetHideInSettingsPanelValue(item, value);
}

}  // namespace game
