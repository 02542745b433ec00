// Lets the game read and change the settings that the player can switch on and off. `Changed` is raised after
// the file has been written.
#pragma once

#include "core/settings/global_settings_file.h"

namespace core {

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
