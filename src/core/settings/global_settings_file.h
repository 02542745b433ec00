// Stores the settings that the player can switch on and off, and the selected theme.
#pragma once

#include <optional>

#include "base/terms/settings.h"
#include "core/saves/preferences.h"
#include "core/saves/save_file.h"
#include "core/settings/settings_config.h"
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

namespace core {

// Reads and writes "global_settings.dat". If the file can't be read, imports the settings of earlier
// versions.
class GlobalSettingsSerializationController {
 public:
  GlobalSettingsSerializationController(base::Path file, const IPreferences& preferences, bool isTablet,
                                        const SettingsConfig& config = DefaultSettingsConfig());

  // A setting that isn't stored yet is switched off and visible.
  GlobalSettingsItemSaveData GetSettings(base::SettingsItemType type) const;
  // Changes only the values that aren't std::nullopt.
  void SaveSettings(base::SettingsItemType type, std::optional<bool> value, std::optional<bool> hideInPanel);

  int SyncThemeSwitch() const { return _file.Get().SyncThemeSwitch; }
  void SetSyncThemeSwitch(int value) { SetNumber(&GlobalSettingsSaveData::SyncThemeSwitch, value); }
  int Theme() const { return _file.Get().Theme; }
  void SetTheme(int value) { SetNumber(&GlobalSettingsSaveData::Theme, value); }
  int IsZendeskMyTicketsButtonActive() const { return _file.Get().IsZendeskMyTicketsButtonActive; }
  void SetIsZendeskMyTicketsButtonActive(int value) {
    SetNumber(&GlobalSettingsSaveData::IsZendeskMyTicketsButtonActive, value);
  }

 private:
  void SetNumber(int GlobalSettingsSaveData::*number, int value) {
    _file.Change([&](GlobalSettingsSaveData& data) { data.*number = value; });
  }
  GlobalSettingsItemSaveData MakeInitialValue(const SettingsConfigItem& item) const;
  void InitDefault();
  void Migrate(const IPreferences& preferences);
  void ImportOldSettings(const Json& oldSettings);
  void AddMissingSettings();

  SaveFile<GlobalSettingsSaveData> _file;
  const SettingsConfig& _config;
  bool _isTablet;
};

}  // namespace core
