// Tests parts of the win screen without playing a level.
#include "menu/play_time_text.h"
#include "menu/win/reveal_widget.h"
#include "menu/win/widget_list.h"
#include "menu/win/win_screen_widgets_view.h"
#include "tests/support/game_test.h"

namespace menu {
namespace {

TEST(PlayTime, ShowsMinutesAndSecondsWithoutHours) {
  for (const auto& [seconds, text] : {std::pair{3725.5f, "62:06"},
                                      {10925.5f, "182:06"},
                                      {59.5f, "01:00"},
                                      {58.5f, "00:58"},
                                      {0.0f, "00:00"}})
    EXPECT_EQ(PlayTimeText(seconds), text);
}

// --- widgets that appear one after another

using WidgetsViewTest = test::GameTest;
TEST_F(WidgetsViewTest, ThePauseAfterTheWidgetsIsLongerIfThereAreMany) {
  struct Case {
    int widgetCount;
    double secondsUntilLastWidget, pauseSeconds;
  };
  for (const auto& [widgetCount, secondsUntilLastWidget, pauseSeconds] :
       {Case{.widgetCount = 0, .secondsUntilLastWidget = 0, .pauseSeconds = 0},
        Case{.widgetCount = 1, .secondsUntilLastWidget = 0.1, .pauseSeconds = 1},
        Case{.widgetCount = 9, .secondsUntilLastWidget = 0.9, .pauseSeconds = 1.2}}) {
    auto& list = _root.AddChild("list").Add<WinScreenScrollView>();
    WinScreenWidgetsView view(list);
    game::WinScreenWidgets widgets;
    const engine::Template noLayout;
    for (int i = 0; i < widgetCount; ++i)
      widgets.push_back(std::make_shared<game::WinScreenWidgetWrapper>(noLayout));
    bool hasEnded = false;
    const bool showsLevelPreview = true;
    list.Start(view.ShowWidgetsAnimationCor(
        widgets, [&] { hasEnded = true; }, showsLevelPreview));
    int frames = 0;
    for (; !hasEnded && frames < 600; ++frames) RunFrames(1);
    EXPECT_NEAR(frames / 60.0, secondsUntilLastWidget + pauseSeconds, 0.04) << widgetCount;
  }
}

struct PlainWidget final : game::AbstractWidgetController {
  engine::OpacityGroup& Group() const override { return *node().Get<engine::OpacityGroup>(); }
  engine::Node& ContentParent() const override { return node(); }
  void Subscribe() override {}
  void Unsubscribe() override {}
  void Show() override { node().SetActive(true); }
  void Hide() override {}
  float HeightThatCanBeHidden() const override { return hideableHeight; }
  float hideableHeight = 0;
};

TEST_F(WidgetsViewTest, ARevealedWidgetFadesInAndRises) {
  engine::Node& node = _root.AddChild("widget");
  node.Add<engine::OpacityGroup>();
  auto& widget = node.Add<PlainWidget>();
  RevealWidget(widget, {.Fade = 0.6f});
  EXPECT_EQ(widget.Group().Alpha(), 0);
  EXPECT_EQ(node.Position().y, -24);
  RunSeconds(0.7f);
  EXPECT_EQ(widget.Group().Alpha(), 1);
  EXPECT_EQ(node.Position().y, 0);
}

// --- the end of the list

engine::Node& AddWidgetList(engine::Node& parent, const std::vector<float>& heights) {
  engine::Node& list = parent.AddChild("list");
  for (const float height : heights) {
    engine::Node& widget = list.AddChild("widget");
    widget.Add<PlainWidget>();
    widget.Add<engine::LayoutElement>().SetPreferred({-1, height});
  }
  return list;
}

using WidgetListTest = test::GameTest;
TEST_F(WidgetListTest, EndsBelowTheLastWidgetThatFitsAboveTheArrow) {
  const engine::Node& list = AddWidgetList(_root, {84, 72, 170});
  for (const auto& [height, heightBelowWidgets] :
       {std::pair{50.0f, 0.0f}, {179.0f, 75.0f}, {199.0f, 95.0f}, {200.0f, 0.0f}, {390.0f, 16.0f}})
    EXPECT_EQ(GetHeightBelowWidgets(list, height), heightBelowWidgets) << height;
}

TEST_F(WidgetListTest, HidesTheUnimportantPartOfAWidgetIfItDoesNotFit) {
  const engine::Node& list = AddWidgetList(_root, {84, 230, 148});
  list.Children()[1]->Get<PlainWidget>()->hideableHeight = 40;
  for (const auto& [height, heightBelowWidgets] :
       {std::pair{297.0f, 193.0f}, {298.0f, 0.0f}, {357.0f, 59.0f}, {358.0f, 0.0f}})
    EXPECT_EQ(GetHeightBelowWidgets(list, height), heightBelowWidgets) << height;
}

}  // namespace
}  // namespace menu
