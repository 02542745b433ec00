#include "core/settings/global_settings_file.h"

#include "base/enum_names.h"
#include "base/terms/keys.h"
#include "core/json/json.h"

namespace core {

using base::KeyValueConsts;
using base::SettingsItemType;

namespace {
std::uint8_t ToStoredKey(SettingsItemType type) {
  return static_cast<std::uint8_t>(type);
}
}  // namespace

GlobalSettingsSerializationController::GlobalSettingsSerializationController(base::Path file,
                                                                             const IPreferences& preferences,
                                                                             bool isTablet,
                                                                             const SettingsConfig& config)
    : _file(std::move(file)), _config(config), _isTablet(isTablet) {
  if (_file.WasRead())
    AddMissingSettings();
  else
    Migrate(preferences);
}

GlobalSettingsItemSaveData GlobalSettingsSerializationController::MakeInitialValue(
    const SettingsConfigItem& item) const {
  return {item.startValue, item.hide || (_isTablet && item.hideForTablets)};
}

void GlobalSettingsSerializationController::InitDefault() {
  for (const auto& [type, item] : _config.items)
    _file.EditWithoutSaving().Settings[ToStoredKey(type)] = MakeInitialValue(item);
}

void GlobalSettingsSerializationController::AddMissingSettings() {
  bool hasAdded = false;
  for (const auto& [type, item] : _config.items)
    if (item.needUpdate)
      hasAdded |=
          _file.EditWithoutSaving().Settings.try_emplace(ToStoredKey(type), MakeInitialValue(item)).second;
  if (hasAdded) _file.Save();
}

void GlobalSettingsSerializationController::Migrate(const IPreferences& preferences) {
  InitDefault();
  GlobalSettingsSaveData& data = _file.EditWithoutSaving();
  data.Theme = preferences.GetNumber(KeyValueConsts::Theme).value_or(0);
  data.SyncThemeSwitch = preferences.GetNumber(KeyValueConsts::SyncThemeSwitch).value_or(0);
  data.IsZendeskMyTicketsButtonActive =
      preferences.GetNumber(KeyValueConsts::IsZendeskMyTicketsButtonActiveKey).value_or(0);
  const Json oldSettings =
      Json::Parse(preferences.GetText(KeyValueConsts::Settings).value_or("{}")).value_or(Json());
  ImportOldSettings(oldSettings);
  _file.Save();
}

// Earlier versions stored each setting under its name or number, as "True" or "False". If a value can't be
// read, no setting is imported.
void GlobalSettingsSerializationController::ImportOldSettings(const Json& oldSettings) {
  if (!oldSettings.IsObject()) return;
  auto settings = _file.Get().Settings;
  for (const auto& [name, setting] : oldSettings.Members()) {
    SettingsItemType type{};
    if (!FromJsonValue(Json(name), type)) continue;
    const auto item = settings.find(ToStoredKey(type));
    if (item == settings.end()) continue;
    const std::string text = setting.Get("value").AsText().value_or("");
    const auto value = text.empty() ? std::optional(false) : Json(text).AsBool();
    if (!value) return;
    item->second = {*value, setting.Get("hideInSettingsPanel").AsBool().value_or(false)};
  }
  _file.EditWithoutSaving().Settings = std::move(settings);
}

GlobalSettingsItemSaveData GlobalSettingsSerializationController::GetSettings(SettingsItemType type) const {
  const auto& settings = _file.Get().Settings;
  const auto item = settings.find(ToStoredKey(type));
  return item == settings.end() ? GlobalSettingsItemSaveData{} : item->second;
}

void GlobalSettingsSerializationController::SaveSettings(SettingsItemType type, std::optional<bool> value,
                                                         std::optional<bool> hideInPanel) {
  _file.Change([&](GlobalSettingsSaveData& data) {
    GlobalSettingsItemSaveData& item = data.Settings[ToStoredKey(type)];
    item = {value.value_or(item.Value), hideInPanel.value_or(item.HideInSettingsPanel)};
  });
}

}  // namespace core
