// Shows alerts, loading screens, an action sheet and the transitions between settings pages, over a page with
// controls. See also control_pages_test.cpp.
#include "tests/ui/pages.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/views/action_sheet_view.h"
#include "ui/views/ad_warning_window.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/loading_screens.h"
#include "ui/views/modal_window_transition.h"
#include "ui/views/vard_popup.h"

namespace ui {
namespace {

class WindowPages : public test::PagesTest {
 protected:
  WindowPages() { MakePage("rows"); }
};

TEST_P(WindowPages, Alert) {
  _windows.Open<VardPopupController>(VardPopupData{.TitleKey = "um_no_internet_popup_title",
                                                   .TextKey = "um_no_internet_popup_text",
                                                   .ScreenId = "no_internet_popup",
                                                   .Button1Data = {"common_ok", [] {}}},
                                     true);
  RunSeconds(0.5f);
  Look("alert");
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
  Look("alert-two");
}

TEST_P(WindowPages, LoadingScreens) {
  _windows.Open<VardLoadingScreenController>(VardLoadingScreenData{});
  RunSeconds(0.3f);
  Look("loading-screen");
  _windows.Open<AdWarningWindowController>(AdWarningWindowSettings{});
  RunSeconds(0.5f);
  Look("ad-warning");
  _windows.Open<SplashWindowController>();
  RunSeconds(1);
  Look("splash");
}

class Chooser final : public AbstractWindowController<BaseActionSheetView> {
 public:
  std::string ScreenId() const override { return "chooser"; }
  BaseActionSheetView& Sheet() const { return View(); }

 protected:
  void OnSubscribe() override {}
};

TEST_P(WindowPages, Sheet) {
  engine::Node& page = MakePage(GetParam().screen.profile.isTablet ? "sheet_tablet" : "sheet");
  page.SetActive(false);
  UiSceneSettings own(_engine.GetTypes());
  own.Add("BaseActionSheetView", engine::Template(page));
  _windows.AddUiSceneSettings(own);
  engine::Node& button = Make("<node anchors='bottom' position='0 140' size='480 58'/>");
  Chooser& chooser = *_windows.Open<Chooser>(true);
  engine::Node& sheet = *chooser.GetView();
  chooser.Sheet().TargetRect = button;
  RoundCardCorners(*sheet.FindDeep("rows"));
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
  Look("sheet");
  _windows.RemoveSceneSettings(own);
}

TEST_P(WindowPages, Settings) {
  const bool isTablet = GetParam().screen.profile.isTablet;
  engine::Node& first = MakePage(isTablet ? "settings_tablet" : "settings");
  engine::Node& second = MakePage(isTablet ? "settings_tablet" : "settings");
  engine::Node& page = *_canvas.FindDeep("page");
  page.SetAsFirstSibling();
  for (engine::Node* window : {&first, &second}) RoundCardCorners(*window->FindDeep("game"));
  second.SetActive(false);
  using enum VardTransitionType;
  if (isTablet)
    ModalWindowTransition(Forward, ModalOpenType::New).Transition(&page, &first, {});
  else
    VardTransition(Forward, VardTransitionDirection::DownToUp).Transition(&page, &first, {});
  RunSeconds(0.1f);
  Look("settings-opening");
  RunSeconds(0.3f);
  Look("settings");
  second.SetActive(true);
  second.SetAsLastSibling();
  if (isTablet)
    ModalWindowTransition(Forward, ModalOpenType::New).Transition(&first, &second, {});
  else
    VardTransitionWithFading(Forward, VardTransitionDirection::FromRightToLeft)
        .Transition(&first, &second, {});
  RunSeconds(0.15f);
  Look("settings-deeper");
  RunSeconds(0.4f);
  Look("settings-covered");
}

INSTANTIATE_TEST_SUITE_P(Players, WindowPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace ui
