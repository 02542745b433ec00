// "global_settings.dat": the settings that the player can switch on and off, and the selected theme.
#pragma once

#include "serialization/record.h"

namespace core {

struct GlobalSettingsItemSaveData {
  bool Value = false;
  bool HideInSettingsPanel = false;

  bool operator==(const GlobalSettingsItemSaveData&) const = default;
};

struct GlobalSettingsSaveData {
  std::map<std::uint8_t, GlobalSettingsItemSaveData> Settings;  // by SettingsItemType
  int SyncThemeSwitch = 0;                                      // 1 if the theme follows the device
  int Theme = 0;                                                // ThemeState
  int IsZendeskMyTicketsButtonActive = 0;  // 1 if the player has received messages from the support team

  bool operator==(const GlobalSettingsSaveData&) const = default;
};

}  // namespace core

template <>
struct serialization::Record<core::GlobalSettingsItemSaveData> {
  using Data = core::GlobalSettingsItemSaveData;
  static constexpr RecordInfo Info{.name = "GlobalSettingsItemSaveData", .classId = 4};
  static constexpr std::tuple Fields{Field{1, &Data::Value}, Field{2, &Data::HideInSettingsPanel}};
};

template <>
struct serialization::Record<core::GlobalSettingsSaveData> {
  using Data = core::GlobalSettingsSaveData;
  static constexpr RecordInfo Info{.name = "GlobalSettingsSaveData", .classId = 3, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &Data::Settings}, Field{2, &Data::SyncThemeSwitch},
                                     Field{3, &Data::Theme}, Field{4, &Data::IsZendeskMyTicketsButtonActive}};
};
