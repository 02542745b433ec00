// Tests the window of the Me tab. The tests fill the window with their own rows instead of the game's.
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/me/screens/me_window_controller.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_manager.h"

namespace me {
namespace {

// Calls return a copy of `rows`, but its list holds shared pointers, so the window and the test
// work on the same row objects. A changed list reaches the window when it asks for the settings
// again.
struct FakeRowProvider final : IMeWindowAppStateSender {
  MeWindowElementsSettings GetElementsSettings(MeWindowController&) override { return rows; }
  void OnTabBarClick(base::TabBarButtonType) override {}
  void OnClickSound() override {}
  void OnBack() override {}
  MeWindowElementsSettings rows;
};

class MeWindowTest : public test::ScenarioTest {
 protected:
  void SetUp() override {
    Start({.features = {{"me"}}});
    ToMenu();
  }
  // The window has a pointer to `_rowProvider`, so the game has to end before the fixture's
  // members are destroyed.
  void TearDown() override { Kill(); }

  // The returned reference lets a test add callbacks to the row. It stays valid when more rows are
  // added, because the list moves only the shared pointers. `GroupOrder` is the list size before
  // the insertion: 0, 1, 2 and so on.
  MeWindowElementSettingsBase& AddRow(const std::string& name, const std::string& layout) {
    const auto row = std::make_shared<MeWindowElementSettingsBase>(
        MeWindowElementSettingsBase{.Name = name,
                                    .ControlTemplate = engine::Template("layouts/me/" + layout),
                                    .Height = 44,
                                    .GroupId = 1,
                                    .GroupOrder = static_cast<int>(_rowProvider.rows.ElementsList.size())});
    _rowProvider.rows.ElementsList.push_back(row);
    return *row;
  }
  void ReopenWindow() {
    auto& windows = core::ProjectContext::Get<ui::WindowsManager>();
    if (Screen() == "me") windows.Back();
    Wait(1);
    windows.Open<MeWindowController>(MeWindowSettings{.AppStateSender = &_rowProvider});
    Wait(1);
  }

  FakeRowProvider _rowProvider;
};

// A divider needs an available row on both sides: `lower_line` has none below it, and `upper_line`
// loses the one above it when `first` becomes unavailable.
TEST_F(MeWindowTest, ALineIsOnlyVisibleBetweenTwoButtons) {
  bool isFirstAvailable = true;
  AddRow("first", "row").GetControlAvailabilityFunc = [&](const auto&) { return isFirstAvailable; };
  AddRow("upper_line", "divider");
  AddRow("second", "row");
  AddRow("lower_line", "divider");
  ReopenWindow();
  EXPECT_TRUE(Sees("upper_line"));
  EXPECT_FALSE(Sees("lower_line"));
  isFirstAvailable = false;
  _rowProvider.RequestUpdate.Invoke();
  Wait(0.1);
  EXPECT_FALSE(Sees("upper_line"));
}

TEST_F(MeWindowTest, APaneIsRemovedWithItsRowAndNotReopenedByDefault) {
  AddRow("first", "row").GetContentTemplateFunc = [](const auto&) {
    return engine::Template("layouts/me/about_pane");
  };
  AddRow("second", "row");
  ReopenWindow();
  Tap("first");
  EXPECT_TRUE(Sees("version"));
  ReopenWindow();
  EXPECT_FALSE(Sees("version"));
  // Opens the pane again, so that the window is closed with an open pane whose row then
  // disappears.
  Tap("first");
  _rowProvider.rows.ElementsList.erase(_rowProvider.rows.ElementsList.begin());
  ReopenWindow();
  EXPECT_FALSE(Sees("first"));
  EXPECT_TRUE(CanTap("second"));
}

TEST_F(MeWindowTest, MeContentOffsetMovesOnlyTheUpperEdge) {
  Engine().GetAssets().AddText("layouts/me/lowered", R"(<node size="300 500">
    <node name="pane" anchors="fill" insets="0 10 0 0"><MeContentOffset/></node></node>)");
  const engine::Node& layoutNode =
      engine::CreateLayout(Engine(), "layouts/me/lowered", &Engine().GetScenes().PersistentRoot());
  // The inset of 10 gives the x of -10, which must survive, while the insets alone would leave y
  // at 0 instead of -32.
  EXPECT_EQ(layoutNode.Children().front()->UpperRightOffset(), (base::Vec2{-10, -32}));
}

}  // namespace
}  // namespace me
