#include "engine/input/input.h"

#include <gtest/gtest.h>

#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/image.h"
#include "engine/draw/mask.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string* events = nullptr;

// Logs the pointer events that its node receives.
class KeyProbe : public Component,
                 public IPointerEnter,
                 public IPointerExit,
                 public IPointerDown,
                 public IPointerUp,
                 public IPointerClick {
 public:
  void OnPointerEnter(Pointer&) override { Write("enter"); }
  void OnPointerExit(Pointer&) override { Write("exit"); }
  void OnPointerDown(Pointer&) override { Write("down"); }
  void OnPointerUp(Pointer& pointer) override { Write(pointer.isCancelled ? "cancelled" : "up"); }
  void OnPointerClick(Pointer& pointer) override { Write(pointer.isDragging ? "click after drag" : "click"); }

 protected:
  void Write(const std::string& what) { *events += node().Name() + " " + what + ", "; }
};

class TileProbe final : public KeyProbe,
                        public IDragPossible,
                        public IDragBegin,
                        public IDrag,
                        public IDragEnd {
 public:
  void OnDragPossible(Pointer&) override { Write("possible"); }
  void OnDragBegin(Pointer&) override { Write("begin"); }
  void OnDrag(Pointer&) override { Write("drag"); }
  void OnDragEnd(Pointer&) override { Write("end"); }
};

class TypedKeyProbe final : public KeyProbe {
 public:
  void OnPointerDown(Pointer& pointer) override {
    pointer.endsWithNextPress = true;
    KeyProbe::OnPointerDown(pointer);
  }
  void OnPointerClick(Pointer& pointer) override {
    KeyProbe::OnPointerClick(pointer);
    if (isLastMove) engine().GetInput().SetOn(false);
  }
  bool isLastMove = false;
};

class ListProbe final : public Component, public IDrag {
 public:
  void OnDrag(Pointer&) override { *events += "list drag, "; }
};

class InputTest : public test::GameTest {
 protected:
  void SetUp() override {
    events = &_events;
    _canvas.Add<Canvas>();
  }

  // Creates a node of 50 × 50 units that receives pointer events. `place` is the position of its centre in
  // the parent.
  template <class T = KeyProbe>
  T& AddKey(const std::string& name, Vec2 place, Node* parent = nullptr) {
    Node& key = (parent ? *parent : _canvas).AddChild(name);
    key.SetSize({50, 50});
    key.SetPosition(place);
    key.Add<Image>();
    return key.Add<T>();
  }
  Vec2 Pixels(Vec2 place) const { return WorldToScreen(_engine, _canvas.WorldTransform().Apply(place)); }
  Input& Fingers() { return _engine.GetInput(); }
  std::string Frame() {
    _engine.Frame();
    return std::exchange(_events, {});
  }
  std::string Press(Vec2 place, int finger = 0) { return Fingers().Press(finger, Pixels(place)), Frame(); }
  std::string Move(Vec2 place) { return Fingers().Move(0, Pixels(place)), Frame(); }
  std::string Release(int finger = 0) { return Fingers().Release(finger), Frame(); }
  std::string Tap(Vec2 place) {
    const std::string pressed = Press(place);
    return pressed + Release();
  }

  Node& _canvas = _root.AddChild("canvas");
  std::string _events;
};

TEST_F(InputTest, SlidesFromKeyToKey) {
  for (int i = 3; i <= 5; ++i) AddKey(std::to_string(i), {static_cast<float>(i - 3) * 60, 0});
  EXPECT_EQ(Press({0, 0}), "3 enter, 3 down, ");
  EXPECT_EQ(Move({60, 0}), "3 exit, 4 enter, ");
  EXPECT_EQ(Move({120, 0}), "4 exit, 5 enter, ");
  EXPECT_EQ(Release(), "3 up, 5 exit, ");
  EXPECT_EQ(Tap({60, 10}), "4 enter, 4 down, 4 up, 4 click, 4 exit, ");
  EXPECT_EQ(Tap({60, 30}), "");
}

TEST_F(InputTest, DragsOnceATapWouldNotStraySoFar) {
  auto& tile = AddKey<TileProbe>("tile", {0, 0});
  // How far the pointer must move before a drag begins, in pixels on a screen with 400 pixels per inch.
  // Fingers must move further than the mouse, because a fingertip moves a little during a tap.
  for (const auto& [finger, way] : {std::pair{Input::Mouse, 10.0f}, {2, 40.0f}}) {
    Fingers().Press(finger, Pixels({0, 0}));
    EXPECT_EQ(Frame(), "tile enter, tile possible, tile down, ");
    Fingers().Move(finger, Pixels({0, 0}) + Vec2{way - 1, 0});
    EXPECT_EQ(Frame(), "") << finger;
    Fingers().Move(finger, Pixels({0, 0}) + Vec2{way, 0});
    EXPECT_EQ(Frame(), "tile begin, tile drag, ") << finger;
    Fingers().Release(finger);
    EXPECT_EQ(Frame(), "tile up, tile click after drag, tile end, tile exit, ");
  }

  // When a parent starts to drag, the press of its child is cancelled.
  AddKey("key", {0, 0}, &tile.node());
  EXPECT_EQ(Press({0, 0}), "key enter, tile enter, tile possible, key down, ");
  EXPECT_EQ(Move({0, 20}), "tile begin, key cancelled, tile drag, ");
  EXPECT_EQ(Release(), "tile end, key exit, tile exit, ");
}

TEST_F(InputTest, EndsPressesThatNobodyLifted) {
  auto& key = AddKey<TileProbe>("key", {0, 0});
  const auto begin = [&] {
    Press({0, 0});
    Move({20, 0});
  };
  begin();
  key.node().SetActive(false);
  EXPECT_EQ(Frame(), "key cancelled, key end, ");
  EXPECT_EQ(Release(), "key exit, ");
  key.node().SetActive(true);

  begin();
  Fingers().SetOn(false);
  EXPECT_EQ(_events, "");
  EXPECT_EQ(Frame(), "key cancelled, key end, key exit, ");
  EXPECT_EQ(Release() + Tap({0, 0}), "");
  Fingers().SetOn(true);

  begin();
  _engine.SetFocus(false);
  EXPECT_EQ(Frame(), "key cancelled, key end, key exit, ");
  EXPECT_EQ(Release(), "");
  EXPECT_TRUE(Fingers().Pointers().empty());

  Press({0, 0});
  key.node().Destroy();
  EXPECT_EQ(Release(), "");
}

TEST_F(InputTest, ATypedKeyIsReleasedByTheNextFinger) {
  auto& key = AddKey<TypedKeyProbe>("5", {0, 0});
  AddKey("cell", {60, 0});
  const std::string typed = "5 up, 5 click, 5 exit, ";
  Press({0, 0}, 1);
  EXPECT_EQ(Press({5, 0}, 2), "5 enter, 5 down, ") << "one thumb that is felt as two";
  Release(2);
  EXPECT_EQ(Press({0, 60}, 3), "") << "nobody takes it";
  EXPECT_EQ(Press({60, 0}, 4), typed + "cell enter, cell down, ");
  EXPECT_EQ(Release(1), "");
  Release(4);

  Press({0, 0}, 1);
  RunSeconds(1);
  EXPECT_EQ(Press({60, 0}, 4), "5 cancelled, cell enter, cell down, ") << "the thumb only rests there";
  EXPECT_EQ(Release(1), "5 exit, ");
  Release(4);

  key.isLastMove = true;
  Press({0, 0}, 1);
  EXPECT_EQ(Press({60, 0}, 4), typed);
}

TEST_F(InputTest, OnlyAFingerThatHoldsSomethingKeepsOthersOut) {
  AddKey("tile", {0, 0});
  AddKey("button", {60, 0});
  Fingers().isMultiTouch = false;
  Press({0, 60}, 1);
  EXPECT_EQ(Press({0, 0}, 2), "tile enter, tile down, ");
  EXPECT_EQ(Press({60, 0}, 3), "");
}

TEST_F(InputTest, ADoubleTapDoesNotReachWhatItsFirstTapHasUncovered) {
  Node& menu = _canvas.AddChild("menu");
  Node& sheet = _canvas.AddChild("sheet");
  sheet.SetActive(false);
  AddKey("play", {0, 0}, &menu);
  Node& list = AddKey<ListProbe>("list", {0, 0}, &sheet).node();
  list.SetSize({200, 50});
  AddKey("restart", {0, 0}, &list).node().SetSize({200, 50});
  const std::string reached = "restart enter, restart down, restart up, restart click, restart exit, ";
  const auto open = [&](Vec2 place) {
    sheet.SetActive(false);
    RunSeconds(1);
    EXPECT_NE(Tap(place), "");
    sheet.SetActive(true);
    RunSeconds(0.6);
  };

  open({0, 0});
  EXPECT_EQ(Tap({0, 0}), "");
  RunSeconds(0.2);
  EXPECT_EQ(Tap({5, 0}), "") << "the player goes on tapping";
  Press({0, 0});
  EXPECT_EQ(Move({0, 15}), "list drag, ") << "a list is swiped at once";
  Release();
  RunSeconds(0.3);
  EXPECT_EQ(Tap({0, 0}), reached) << "after so many they mean it";

  open({0, 0});
  Fingers().AcceptNextTap();
  EXPECT_EQ(Tap({0, 0}), reached);

  open({-10, 0});
  EXPECT_EQ(Tap({15, 0}), reached) << "another place of the same key";
  open({20, 0});
  EXPECT_EQ(Tap({30, 0}), reached) << "near, but beside the key";

  // The next page has a button at the same position. It can be tapped immediately.
  sheet.SetActive(false);
  RunSeconds(1);
  Tap({0, 0});
  AddKey("on", {0, 0}, &menu);
  EXPECT_EQ(Tap({0, 0}), "on enter, on down, on up, on click, on exit, ");
}

TEST_F(InputTest, WhatOpensByItselfHearsNobodyWhoGoesOnTapping) {
  const std::string reached = "button enter, button down, button up, button click, button exit, ";
  AddKey("key", {0, 0});
  AddKey("button", {60, 0});
  Tap({0, 0});
  Fingers().IgnorePressesUntilPause();
  for (int taps = 0; taps < 2; ++taps) {
    RunSeconds(0.45);
    EXPECT_EQ(Tap({60, 0}), "");
  }
  RunSeconds(0.45);
  EXPECT_EQ(Tap({60, 0}), reached) << "after so long they mean it";

  RunSeconds(1);
  Fingers().IgnorePressesUntilPause();
  RunSeconds(0.45);
  EXPECT_EQ(Tap({60, 0}), "") << "also a slow player's next one";
  RunSeconds(0.75);
  EXPECT_EQ(Tap({60, 0}), reached) << "after a rest";
  EXPECT_NE(Tap({0, 0}), "") << "and they go on there";
}

TEST_F(InputTest, FindsWhatIsSeen) {
  Node& window = _canvas.AddChild("window");
  window.SetAnchors({{0, 0}, {1, 1}});
  AddKey("left", {-60, 0}, &window);
  AddKey("right", {60, 0}, &window);
  window.SetScale({-1, 1});
  EXPECT_EQ(Press({-60, 0}), "right enter, right down, ");
  Release();

  struct Case {
    const char* what;
    std::function<void(bool isOn)> set;
  };
  auto& group = window.Add<OpacityGroup>();
  auto& inner = window.Add<Canvas>();
  auto& image = *window.Find("right")->Get<Image>();
  auto& mask = window.Add<Mask>();
  mask.SetInverted(false);
  for (const Case& each : {Case{"transparent", [&](bool isOn) { group.SetAlpha(isOn ? 1 : 0); }},
                           Case{"lets input through", [&](bool isOn) { group.SetBlocksInput(isOn); }},
                           Case{"input switch", [&](bool isOn) { inner.SetTakesInput(isOn); }},
                           Case{"canvas switched off", [&](bool isOn) { inner.SetEnabled(isOn); }},
                           Case{"no target", [&](bool isOn) { image.SetTarget(isOn); }},
                           Case{"cut off", [&](bool isOn) { mask.SetInverted(!isOn); }},
                           Case{"covered", [&](bool isOn) { window.SetOrder(isOn ? 0 : -1); }}}) {
    if (each.what == std::string_view("covered")) AddKey("cover", {-60, 0}).node().SetAsFirstSibling();
    each.set(false);
    EXPECT_NE(Fingers().FindTarget(Pixels({-60, 0})), &image.node()) << each.what;
    each.set(true);
    EXPECT_EQ(Fingers().FindTarget(Pixels({-60, 0})), &image.node()) << each.what;
  }
  EXPECT_EQ(Fingers().FindCoveringNode(image.node()), nullptr);
  EXPECT_EQ(Fingers().FindCoveringNode(*_canvas.Find("cover")), &image.node());
}

TEST_F(InputTest, MasksTurnAndNest) {
  Node& outer = _canvas.AddChild("outer");
  outer.SetSize({100, 100});
  outer.SetRotation(30);
  outer.Add<Mask>();
  Node& inner = outer.AddChild("inner");
  inner.SetSize({200, 40});
  inner.Add<Mask>();
  Node& sheet = inner.AddChild("sheet");
  sheet.SetSize({400, 400});
  sheet.Add<Image>();
  // Only the area inside both masks can be hit. The positions are in the rotated coordinates of the masks.
  for (const auto& [place, isHit] :
       {std::pair{Vec2{45, 0}, true}, {{55, 0}, false}, {{0, 15}, true}, {{0, 25}, false}}) {
    const Vec2 pixels = WorldToScreen(_engine, outer.WorldTransform().Apply(place));
    EXPECT_EQ(Fingers().FindTarget(pixels) != nullptr, isHit) << place.x << " " << place.y;
  }
}

// A popup with the position and size of a board cell must cover exactly that cell. Converting the cell's
// screen position back must lead to the same cell.
TEST(Space, IsOneForBoardAndCanvas) {
  for (const bool isLandscape : {false, true}) {
    Engine engine({.device = DeviceProfile::Tablet(),
                   .isLandscape = isLandscape,
                   .dataFolder = test::SharedTemporaryFolder()});
    Node& root = engine.GetScenes().PersistentRoot();
    Node& board = root.AddChild("board");
    board.SetSize({9, 9});
    board.SetScale(0.7f);
    board.SetPosition({0.3f, -0.4f});
    Node& canvas = root.AddChild("canvas");
    canvas.Add<Canvas>().SetReference(isLandscape ? Vec2{1024, 768} : Vec2{768, 1024});
    Node& popup = canvas.AddChild("panel").AddChild("popup");
    popup.Add<Image>();
    popup.Parent()->SetPosition({100, 50});
    for (int i = 0; i < 81; ++i) {
      Node& cell = board.AddChild("cell");
      cell.SetAnchors({{static_cast<float>(i % 9) / 9, static_cast<float>(i / 9) / 9},
                       {static_cast<float>(i % 9 + 1) / 9, static_cast<float>(i / 9 + 1) / 9}});
      popup.SetWorldPosition(cell.WorldPosition());
      popup.SetSize(cell.Size() * cell.WorldScale() / popup.WorldScale());
      for (std::size_t corner = 0; corner < 4; ++corner) {
        const Vec2 apart = WorldToScreen(engine, popup.WorldCorners()[corner]) -
                           WorldToScreen(engine, cell.WorldCorners()[corner]);
        ASSERT_LT(apart.Length(), 0.05f) << i;
      }
      const Vec2 pixels = WorldToScreen(engine, cell.WorldPosition());
      const Vec2 onBoard = ScreenToLocal(board, pixels) + board.Size() / 2;
      EXPECT_EQ(static_cast<int>(onBoard.y) * 9 + static_cast<int>(onBoard.x), i);
      EXPECT_EQ(engine.GetInput().FindTarget(pixels), &popup);
    }
  }
}

}  // namespace
}  // namespace engine
