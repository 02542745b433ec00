#include "tools/drive/driver.h"

#include <nlohmann/json.hpp>

#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "engine/input/input.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "tests/support/game_test.h"

namespace drive {
namespace {

using nlohmann::json;

// A screen with a button whose clicks are counted, some text that is covered by a card, an image outside the
// screen, and a row outside the visible part of a list.
constexpr const char* Layout = R"(
<node name="menu">
  <Canvas/>
  <node name="ground" anchors="fill"><Image color="white"/></node>
  <node name="below" anchors="top" position="0 -300" size="100 40"><Text text="hidden"/></node>
  <node name="start" anchors="top left" pivot="0 1" position="20 -100" size="100 50">
    <Image color="#2E86ED"/><Button/>
    <node name="label" anchors="fill"><Text text="&lt;b&gt;New&lt;/b&gt; game" color="white"/></node>
  </node>
  <node name="clicks" anchors="top left" pivot="0 1" position="20 -20" size="100 20"><Text text="0"/></node>
  <node name="notes" anchors="top left" pivot="0 1" position="20 -40" size="100 20">
    <Text text="1&lt;#0000&gt;2&lt;/color&gt;3"/>
  </node>
  <node name="far" position="600 0" size="50 50"><Image/></node>
  <node name="list" anchors="bottom" pivot="0.5 0" size="300 100"><Mask/>
    <node name="row" anchors="top" position="0 300" size="100 50"><Image/></node>
  </node>
  <node name="card" anchors="top" position="0 -300" size="200 100"><Image color="white"/></node>
  <node name="off" active="false"><Text text="off"/></node>
</node>)";

class DriverTest : public test::GameTest {
 protected:
  DriverTest() {
    engine::RegisterEngineTypes(_engine.GetTypes());
    _engine.GetRenderer().DrawOnlyForScreenshots(true);
    engine::Node& menu = engine::CreateLayoutFromText(_engine, Layout, "menu", &_root);
    auto& clicks = *menu.Find("clicks")->Get<engine::Text>();
    _onClick = menu.Find("start")->Get<engine::Button>()->Clicked.Subscribe(
        [&clicks] { clicks.SetText(std::to_string(std::stoi(clicks.GetText()) + 1)); });
  }
  json Run(const std::string& command) { return json::parse(_driver.Run(command)); }
  void ExpectSuccess(const std::string& command) { EXPECT_EQ(RunAndGetError(command), "") << command; }
  // Runs a command that must fail, and returns the reason.
  std::string ErrorOf(const std::string& command) {
    const std::string error = RunAndGetError(command);
    EXPECT_NE(error, "") << command;
    return error;
  }

  Driver _driver{_engine};

 private:
  std::string RunAndGetError(const std::string& command) {
    const json result = Run(command);
    EXPECT_EQ(result["ok"], !result.contains("error"));
    return result.value("error", "");
  }

  base::Subscription _onClick;
};

TEST_F(DriverTest, ListsTextsThatAreCutOffOrTooSmall) {
  engine::CreateLayoutFromText(_engine, R"(
    <node name="page">
      <Canvas/>
      <node name="sound" size="140 24"><Text text="Enough room"/></node>
      <node name="free" position="0 30" size="0 0"><Text text="No place" wrap="false"/></node>
      <node name="wide" position="0 60" size="40 24"><Text text="Spielpause" wrap="false"/></node>
      <node name="tall" position="0 90" size="60 24"><Text text="one two three"/></node>
      <node name="dots" position="0 120" size="40 24"><Text text="Spielpause" wrap="false" overflow="ellipsis"/></node>
      <node name="tiny" position="0 150" size="40 24"><Text text="Spielpause" wrap="false" autoSize="4 16"/></node>
    </node>)",
                               "page", &_root);
  Run("wait 0.1");
  EXPECT_EQ(Run("cuts")["cuts"], json({"persistent/page/wide 'Spielpause' is larger than its node",
                                       "persistent/page/tall 'one two three' is larger than its node",
                                       "persistent/page/dots 'Spielpause' is cut off",
                                       "persistent/page/tiny 'Spielpause' is too small to read"}));
}

TEST_F(DriverTest, GivesNewTextItsSpaceEvenIfNoFrameHasBeenDrawnSince) {
  engine::Node& row = engine::CreateLayoutFromText(_engine, R"(
    <node name="row" size="200 24"><Canvas/> <Row/> <node name="label"><Text text="OK" wrap="false"/></node></node>)",
                                                   "row", &_root);
  Run("wait 0.1");
  row.Find("label")->Get<engine::Text>()->SetText("Spielpause");
  EXPECT_EQ(Run("cuts")["cuts"], json::array());
}

TEST_F(DriverTest, ListsVisibleTextsAndNodes) {
  Run("wait 0.1");
  EXPECT_EQ(Run("texts")["texts"], json({"0", "13", "New game"}));
  const json nodes = Run("tree start")["nodes"];
  ASSERT_EQ(nodes.size(), 2u);
  const json &button = nodes[0], &label = nodes[1];
  EXPECT_EQ(button, json({{"name", "start"},
                          {"path", "persistent/menu/start"},
                          {"x", 20},
                          {"y", 100},
                          {"w", 100},
                          {"h", 50},
                          {"colour", "#2E86EDFF"},
                          {"enabled", true}}));
  EXPECT_EQ(label["text"], "New game");
}

TEST_F(DriverTest, TapsANodeWithoutAPictureOutsideTheCanvas) {
  engine::CreateLayoutFromText(_engine, "<node name='cell' size='1 1'><EmptyGraphic/></node>", "board",
                               &_root);
  ExpectSuccess("tap cell");
}

TEST_F(DriverTest, TapsNodesByNamePathTextAndPosition) {
  Run("wait 0.1");
  for (const char* command : {"tap start", "tap menu/start", "tap New game", "hold start 0.5"})
    ExpectSuccess(command);
  Run("touch 25 145");
  Run("move 115 105");
  Run("release");
  EXPECT_EQ(Run("texts")["texts"][0], "5")
      << "one click for each of the four commands, and one for the finger that moved within the button";
}

// A vertical list whose last row is a horizontal list.
constexpr const char* ListsLayout = R"(
<node name="lists">
  <Canvas/>
  <node name="list" size="300 400">
    <Image/><ScrollView content="#rows" horizontal="false"/>
    <node name="rows" anchors="top" pivot="0.5 1" size="300 3000">
      <node name="first" anchors="top" position="0 -30" size="200 40"><Text text="Top row"/></node>
      <node name="near" anchors="top" position="0 -330" size="200 40"><Text text="near"/></node>
      <node name="late" active="false" anchors="top" position="0 -620" size="200 40"><Text text="late"/></node>
      <node name="strip" anchors="bottom" position="0 60" size="300 100">
        <Image/><ScrollView content="#cards" vertical="false"/>
        <node name="cards" anchors="left" pivot="0 0.5" size="1500 100">
          <node name="last" anchors="right" position="-50 0" size="80 80"><Image/></node>
        </node>
      </node>
    </node>
  </node>
</node>)";

class DriverListTest : public DriverTest {
 protected:
  DriverListTest() { Run("wait 0.1"); }
  engine::Node& _lists = engine::CreateLayoutFromText(_engine, ListsLayout, "lists", &_root);
};

TEST_F(DriverListTest, RevealScrollsAListUntilTheNodeCanBeTapped) {
  for (const std::string name : {"last", "Top row"}) {
    ErrorOf("tap " + name);
    ExpectSuccess("reveal " + name);
    ExpectSuccess("tap " + name);
  }
}

TEST_F(DriverListTest, RevealFindsARowThatAppearsWhileTheListIsScrolled) {
  const auto showRowAfterScrolling = [&](base::Vec2 scrollPosition) {
    _lists.FindDeep("late")->SetActive(scrollPosition.y < 0.95f);
  };
  auto& list = *_lists.Find("list")->Get<engine::ScrollView>();
  const auto subscription = list.Moved.Subscribe(showRowAfterScrolling);
  ExpectSuccess("reveal late");
}

TEST_F(DriverListTest, RevealFailsForMissingNodesAndThoseOutsideAList) {
  EXPECT_EQ(ErrorOf("reveal nothing"), "'nothing' was not found");
  EXPECT_EQ(ErrorOf("reveal far"), "'far' is off the screen");
}

TEST_F(DriverTest, DragsANodeToAnotherOne) {
  struct DraggableNode : engine::Component, engine::IDrag, engine::IDragEnd {
    void OnDrag(engine::Pointer&) override {}
    void OnDragEnd(engine::Pointer& pointer) override {
      target = engine().GetInput().FindTarget(pointer.position);
    }
    const engine::Node* target = nullptr;
  };
  const auto& draggable = _root.FindDeep("start")->Add<DraggableNode>();
  Run("wait 0.1");
  EXPECT_EQ(ErrorOf("drop start nowhere"), "'nowhere' was not found");
  ExpectSuccess("drop start card");
  EXPECT_EQ(draggable.target, _root.FindDeep("card"));
}

TEST_F(DriverTest, ReturnsTheReasonWhyACommandFails) {
  Run("wait 0.1");
  const std::pair<const char*, const char*> errors[] = {
      {"tap below", "'below' is covered by persistent/menu/card"},
      {"tap far", "'far' is off the screen"},
      {"tap row", "'row' is off the screen"},
      {"tap off", "'off' was not found"},
      {"tree nowhere", "'nowhere' was not found"},
      {"tap", "usage: tap NAME"},
      {"wait long", "usage: wait SECONDS"},
      {"wait 1 2", "usage: wait SECONDS"},
      {"wait -1", "the number of seconds can't be negative"},
      {"start classic easy", "the game is still starting"},
      {"start chess easy", "unknown mode 'chess'"},
      {"jump", "unknown command 'jump'"},
      {"", "unknown command ''"},
  };
  for (const auto& [command, error] : errors) EXPECT_EQ(ErrorOf(command), error) << command;
}

class DriverTimeTest : public DriverTest {
 protected:
  double SecondsSinceStart() const { return _engine.GetRuntime().clock->Monotonic() - _start; }

 private:
  double _start = _engine.GetRuntime().clock->Monotonic();
};

TEST_F(DriverTimeTest, TimePassesOnlyInCommandsThatWait) {
  Run("texts");
  EXPECT_EQ(SecondsSinceStart(), 0);
  Run("wait 2");
  EXPECT_NEAR(SecondsSinceStart(), 2, 1e-6);
  EXPECT_EQ(_engine.FrameNumber(), 2 * 60u);
}

TEST_F(DriverTimeTest, NoFramesRunWhileTheGameIsInTheBackground) {
  std::vector<std::string> changes;
  const auto focusChanges = _engine.FocusChanged.Subscribe(
      [&](bool hasFocus) { changes.push_back(hasFocus ? "focus" : "no focus"); });
  const auto pauseChanges = _engine.PauseChanged.Subscribe(
      [&](bool isPaused) { changes.push_back(isPaused ? "pause" : "resume"); });
  Run("away 100");
  EXPECT_EQ(changes, (std::vector<std::string>{"no focus", "pause", "resume", "focus"}));
  EXPECT_NEAR(SecondsSinceStart(), 100, 0.1);
  EXPECT_EQ(_engine.FrameNumber(), 2u) << "one frame before and one after";
}

TEST_F(DriverTest, RotatesTheDeviceSavesScreenshotsAndQuits) {
  ExpectSuccess("rotate");
  EXPECT_GT(_engine.GetDevice().Width(), _engine.GetDevice().Height());
  const base::Path screenshot = _folder / "a screen.png";
  ExpectSuccess("shot " + screenshot.string());
  EXPECT_TRUE(base::FileExists(screenshot));
  Run("quit");
  EXPECT_EQ(_driver.GetState(), Driver::State::Ended);
  EXPECT_TRUE(_engine.IsQuitting());
}

}  // namespace
}  // namespace drive
