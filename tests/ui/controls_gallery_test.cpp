// Pages with every control in every state, drawn on each kind of device and in each theme. They fail when a
// layout is broken or a text is cut; how they look is for eyes: SUDOKU_PICTURES=/tmp/pictures.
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

class GalleryTest : public test::UiTest {
 protected:
  using UiTest::UiTest;
};

TEST_F(GalleryTest, Buttons) {
  engine::Node& page = test::MakePage(_engine, _canvas, "buttons");
  RunFrames(2);
  Press(*page.FindDeep("pressed"));
  _engine.GetInput().SetFocused(page.FindDeep("focused"));
  RunSeconds(0.2f);
  Shoot("buttons");
}

TEST_F(GalleryTest, Rows) {
  engine::Node& page = test::MakePage(_engine, _canvas, "rows");
  for (const char* card : {"switches", "links", "single"}) RoundRows(*page.FindDeep(card));
  const auto find = [&](const char* row) { return page.FindDeep(row)->GetInChildren<VardToggle>(); };
  find("sounds")->SetStartValue(true);
  find("locked")->SetStartValue(true);
  find("locked")->SetInteractable(false);
  find("lockedOff")->SetInteractable(false);
  RunFrames(2);
  Press(*page.FindDeep("pressed"));
  Shoot("rows");
}

TEST_F(GalleryTest, Widgets) {
  engine::Node& page = test::MakePage(_engine, _canvas, "widgets");
  page.FindDeep("three")->Get<SegmentedControls>()->Init(
      {.Segments = {{"Day", ""}, {"Week", "3"}, {"Month", ""}, {"Year", ""}}, .Selection = 0});
  page.FindDeep("two")->Get<SegmentedControls>()->Init(
      {.Segments = {{"Mine", ""}, {"All", ""}}, .Selection = 1});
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
  Shoot("widgets");
}

}  // namespace
}  // namespace ui
