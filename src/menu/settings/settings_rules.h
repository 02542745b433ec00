// Which switches a settings window has, what they show and which can be turned: that depends on the game from
// which it was opened, and on what this player is offered at all.
#pragma once

#include "base/terms/settings.h"
#include "core/settings/settings_config.h"

namespace menu {

struct SettingsRules {
  // Whether there is a row for it.
  static bool IsListed(base::SettingsItemType type);
  // Whether that row is shown now.
  static bool IsActive(base::SettingsItemType type);
  static bool IsInteractable(base::SettingsItemType type, base::GameType gameType);
  // Not always what is stored: an event has its own rules.
  static bool GetItemValue(base::SettingsItemType type, base::GameType gameType);
};

}  // namespace menu
