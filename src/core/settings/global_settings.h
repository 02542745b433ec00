// The player's switches and the choice of theme, in "global_settings.dat".
#pragma once

#include <optional>

#include "base/terms/settings.h"
#include "core/saves/preferences.h"
#include "core/saves/save_file.h"
#include "core/settings/settings_config.h"
#include "serialization/records/settings.h"

namespace core {

// Owns the file. The first time it takes over what earlier versions kept in the preferences.
class GlobalSettingsSerializationController {
 public:
  GlobalSettingsSerializationController(base::Path file, const IPreferences& preferences, bool isTablet,
                                        const SettingsConfig& config = DefaultSettingsConfig());

  // Off and shown for an item that is not stored.
  serialization::GlobalSettingsItemSaveData GetSettings(base::SettingsItemType type) const;
  // What is not given stays, or is off for an item that was not stored.
  void SaveSettings(base::SettingsItemType type, std::optional<bool> value, std::optional<bool> hideInPanel);

  int SyncThemeSwitch() const { return _file.Get().SyncThemeSwitch; }
  void SetSyncThemeSwitch(int value);
  int Theme() const { return _file.Get().Theme; }
  void SetTheme(int value);
  int IsZendeskMyTicketsButtonActive() const { return _file.Get().IsZendeskMyTicketsButtonActive; }
  void SetIsZendeskMyTicketsButtonActive(int value);

 private:
  serialization::GlobalSettingsItemSaveData StartOf(const SettingsConfigItem& item) const;
  void InitDefault();
  void Migrate(const IPreferences& preferences);
  void AddMissing();

  SaveFile<serialization::GlobalSettingsSaveData> _file;
  const SettingsConfig& _config;
  bool _isTablet;
};

// The switches as everybody reads them. `Changed` is raised when the file has been written.
class GlobalSettings final : public base::ISettings {
 public:
  explicit GlobalSettings(GlobalSettingsSerializationController& controller) : _controller(controller) {}

  bool GetValue(base::SettingsItemType type) const override { return _controller.GetSettings(type).Value; }
  void SetValue(base::SettingsItemType type, bool value) override;
  bool GetHideInSettingsPanelValue(base::SettingsItemType type) const {
    return _controller.GetSettings(type).HideInSettingsPanel;
  }
  void SetHideInSettingsPanelValue(base::SettingsItemType type, bool value) override;

 private:
  GlobalSettingsSerializationController& _controller;
};

}  // namespace core
