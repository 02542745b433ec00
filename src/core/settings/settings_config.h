// Lists the settings that the player can switch on and off, their initial values, and how the settings window
// shows them.
#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "base/terms/game_terms.h"
#include "base/terms/settings.h"

namespace core {

struct SettingsConfigItem {
  std::string_view titleLocalizationKey;
  // The settings window groups settings on cards. If this setting is the last one on its card, this text is
  // shown below the card.
  std::string_view descriptionLocalizationKey;
  bool startValue = true;
  bool hide = false;  // initially hidden in the settings window
  bool hideForTablets = false;
  bool beginsCard = false;
  // The types of games in which the setting is visible but can't be changed.
  std::vector<base::GameType> disabledInGames;
  bool needUpdate = true;  // also added to existing files that lack this setting
};

// All settings, in the order in which the settings window shows them.
struct SettingsConfig {
  std::vector<std::pair<base::SettingsItemType, SettingsConfigItem>> items;

  const SettingsConfigItem* GetSettingsConfigItem(base::SettingsItemType type) const;
};

const SettingsConfig& DefaultSettingsConfig();

}  // namespace core
