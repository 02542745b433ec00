// Lists the settings that the player can switch on and off, with their initial values.
#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "base/terms/game_terms.h"
#include "base/terms/settings.h"

namespace core {

struct SettingsConfigItem {
  std::string_view titleLocalizationKey;
  std::string_view icon;        // the name of a picture
  std::string_view tileColour;  // a theme key; if empty, the tile behind the icon has the layout's colour
  std::string_view picture;     // a layout that is shown instead of the icon
  // Shown below the setting if it is the last one on its card in the settings window.
  std::string_view descriptionLocalizationKey;
  bool startValue = true;
  bool hide = false;  // initially hidden in the settings window
  bool hideForTablets = false;
  bool beginsCard = false;
  // The types of games in which the setting can't be changed.
  std::vector<base::GameType> disabledInGames;
  bool needUpdate = true;  // also added to existing files that lack it
};

// All settings, in the order in which the settings window shows them.
struct SettingsConfig {
  std::vector<std::pair<base::SettingsItemType, SettingsConfigItem>> items;

  const SettingsConfigItem* GetSettingsConfigItem(base::SettingsItemType type) const;
};

const SettingsConfig& DefaultSettingsConfig();

}  // namespace core
