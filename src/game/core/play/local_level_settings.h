// The settings of one level. Some are fixed for this level. The others are the player's current settings.
#pragma once

#include "base/terms/settings.h"
#include "game/core/play/gameplay_rules.h"

namespace game {

enum class LocalSettingsType : std::uint8_t { Default = 0, Dc = 1, LiveOps = 2 };

class LocalLevelSettings final : public base::ISettings {
 public:
  explicit LocalLevelSettings(LocalSettingsType type = LocalSettingsType::Default,
                              bool hasErrorsLimit = false)
      : _type(type), _hasErrorsLimit(hasErrorsLimit) {}

  // `playerSettings` must outlive this object. If the player turns off the mistakes limit during the level,
  // it stays off in this level, even if they turn it on again. Events always have a mistakes limit.
  void ConnectToPlayerSettings(base::ISettings& playerSettings, const IGameplayRules& rules);

  bool GetValue(base::SettingsItemType item) const override;
  // Changes the player's own setting, which also applies to other levels.
  void SetValue(base::SettingsItemType item, bool value) override;
  void SetHideInSettingsPanelValue(base::SettingsItemType item, bool value) override;

  LocalSettingsType Type() const { return _type; }
  bool ErrorsLimit() const { return _hasErrorsLimit; }

 private:
  void UpdateErrorsLimit();

  LocalSettingsType _type;
  bool _hasErrorsLimit;
  base::ISettings* _playerSettings = nullptr;
  const IGameplayRules* _rules = nullptr;
  base::Subscription _playerSettingsChanged;
};

}  // namespace game
