// The settings page and the about page, as shown inside the "Me" window.
#pragma once

#include "features/me/window_content.h"
#include "menu/about/about_window.h"
#include "menu/settings/settings_content.h"

namespace me {

class MeAboutWindowContent final : public AbstractWindowContent {
 public:
  void Describe(engine::Fields& fields) override { fields("content", _aboutContent); }
  void OnSubscribe() override { _aboutContent->OnSubscribe(); }
  void OnUnsubscribe() override { _aboutContent->OnUnsubscribe(); }
  void ShowLogic() override;

 private:
  base::Ref<menu::AboutContent> _aboutContent;
};

class MeSettingsWindowContent final : public AbstractWindowContent {
 public:
  void Describe(engine::Fields& fields) override { fields("content", _settingsContent); }
  void OnInit(const std::any& /*data*/) override { _settingsContent->CreateItems(); }
  void OnSubscribe() override { _settingsContent->OnSubscribe(); }
  void OnUnsubscribe() override { _settingsContent->OnUnsubscribe(); }
  void ShowLogic() override;

 private:
  base::Ref<menu::SettingsContent> _settingsContent;
};

// Leaves as much space above a pane's content as there is above the first row of the "Me" window.
class MeContentOffset final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace me
