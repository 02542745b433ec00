// Shows controls in their different states. To save screenshots and check how the controls look, run
// `SUDOKU_PICTURES=/tmp/pictures test_ui`.
#include "tests/ui/pages.h"
#include "ui/controls/pagination.h"
#include "ui/controls/progress_bar_animation.h"
#include "ui/controls/segmented_controls.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/controls/toast_controller.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/controls/vard_toggle.h"

namespace ui {
namespace {

using ControlPages = test::PagesTest;
TEST_P(ControlPages, ButtonsInAllStates) {
  engine::Node& page = CreatePage("buttons");
  RunFrames(2);
  Press(*page.FindDeep("pressed"));
  _engine.GetInput().SetFocused(page.FindDeep("focused"));
  RunSeconds(0.2f);
  CheckTextsAndSaveScreenshot("buttons");
}

TEST_P(ControlPages, SettingsRowsInAllStates) {
  engine::Node& page = CreatePage("rows");
  for (const char* card : {"switches", "links", "single"}) RoundCardCorners(*page.FindDeep(card));
  const auto findSwitch = [&](const char* row) { return page.FindDeep(row)->GetInChildren<VardToggle>(); };
  findSwitch("sounds")->SetStartValue(true);
  findSwitch("locked")->SetStartValue(true);
  findSwitch("locked")->SetInteractable(false);
  findSwitch("lockedOff")->SetInteractable(false);
  RunFrames(2);
  Press(*page.FindDeep("pressed"));
  CheckTextsAndSaveScreenshot("rows");
}

TEST_P(ControlPages, SegmentsDotsProgressToastAndTabs) {
  engine::Node& page = CreatePage("widgets");
  auto& periods = *page.FindDeep("three")->Get<SegmentedControls>();
  periods.Init({.Segments = {{"Day", ""}, {"Week", "3"}, {"Month", ""}, {"Year", ""}}, .Selection = 0});
  auto& owners = *page.FindDeep("two")->Get<SegmentedControls>();
  owners.Init({.Segments = {{"Mine", ""}, {"All", ""}}, .Selection = 1});
  page.FindDeep("dots")->Get<Pagination>()->Initialize(4, 1);
  page.FindDeep("progress")->Get<RoundedProgressBar>()->SetProgress(0.66f);
  page.FindDeep("counter")->Get<ProgressBarAnimation>()->Play(10, 2);
  auto& toast = *page.FindDeep("toast")->Get<ToastController>();
  toast.OnInit({.TitleText = "You are offline",
                .DescriptionText = "Your awards appear again as soon as you are back online."});
  toast.PlayShow();
  auto& tabs = *page.FindDeep("tabs")->Get<TabBarController>();
  tabs.SetButtons({TabBarButtonType::Main, TabBarButtonType::DailyChallenge, TabBarButtonType::Statistic},
                  TabBarButtonType::Main);
  tabs.Show();
  RunSeconds(1.2f);
  CheckTextsAndSaveScreenshot("widgets");
}

INSTANTIATE_TEST_SUITE_P(Players, ControlPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace ui
