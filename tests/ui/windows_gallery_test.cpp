// The windows that every scene may open, drawn over a page; see controls_gallery_test.cpp.
#include "tests/ui/pages.h"
#include "ui/views/ad_warning_window.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/loading_screens.h"
#include "ui/views/vard_popup.h"
#include "ui/windows/windows_manager.h"

namespace ui {
namespace {

class WindowsGallery : public test::UiTest {
 protected:
  explicit WindowsGallery(const test::Screen& screen = test::TallPhone, bool isLandscape = false)
      : UiTest(screen, isLandscape) {
    test::MakePage(_engine, _canvas, "rows");
    engine::Node& node = _canvas.AddChild("windows");
    node.SetAnchors({{0, 0}, {1, 1}});
    _windows = &node.Add<WindowsManager>();
    _windows->Initialize({_common.get()}, _texts.project.GetInstance<ILocalizationListener>());
  }
  ~WindowsGallery() override { _windows->Unload(); }

  std::unique_ptr<UiSceneSettings> _common = UiSceneSettings::Load(_engine, "config/windows/common");
  WindowsManager* _windows;
};

TEST_F(WindowsGallery, Alert) {
  _windows->Open<VardPopupController>(VardPopupData{.TitleKey = "um_no_internet_popup_title",
                                                    .TextKey = "um_no_internet_popup_text",
                                                    .ScreenId = "no_internet_popup",
                                                    .Button1Data = {"common_ok", [] {}}},
                                      true);
  RunSeconds(0.5f);
  Shoot("alert");
  _windows->Back();
  RunSeconds(0.5f);
  _windows->Open<VardPopupController>(
      VardPopupData{.TitleKey = "second_chance_popup_title",
                    .TextKey = "second_chance_popup_body",
                    .ScreenId = "are_you_sure",
                    .Button1Data = {"second_chance_popup_button_yes", [] {}},
                    .Button2Data = VardPopupButtonData{"second_chance_popup_button_no", [] {}}},
      true);
  RunSeconds(0.5f);
  Shoot("alert-two");
}

TEST_F(WindowsGallery, LoadingScreens) {
  _windows->Open<VardLoadingScreenController>(VardLoadingScreenData{});
  RunSeconds(0.3f);
  Shoot("loading-screen");
  _windows->Open<AdWarningWindowController>(AdWarningWindowSettings{});
  RunSeconds(0.5f);
  Shoot("ad-warning");
  _windows->Open<SplashWindowController>();
  RunSeconds(1);
  Shoot("splash");
}

}  // namespace
}  // namespace ui
