#include "core/settings/global_settings.h"

namespace core {

void GlobalSettings::SetValue(base::SettingsItemType type, bool value) {
  _controller.SaveSettings(type, value, std::nullopt);
  Changed.Invoke(type);
}

void GlobalSettings::SetHideInSettingsPanelValue(base::SettingsItemType type, bool value) {
  _controller.SaveSettings(type, std::nullopt, value);
}

}  // namespace core
