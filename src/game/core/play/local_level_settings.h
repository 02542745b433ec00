// The player's settings as they apply to one level. The mistakes limit is stored with the level. Daily
// challenges and events override some settings. Everything else is read from the player's current settings.
#pragma once

#include "base/terms/settings.h"
#include "game/core/play/gameplay_rules.h"

namespace game {

enum class LocalSettingsType : std::uint8_t { Default = 0, Dc = 1, LiveOps = 2 };

class LocalLevelSettings final : public base::ISettings {
 public:
  explicit LocalLevelSettings(LocalSettingsType type = LocalSettingsType::Default, bool errorsLimit = false)
      : _type(type), _errorsLimit(errorsLimit) {}

  // Connects a new or loaded level to the player's settings, which must exist longer than this object. From
  // now on, if the player turns off the mistakes limit, it is also turned off for this level. It can't be
  // turned on again.
  void Link(base::ISettings& player, const IGameplayRules& rules);

  bool GetValue(base::SettingsItemType item) const override;
  // Changes the setting of the player, not only for this level.
  void SetValue(base::SettingsItemType item, bool value) override;
  void SetHideInSettingsPanelValue(base::SettingsItemType item, bool value) override;

  LocalSettingsType Type() const { return _type; }
  bool ErrorsLimit() const { return _errorsLimit; }

 private:
  void UpdateErrorsLimit();

  LocalSettingsType _type;
  bool _errorsLimit;
  base::ISettings* _player = nullptr;
  const IGameplayRules* _rules = nullptr;
  base::Subscription _playerChanged;
};

}  // namespace game
