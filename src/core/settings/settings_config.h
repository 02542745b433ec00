// Which switches the player has, how they begin and how the settings window shows them.
#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "base/terms/game_terms.h"
#include "base/terms/settings.h"

namespace core {

// The place of a row in its visual group.
enum class SettingsViewItemState { Single = 0, GroupStart = 1, GroupMiddle = 2, GroupEnd = 3 };

struct SettingsConfigItem {
  std::string_view titleLocalizationKey;
  std::string_view descriptionLocalizationKey;  // below the group, after its last row
  bool startValue = true;
  bool hide = false;  // never shown in the settings panel
  bool hideForTablets = false;
  bool withoutDescriptionPanel = false;
  SettingsViewItemState viewState = SettingsViewItemState::Single;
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
