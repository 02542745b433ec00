#include "engine/canvas/canvas.h"

#include <gtest/gtest.h>

#include "engine/canvas/groups.h"
#include "engine/text/text.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

Engine MakeEngine(int width, int height) {
  const DeviceProfile device{"test", std::min(width, height), std::max(width, height), 400, false};
  return Engine(
      {.device = device, .isLandscape = width > height, .dataFolder = test::SharedTemporaryFolder()});
}

TEST(Canvas, ExpandsItsReferenceToTheScreen) {
  struct Case {
    int width, height;
    Vec2 reference, size;
  };
  for (const Case& each :
       {Case{375, 667, {375, 667}, {375, 667}}, Case{1080, 2160, {375, 667}, {375, 750}},
        Case{768, 1024, {768, 1024}, {768, 1024}}, Case{1024, 768, {1024, 768}, {1024, 768}},
        Case{1280, 800, {1024, 768}, {1228.8f, 768}}}) {
    SCOPED_TRACE(std::to_string(each.width) + " x " + std::to_string(each.height));
    Engine engine = MakeEngine(each.width, each.height);
    Node& root = engine.GetScenes().PersistentRoot().AddChild("canvas");
    auto& canvas = root.Add<Canvas>();
    canvas.SetReference(each.reference);
    EXPECT_NEAR(root.Size().x, each.size.x, 0.01f);
    EXPECT_NEAR(root.Size().y, each.size.y, 0.01f);
    EXPECT_NEAR(root.WorldCorners()[2].y, 5, 1e-4f);

    Node& box = root.AddChild("box");
    box.SetPosition({-100, 50});
    const Vec2 pixels = WorldToScreen(engine, box.WorldPosition());
    EXPECT_NEAR(pixels.x, static_cast<float>(each.width) / 2 - 100 * canvas.PixelsPerUnit(), 0.01f);
    const Vec2 back = ScreenToLocal(root, pixels);
    EXPECT_NEAR(back.x, -100, 1e-3f);
    EXPECT_NEAR(back.y, 50, 1e-3f);
  }
}

class Listener final : public Component {
 public:
  void OnRectChanged() override {
    ++changes;
    if (nextWidth > 0) node().SetSize(Axis::Horizontal, std::exchange(nextWidth, 0));
  }
  int changes = 0;
  float nextWidth = 0;
};

class LayoutTest : public test::GameTest {
 protected:
  Node& Child(Node& parent, Vec2 minimum, Vec2 preferred, Vec2 flexible = {-1, -1}) {
    auto& element = parent.AddChild("child").Add<LayoutElement>();
    element.SetMinimum(minimum);
    element.SetPreferred(preferred);
    element.SetFlexible(flexible);
    return element.node();
  }
  static Rect PlaceOf(const Node& node) { return node.BoundsIn(*node.Parent()); }
};

TEST_F(LayoutTest, RowSharesItsRoom) {
  Node& row = _root.AddChild("row");
  auto& layout = row.Add<Row>();
  layout.spacing = 4;
  layout.padding = {3, 3, 3, 3};
  Node& first = Child(row, {10, -1}, {30, 20});
  Node& second = Child(row, {10, -1}, {50, 20}, {1, -1});
  for (const auto& [room, a, b] :
       {std::tuple{100.0f, 30.0f, 60.0f}, {50.0f, 16.667f, 23.333f}, {20.0f, 10.0f, 10.0f}}) {
    row.SetSize({room, 40});
    LayoutNow(row);
    EXPECT_NEAR(first.Size().x, a, 0.01f) << room;
    EXPECT_NEAR(second.Size().x, b, 0.01f) << room;
    EXPECT_NEAR(PlaceOf(second).x, PlaceOf(first).x + a + 4, 0.01f) << room;
  }
  // If no child is flexible, the children are aligned as a group horizontally, but one by one vertically.
  second.Get<LayoutElement>()->SetFlexible({-1, -1});
  layout.align = {1, 0.5f};
  row.SetSize({100, 40});
  LayoutNow(row);
  EXPECT_NEAR(PlaceOf(second).Max().x, 50 - 3, 0.01f);
  EXPECT_NEAR(PlaceOf(second).Center().y, 0, 0.01f);
  EXPECT_NEAR(second.Size().y, 20, 0.01f);
}

TEST_F(LayoutTest, ColumnsFitWrappedContentInOneCall) {
  Node& canvas = _root.AddChild("canvas");
  canvas.Add<Canvas>();
  Node& panel = canvas.AddChild("panel");
  panel.SetSize({100, 0});
  auto& column = panel.Add<Column>();
  column.padding = {0, 0, 5, 5};
  column.expand.width = true;
  panel.Add<SizeFitter>().height = SizeFitter::Kind::Preferred;
  auto font = LoadFont(_engine, "font", *base::ReadFile(FONT_FOLDER "/manrope/Manrope-Medium.ttf"));
  auto& text = panel.AddChild("text").Add<Text>();
  text.SetFont(font.get());
  Node& mirrored = panel.AddChild("mirrored");
  mirrored.SetSize({40, 8});
  mirrored.SetPivot({0, 0});
  mirrored.SetScale({-1, 1});
  mirrored.Add<LayoutElement>().SetPreferred({40, 8});
  for (const auto& [words, lines] : {std::pair{"short", 1u}, {"long enough to need several lines", 3u}}) {
    text.SetText(words);
    LayoutNow(panel);
    EXPECT_EQ(text.Lines().size(), lines);
    EXPECT_NEAR(text.node().Size().y, text.PreferredHeight(100), 1e-3f);
    EXPECT_NEAR(panel.Size().y, text.node().Size().y + 18, 1e-3f);
    EXPECT_NEAR(PlaceOf(mirrored).x, -50, 1e-4f);
    EXPECT_NEAR(PlaceOf(mirrored).Max().y, PlaceOf(text.node()).y, 1e-4f);
  }
}

TEST_F(LayoutTest, UncontrolledAndHiddenChildren) {
  Node& row = _root.AddChild("row");
  row.SetSize({100, 20});
  auto& layout = row.Add<Row>();
  layout.control = {false, false};
  layout.countScale = {true, false};
  Node& first = row.AddChild("first");
  first.SetSize({20, 10});
  first.SetScale(2);
  Child(row, {50, 50}, {50, 50}).SetActive(false);
  Child(row, {50, 50}, {50, 50}).Get<LayoutElement>()->SetIgnored(true);
  Node& last = row.AddChild("last");
  last.SetSize({20, 10});
  _engine.Frame();
  EXPECT_EQ(PlaceOf(first), (Rect{-50, -5, 40, 20}));
  EXPECT_EQ(PlaceOf(last).x, -10);
  layout.SetEnabled(false);
  last.SetX(7);
  _engine.Frame();
  EXPECT_EQ(last.Position().x, 7);
}

TEST_F(LayoutTest, GridFillsByItsRules) {
  Node& node = _root.AddChild("grid");
  node.SetSize({100, 100});
  auto& grid = node.Add<Grid>();
  grid.cell = {30, 10};
  grid.spacing = {2, 2};
  std::vector<Node*> cells;
  for (int i = 0; i < 5; ++i) cells.push_back(&node.AddChild("cell"));
  using Limit = Grid::Limit;
  struct Case {
    Limit limit;
    int count;
    Axis startAxis;
    Vec2 corner;
    Vec2 fourth;  // position of the fourth cell, counted in cells from the upper left corner
  };
  for (const Case& each : {Case{Limit::Free, 0, Axis::Horizontal, {0, 1}, {0, 1}},
                           Case{Limit::Columns, 2, Axis::Horizontal, {0, 1}, {1, 1}},
                           Case{Limit::Rows, 2, Axis::Vertical, {0, 1}, {1, 1}},
                           Case{Limit::Columns, 2, Axis::Horizontal, {1, 0}, {0, 1}}}) {
    grid.limit = each.limit;
    grid.count = each.count;
    grid.startAxis = each.startAxis;
    grid.corner = each.corner;
    LayoutNow(node);
    const Rect place = PlaceOf(*cells[3]);
    EXPECT_EQ((Vec2{(place.x + 50) / 32, (50 - place.Max().y) / 12}), each.fourth);
    EXPECT_EQ(place.Size(), grid.cell);
  }
}

TEST_F(LayoutTest, TellsEachNewSizeOnceAndFollowsUp) {
  Node& parent = _root.AddChild("parent");
  parent.SetSize({50, 50});
  Node& child = parent.AddChild("child");
  child.SetAnchors({{0, 0}, {1, 1}});
  auto& listener = child.Add<Listener>();
  EXPECT_EQ(listener.changes, 0);
  _engine.Frame();
  EXPECT_EQ(listener.changes, 1);
  _engine.Frame();
  EXPECT_EQ(listener.changes, 1);

  listener.nextWidth = 30;
  parent.SetSize({60, 60});
  _engine.Frame();
  EXPECT_EQ(listener.changes, 3);
  EXPECT_EQ(child.Size(), (Vec2{30, 60}));

  // If the size of a node changes while it is hidden, its components are notified when it is shown again. A
  // new component is notified of the current size.
  child.SetActive(false);
  parent.SetSize({70, 70});
  _engine.Frame();
  EXPECT_EQ(listener.changes, 3);
  child.SetActive(true);
  auto& late = child.Add<Listener>();
  _engine.Frame();
  EXPECT_EQ(listener.changes, 4);
  EXPECT_EQ(late.changes, 1);
}

}  // namespace
}  // namespace engine
