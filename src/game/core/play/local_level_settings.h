// The player's settings as one game sees them: the mistakes limit belongs to the game, daily and event
// games have rules of their own, everything else is read live from the player's switches.
#pragma once

#include "base/terms/settings.h"
#include "game/core/play/gameplay_rules.h"

namespace game {

enum class LocalSettingsType : std::uint8_t { Default = 0, Dc = 1, LiveOps = 2 };

class LocalLevelSettings final : public base::ISettings {
 public:
  explicit LocalLevelSettings(LocalSettingsType type = LocalSettingsType::Default, bool errorsLimit = false)
      : _type(type), _errorsLimit(errorsLimit) {}

  // Connects a new or loaded game with the player's switches, which must outlive it. From here on the
  // limit can go off with the player's, never on again.
  void Link(base::ISettings& player, const IGameplayRules& rules);

  bool GetValue(base::SettingsItemType item) const override;
  // A switch changed inside a game changes for the player.
  void SetValue(base::SettingsItemType item, bool value) override;
  void SetHideInSettingsPanelValue(base::SettingsItemType item, bool value) override;

  LocalSettingsType Type() const { return _type; }
  bool ErrorsLimit() const { return _errorsLimit; }

 private:
  void FollowLimit();

  LocalSettingsType _type;
  bool _errorsLimit;
  base::ISettings* _player = nullptr;
  const IGameplayRules* _rules = nullptr;
  base::Subscription _playerChanged;
};

}  // namespace game
