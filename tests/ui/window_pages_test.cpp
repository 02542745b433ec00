// Shows alerts, loading screens, an action sheet and the transitions between settings pages, over a page with
// controls. See also control_pages_test.cpp.
#include "tests/ui/pages.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/loading/ad_warning_window.h"
#include "ui/loading/app_icon_views.h"
#include "ui/loading/loading_screens.h"
#include "ui/popups/action_sheet_view.h"
#include "ui/popups/vard_popup.h"
#include "ui/transitions/modal_window_transition.h"

namespace ui {
namespace {

class DifficultyChooser final : public AbstractWindowController<BaseActionSheetView> {
 public:
  std::string ScreenId() const override { return "chooser"; }
  BaseActionSheetView& Sheet() const { return View(); }

 protected:
  void OnSubscribe() override {}
};

class WindowPages : public test::PagesTest {
 protected:
  WindowPages() { CreatePage("rows"); }
  static void OpenSettings(engine::Node& background, engine::Node& settings) {
    using enum VardTransitionType;
    if (GetParam().screen.profile.isTablet)
      ModalWindowTransition(Forward, ModalOpenType::New).Transition(&background, &settings, {});
    else
      VardTransition(Forward, VardTransitionDirection::DownToUp).Transition(&background, &settings, {});
  }
  static void OpenSubpage(engine::Node& settings, engine::Node& subpage) {
    using enum VardTransitionType;
    if (GetParam().screen.profile.isTablet)
      ModalWindowTransition(Forward, ModalOpenType::New).Transition(&settings, &subpage, {});
    else
      VardTransitionWithFading(Forward, VardTransitionDirection::FromRightToLeft)
          .Transition(&settings, &subpage, {});
  }
  // Adds the layout of the sheet to `windowLayouts`, and opens the sheet. On tablets, it points at a button
  // at the bottom edge.
  engine::Node& OpenDifficultySheet(UiSceneSettings& windowLayouts) {
    engine::Node& layout = CreatePage(GetParam().screen.profile.isTablet ? "sheet_tablet" : "sheet");
    layout.SetActive(false);
    windowLayouts.Add("BaseActionSheetView", engine::Template(layout));
    _windows.AddUiSceneSettings(windowLayouts);
    engine::Node& button = Make("<node anchors='bottom' position='0 140' size='480 58'/>");
    DifficultyChooser& chooser = *_windows.Open<DifficultyChooser>(AsPopup);
    chooser.Sheet().TargetRect = button;
    engine::Node& sheet = *chooser.GetView();
    return sheet;
  }
  static VardButtonWithImage& ShowDifficulty(const engine::Node& sheet, const std::string& difficulty) {
    auto& row = *sheet.FindDeep(difficulty)->Get<VardButtonWithImage>();
    row.node().FindDeep("name")->Get<LocalizedText>()->SetKey("main_menu_newgame_" + difficulty);
    row.SetSprite("difficulties/" + difficulty);
    return row;
  }
};

TEST_P(WindowPages, AlertsWithOneAndTwoButtons) {
  const bool isPopup = true;
  _windows.Open<VardPopupController>(VardPopupData{.TitleKey = "um_no_internet_popup_title",
                                                   .TextKey = "um_no_internet_popup_text",
                                                   .ScreenId = "no_internet_popup",
                                                   .Button1Data = {"common_ok", [] {}}},
                                     isPopup);
  RunSeconds(0.5f);
  CheckTextsAndSaveScreenshot("alert");
  _windows.Back();
  RunSeconds(0.5f);
  _windows.Open<VardPopupController>(
      VardPopupData{.TitleKey = "second_chance_popup_title",
                    .TextKey = "second_chance_popup_body",
                    .ScreenId = "are_you_sure",
                    .Button1Data = {"second_chance_popup_button_yes", [] {}},
                    .Button2Data = VardPopupButtonData{"second_chance_popup_button_no", [] {}}},
      isPopup);
  RunSeconds(0.5f);
  CheckTextsAndSaveScreenshot("alert-two");
}

TEST_P(WindowPages, LoadingScreenAdWarningAndSplashScreen) {
  _windows.Open<VardLoadingScreenController>(VardLoadingScreenData{});
  RunSeconds(0.3f);
  CheckTextsAndSaveScreenshot("loading-screen");
  _windows.Open<AdWarningWindowController>(AdWarningWindowSettings{});
  RunSeconds(0.5f);
  CheckTextsAndSaveScreenshot("ad-warning");
  _windows.Open<SplashWindowController>();
  RunSeconds(1);
  CheckTextsAndSaveScreenshot("splash");
}

TEST_P(WindowPages, SheetWithDifficulties) {
  UiSceneSettings windowLayouts(_engine.GetTypes());
  const engine::Node& sheet = OpenDifficultySheet(windowLayouts);
  ShowDifficulty(sheet, "easy").SetExperience(20);
  ShowDifficulty(sheet, "hard").SetExperience(45);
  ShowDifficulty(sheet, "evil").SetState(DifficultyState::locked, "Win 3 Expert games to unlock");
  RunSeconds(0.5f);
  CheckTextsAndSaveScreenshot("sheet");
  _windows.RemoveSceneSettings(windowLayouts);
}

TEST_P(WindowPages, TransitionsToSettingsAndToOneOfTheirPages) {
  const bool isTablet = GetParam().screen.profile.isTablet;
  const std::string layout = isTablet ? "settings_tablet" : "settings";
  engine::Node &settings = CreatePage(layout), &subpage = CreatePage(layout);
  engine::Node& background = *_canvas.FindDeep("page");
  background.SetAsFirstSibling();
  for (engine::Node* page : {&settings, &subpage}) RoundCardCorners(*page->FindDeep("game"));
  subpage.SetActive(false);
  OpenSettings(background, settings);
  RunSeconds(0.1f);
  CheckTextsAndSaveScreenshot("settings-opening");
  RunSeconds(0.3f);
  CheckTextsAndSaveScreenshot("settings");
  subpage.SetActive(true);
  subpage.SetAsLastSibling();
  OpenSubpage(settings, subpage);
  RunSeconds(0.15f);
  CheckTextsAndSaveScreenshot("settings-deeper");
  RunSeconds(0.4f);
  CheckTextsAndSaveScreenshot("settings-covered");
}

INSTANTIATE_TEST_SUITE_P(Players, WindowPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace ui
