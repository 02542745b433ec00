// Decides which settings are listed, which value they show and which can be changed. This depends on the type
// of game from which the settings were opened, and on the features that this player has.
#pragma once

#include "base/terms/settings.h"
#include "core/settings/settings_config.h"

namespace menu {

struct SettingsRules {
  // Returns true if the setting has a row.
  static bool IsListed(base::SettingsItemType type);
  // Returns true if this row is currently visible.
  static bool IsActive(base::SettingsItemType type);
  static bool IsInteractable(base::SettingsItemType type, base::GameType gameType);
  // Returns the value to show. It can differ from the stored one, because events have their own rules.
  static bool GetItemValue(base::SettingsItemType type, base::GameType gameType);
};

}  // namespace menu
