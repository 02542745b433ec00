// Which switches the player has, how they begin and how the settings window shows them.
#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "base/terms/game_terms.h"
#include "base/terms/settings.h"

namespace core {

struct SettingsConfigItem {
  std::string_view titleLocalizationKey;
  std::string_view descriptionLocalizationKey;  // below the card, if this is its last row
  bool startValue = true;
  bool hide = false;  // never shown in the settings panel
  bool hideForTablets = false;
  bool beginsCard = false;
  std::vector<base::GameType> disabledInGames;  // shown, but locked
  bool needUpdate = true;                       // also added to settings that were stored without it
};

// In the order of the settings window.
struct SettingsConfig {
  std::vector<std::pair<base::SettingsItemType, SettingsConfigItem>> items;

  const SettingsConfigItem* GetSettingsConfigItem(base::SettingsItemType type) const;
};

const SettingsConfig& DefaultSettingsConfig();

}  // namespace core
