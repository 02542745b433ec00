// A separate window for the avatars, with a header and an optional tab bar.
#pragma once

#include "features/avatars/screens/avatars_window_content.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/windows/window_view_controller.h"

namespace avatars {

struct AvatarsScreenData {
  bool NeedBackButton = false;
  ui::WindowTransition CloseTransition;  // if null, the window slides down
};

class AvatarsScreenVc final : public ui::AbstractWindowViewController, public ui::IOpen<AvatarsScreenData> {
 public:
  // Fields, in addition to those of the base class: content, back, tabBarParent (only if there is a tab bar).
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "avatars_screen"; }
  void Open(AvatarsScreenData data) override { _data = std::move(data); }
  bool OnBackKey() override {
    GoBack();
    return true;
  }

 private:
  static AvatarsController& Avatars() { return AvatarsController::Instance(); }

  void OnInit() override;
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnUnload() override { _avatarsContent->OnUnload(); }
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void ShowTabBar();
  void OnTabBarClick(base::TabBarButtonType tab);
  void GoBack();

  base::Ref<AvatarsWindowContent> _avatarsContent;
  base::Ref<engine::Button> _backButton;
  base::Ref<ui::SafeAreaContent> _tabBarParent;
  base::Ref<ui::TabBarController> _tabBar;
  AvatarsScreenData _data;
  base::Scope _inputSubscriptions;
};

}  // namespace avatars
