#include "engine/controls/snap_pager.h"
#include "tests/support/ui_test.h"
#include "ui/windows/back_button.h"

namespace ui {
namespace {

using InputRulesTest = test::UiTest;

struct Handler final : IBackButtonHandler {
  Handler(std::string handlerName, int handlerOrder, bool active, std::string& handled)
      : name(std::move(handlerName)), order(handlerOrder), isActive(active), log(handled) {}
  bool IsActive() const override { return isActive; }
  int Order() const override { return order; }
  void Handle() override { log += name; }
  std::string name;
  int order;
  bool isActive;
  std::string& log;
};

TEST_F(InputRulesTest, BackKeyGoesToTheHighestActiveCanvasAndOfEqualOnesToTheLatest) {
  std::string handled;
  Handler scene("scene ", 0, true, handled), main("main ", 3000, true, handled),
      idle("idle ", 9000, false, handled), event("event ", 3000, true, handled);
  auto& listener = BackButtonListener::Instance(_engine);
  std::vector<base::Subscription> all;
  for (Handler* handler : {&scene, &main, &idle, &event}) all.push_back(listener.RegisterHandler(*handler));
  const auto press = [&] {
    _engine.GetInput().PressKey(engine::Key::Back);
    RunFrames(2);
  };
  press();
  all.pop_back();
  press();
  main.isActive = false;
  press();
  EXPECT_EQ(handled, "event main scene ");
}

TEST_F(InputRulesTest, ListInAPagerGivesAwayDragsThatItCannotUse) {
  engine::Node& pager = Make(R"(
    <node name="pager" size="200 200">
      <ScrollView content="#pages" vertical="false"/>
      <node name="pages" size="600 200" anchors="left">
        <node name="list" anchors="fill">
          <ScrollRectEx content="#rows" horizontal="false"/>
          <EmptyGraphic/>
          <node name="rows" size="600 900"/>
        </node>
      </node>
    </node>)");
  engine::Node& pages = *pager.Find("pages");
  engine::Node& rows = *pager.Find("pages/list/rows");
  for (const auto& [way, pagesMove] : {std::pair{base::Vec2{-100, 30}, true}, {{-30, 100}, false}}) {
    const base::Vec2 page = pages.LocalPosition();
    const base::Vec2 row = rows.LocalPosition();
    Press(pager);
    for (int step = 1; step <= 5; ++step) {
      _engine.GetInput().Move(0, engine::WorldToScreen(_engine, pager.WorldPosition()) + way * (0.2f * step));
      RunFrames(1);
    }
    EXPECT_EQ(pages.LocalPosition() != page, pagesMove);
    EXPECT_EQ(rows.LocalPosition() != row, !pagesMove);
    Release();
    RunFrames(60);
  }
}

TEST_F(InputRulesTest, OneFingerTurnsPagesWhileAnotherScrollsAListInThem) {
  engine::Node& node = Make(R"(
    <node size="200 200">
      <SnapPager content="#pages" turn="step"/>
      <node name="pages" anchors="left fill" pivot="0 0.5">
        <node><ScrollRectEx content="#rows" horizontal="false"/><EmptyGraphic/><node name="rows" size="200 900"/></node>
        <node/>
      </node>
    </node>)");
  auto& pager = *node.Get<engine::SnapPager>();
  pager.Remeasure();
  const engine::Node& rows = *node.FindDeep("rows");
  engine::Input& input = _engine.GetInput();
  const base::Vec2 middle = engine::WorldToScreen(_engine, node.WorldPosition());
  for (const int finger : {0, 1}) input.Press(finger, middle);
  input.Move(0, middle + base::Vec2{-60, 0});
  input.Move(1, middle + base::Vec2{0, 60});
  RunFrames(1);
  const float before = rows.Position().y;
  input.Release(0);
  input.Move(1, middle + base::Vec2{0, 90});
  RunFrames(60);
  EXPECT_EQ(pager.Page(), 1);
  EXPECT_FALSE(pager.IsMoving());
  EXPECT_GT(rows.Position().y, before);
}

}  // namespace
}  // namespace ui
