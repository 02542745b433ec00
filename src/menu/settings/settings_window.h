// The settings window, which players open from the options window.
#pragma once

#include "menu/settings/settings_content.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace menu {

class SettingsWindowView final : public ui::BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // fields: content
  void Init() override;
  SettingsContent& Content() const { return *_content; }

 protected:
  void ShowLogic(ui::Action onComplete) override;
  void OnUnsubscribe() override { _content->OnUnsubscribe(); }

 private:
  base::Ref<SettingsContent> _content;
};

class SettingsWindowController final : public ui::AbstractWindowController<SettingsWindowView>,
                                       public ui::IOpen<SettingsWindowModel> {
 public:
  std::string ScreenId() const override;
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
