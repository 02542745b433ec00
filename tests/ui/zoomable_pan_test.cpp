#include "ui/controls/zoomable_pan.h"
#include "engine/draw/image.h"
#include "tests/support/ui_test.h"

namespace ui {
namespace {

// Tests a `ZoomablePan` of 300 × 400 units, which contains a square board and isn't in the centre of the
// screen. One unit is two pixels.
class ZoomablePanTest : public test::UiTest {
 protected:
  void Begin(const char* elastic) {
    _node = &Make(std::string(R"(<node position="0 50" size="300 400"><EmptyGraphic/>
        <ZoomablePan content="#board" elastic=")") +
                  elastic + R"("/><node name="board" size="300 300"/></node>)");
    _pan = _node->Get<ZoomablePan>();
    _board = _node->Find("board");
    RunFrames(1);
  }
  base::Vec2 PixelsOf(base::Vec2 units) {
    return engine::WorldToScreen(_engine, _node->WorldTransform().Apply(units));
  }
  void PutFinger(int finger, base::Vec2 units) { PressAt(PixelsOf(units), finger); }
  void MoveFinger(int finger, base::Vec2 units) {
    _engine.GetInput().Move(finger, PixelsOf(units));
    RunFrames(1);
  }
  // Returns the point of the board that is at the position `units`, in the board's own units.
  base::Vec2 BoardPointAt(base::Vec2 units) { return engine::ScreenToLocal(*_board, PixelsOf(units)); }
  static void ExpectNear(base::Vec2 a, base::Vec2 b) {
    EXPECT_LT((a - b).Length(), 0.05f) << a.x << ' ' << a.y;
  }

  engine::Node* _node = nullptr;
  engine::Node* _board = nullptr;
  ZoomablePan* _pan = nullptr;
};

TEST_F(ZoomablePanTest, APinchKeepsThePointUnderTheFingers) {
  Begin("false");
  std::vector<float> zooms;
  int ends = 0;
  const base::Subscription zoom = _pan->Zoom.Subscribe([&](float value) { zooms.push_back(value); });
  const base::Subscription end = _pan->ZoomEnd.Subscribe([&] { ++ends; });
  PutFinger(0, {-20, 10});
  PutFinger(1, {20, 10});
  const base::Vec2 point = BoardPointAt({0, 10});
  MoveFinger(0, {-35, 10});
  MoveFinger(1, {35, 10});
  EXPECT_NEAR(_board->Scale().x, 1.75f, 0.01f);
  ExpectNear(BoardPointAt({0, 10}), point);

  MoveFinger(1, {200, 10});
  EXPECT_EQ(_pan->ZoomValue(), 2);
  EXPECT_EQ(zooms.back(), 2);
  Release(0);
  Release(1);
  EXPECT_EQ(ends, 1);
}

TEST_F(ZoomablePanTest, TheBoardCoversThePan) {
  Begin("false");
  PutFinger(0, {0, 0});
  MoveFinger(0, {60, 30});
  EXPECT_EQ(_board->Position(), (base::Vec2{0, 0}));
  _pan->SetZoom(2);  // the board has 600 × 600 units now, the pan 300 × 400
  MoveFinger(0, {-500, -500});
  ExpectNear(_board->Position(), {-150, -100});
  MoveFinger(0, {500, 500});
  ExpectNear(_board->Position(), {150, 100});
  _pan->SetZoom(1.2f);  // the board is lower than the pan now, so it is centred vertically
  MoveFinger(0, {-500, -500});
  ExpectNear(_board->Position(), {-30, 0});
  _pan->SetZoom(1);
  ExpectNear(_board->Position(), {0, 0});
}

TEST_F(ZoomablePanTest, NothingJumpsWhenAFingerIsLifted) {
  Begin("false");
  PutFinger(0, {-20, 0});
  PutFinger(1, {20, 0});
  PutFinger(2, {20, 100});
  MoveFinger(0, {-30, 0});
  const float zoom = _pan->ZoomValue();
  EXPECT_NEAR(zoom, 1.25f, 0.01f);
  const base::Vec2 place = _board->Position();
  Release(1);
  RunFrames(2);
  EXPECT_EQ(_pan->ZoomValue(), zoom);
  Release(2);
  RunFrames(2);
  ExpectNear(_board->Position(), place);
  _pan->SetEnabled(false);
  _pan->SetEnabled(true);
  EXPECT_EQ(_pan->TouchesCount(), 0);
  EXPECT_EQ(_pan->ZoomValue(), zoom);
}

TEST_F(ZoomablePanTest, AnElasticBoardSpringsBack) {
  Begin("true");
  float told = 0;
  const base::Subscription zoom = _pan->Zoom.Subscribe([&](float value) { told = value; });
  // If two fingers begin at the same point, the zoom must stay limited.
  PutFinger(0, {0, 0});
  PutFinger(1, {0, 0});
  MoveFinger(1, {40, 0});
  EXPECT_EQ(_board->Scale().x, 1);
  MoveFinger(1, {120, 0});
  EXPECT_NEAR(_board->Scale().x, 3, 0.01f);
  EXPECT_EQ(told, 2);
  Release(0);
  Release(1);
  RunSeconds(1.1f);
  EXPECT_EQ(_board->Scale().x, 2);
  EXPECT_LE(std::abs(_board->Position().x), 150.1f);
}

}  // namespace
}  // namespace ui
