// The settings window, which players open from the options window.
#pragma once

#include "base/terms/window_ids.h"
#include "menu/settings/settings_content.h"
#include "ui/windows/window_controller.h"

namespace menu {

class SettingsWindowView final : public ui::ContentWindowView<SettingsContent> {
 public:
  void Init() override;

 protected:
  void ShowLogic(ui::Action onComplete) override;
};

class SettingsWindowController final : public ui::AbstractWindowController<SettingsWindowView>,
                                       public ui::IOpen<SettingsWindowModel> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::SettingsWindow); }
  void Open(SettingsWindowModel model) override;
  bool OnBackKey() override {
    OnBackButton();
    return true;
  }

 protected:
  void OnSubscribe() override;

 private:
  void OnDoneButton();
  void OnBackButton();

  SettingsWindowModel _model;
};

}  // namespace menu
