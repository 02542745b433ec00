// Decides which settings are listed, which values they show, and which of them the player can change.
#pragma once

#include "base/terms/settings.h"
#include "core/settings/settings_config.h"

namespace menu {

struct SettingsRules {
  // Returns whether the list of settings contains a row for this setting.
  static bool IsListed(base::SettingsItemType type);
  // Returns whether the setting's row is currently visible.
  static bool IsActive(base::SettingsItemType type);
  static bool IsInteractable(base::SettingsItemType type, base::GameType gameType);
  // Returns the value to show, which can differ from the stored one during events.
  static bool GetItemValue(base::SettingsItemType type, base::GameType gameType);
};

}  // namespace menu
