// The windows that every scene may open, drawn over a page; see controls_gallery_test.cpp.
#include "tests/support/windows_test.h"
#include "tests/ui/pages.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/views/action_sheet_view.h"
#include "ui/views/ad_warning_window.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/loading_screens.h"
#include "ui/views/vard_popup.h"

namespace ui {
namespace {

class WindowsGallery : public test::WindowsUiTest {
 protected:
  WindowsGallery() { test::MakePage(_engine, _canvas, "rows").SetAsFirstSibling(); }
};

TEST_F(WindowsGallery, Alert) {
  _windows.Open<VardPopupController>(VardPopupData{.TitleKey = "um_no_internet_popup_title",
                                                    .TextKey = "um_no_internet_popup_text",
                                                    .ScreenId = "no_internet_popup",
                                                    .Button1Data = {"common_ok", [] {}}},
                                      true);
  RunSeconds(0.5f);
  Shoot("alert");
  _windows.Back();
  RunSeconds(0.5f);
  _windows.Open<VardPopupController>(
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
  _windows.Open<VardLoadingScreenController>(VardLoadingScreenData{});
  RunSeconds(0.3f);
  Shoot("loading-screen");
  _windows.Open<AdWarningWindowController>(AdWarningWindowSettings{});
  RunSeconds(0.5f);
  Shoot("ad-warning");
  _windows.Open<SplashWindowController>();
  RunSeconds(1);
  Shoot("splash");
}

class Chooser final : public AbstractWindowController<BaseActionSheetView> {
 public:
  std::string ScreenId() const override { return "chooser"; }
  BaseActionSheetView& Sheet() const { return View(); }

 protected:
  void OnSubscribe() override {}
};

TEST_F(WindowsGallery, Sheet) {
  engine::Node& page = test::MakePage(_engine, _canvas, "sheet");
  page.SetActive(false);
  UiSceneSettings own(_engine.GetTypes());
  own.Add("BaseActionSheetView", engine::Template(page));
  _windows.AddUiSceneSettings(own);
  Chooser& chooser = *_windows.Open<Chooser>(true);
  engine::Node& sheet = *chooser.GetView();
  RoundRows(*sheet.FindDeep("rows"));
  const auto fill = [&](const char* name, const char* key, int experience) -> VardButtonWithImage& {
    auto& row = *sheet.FindDeep(name)->Get<VardButtonWithImage>();
    row.node().FindDeep("name")->Get<LocalizedText>()->SetKey(key);
    row.SetSprite(std::string("illustrations/difficulty-") + name);
    if (experience) row.SetExperience(experience);
    return row;
  };
  fill("easy", "main_menu_newgame_easy", 20);
  fill("hard", "main_menu_newgame_hard", 45);
  fill("evil", "main_menu_newgame_evil", 0).SetState(DifficultyState::locked, "Win 3 Expert games to unlock");
  RunSeconds(0.5f);
  Shoot("sheet");
  _windows.RemoveSceneSettings(own);
}

}  // namespace
}  // namespace ui
