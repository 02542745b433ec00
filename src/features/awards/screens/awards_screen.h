// A separate window for the awards gallery. The menu opens it if there is no "Me" tab.
#pragma once

#include "features/awards/screens/awards_window_content.h"
#include "ui/windows/window_view_controller.h"

namespace awards {

struct AwardsScreenData {
  bool IsBackButtonType = false;         // shows the back button instead of Done
  ui::WindowTransition CloseTransition;  // if null, the window slides down
};

class AwardsScreenVc final : public ui::AbstractWindowViewController,
                             public ui::IOpen<AwardsScreenData>,
                             public ui::IOpen<menu::AwardsScreenSettings> {
 public:
  // Fields, in addition to those of the base class: content, toast, back, done, scrim (optional).
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override;
  void Open(AwardsScreenData data) override { _data = std::move(data); }
  void Open(menu::AwardsScreenSettings) override { _data = {}; }
  bool OnBackKey() override;

 private:
  void OnInit() override { _content->OnInit({_toast}); }
  void ShowLogic(ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void HideLogic(ui::Action onComplete) override;
  void OnUnload() override { _content->OnUnload(); }
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void OnDone();

  base::Ref<AwardsWindowContent> _content;
  base::Ref<ui::ToastController> _toast;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _doneButton;
  base::Ref<engine::OpacityGroup> _scrim;
  AwardsScreenData _data;
  base::Scope _inputSubscriptions;
};

}  // namespace awards
