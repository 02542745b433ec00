#include "tools/drive/driver.h"

#include <nlohmann/json.hpp>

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

// A screen with a button whose clicks are counted, a text that is covered by a card, a picture outside the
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
    _engine.GetRenderer().DrawOnlyWhenRead(true);
    engine::Node& menu = engine::CreateLayoutFromText(_engine, Layout, "menu", &_root);
    auto& clicks = *menu.Find("clicks")->Get<engine::Text>();
    _onClick = menu.Find("start")->Get<engine::Button>()->Clicked.Subscribe(
        [&clicks] { clicks.SetText(std::to_string(std::stoi(clicks.GetText()) + 1)); });
  }
  json Run(const std::string& line) { return json::parse(_driver.Run(line)); }
  std::string Refusal(const std::string& line) {
    const json answer = Run(line);
    EXPECT_EQ(answer["ok"], !answer.contains("error"));
    return answer.value("error", "");
  }

  Driver _driver{_engine};
  base::Subscription _onClick;
};

TEST_F(DriverTest, NamesTheTextsThatCantBeReadWhole) {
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

TEST_F(DriverTest, ReadsWhatAPlayerReads) {
  Run("wait 0.1");
  EXPECT_EQ(Run("texts")["texts"], json({"0", "13", "New game"}));
  const json nodes = Run("tree start")["nodes"];
  ASSERT_EQ(nodes.size(), 2u);
  EXPECT_EQ(nodes[0], json({{"name", "start"},
                            {"path", "persistent/menu/start"},
                            {"x", 20},
                            {"y", 100},
                            {"w", 100},
                            {"h", 50},
                            {"colour", "#2E86EDFF"},
                            {"enabled", true}}));
  EXPECT_EQ(nodes[1]["text"], "New game");
}

TEST_F(DriverTest, FindsAnEmptyCellBesideTheCanvas) {
  engine::CreateLayoutFromText(_engine, "<node name='cell' size='1 1'><EmptyGraphic/></node>", "board",
                               &_root);
  EXPECT_EQ(Refusal("tap cell"), "");
}

TEST_F(DriverTest, TapsByNamePathTextAndPlace) {
  Run("wait 0.1");
  for (const char* line : {"tap start", "tap menu/start", "tap New game", "hold start 0.5"})
    EXPECT_EQ(Refusal(line), "");
  Run("touch 25 145");
  Run("move 115 105");
  Run("release");
  EXPECT_EQ(Run("texts")["texts"][0], "5");
}

TEST_F(DriverTest, SwipesListsUntilANodeCanBeTapped) {
  constexpr const char* Lists = R"(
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
  engine::Node& lists = engine::CreateLayoutFromText(_engine, Lists, "lists", &_root);
  Run("wait 0.1");
  for (const std::string name : {"last", "Top row"}) {
    EXPECT_NE(Refusal("tap " + name), "");
    EXPECT_EQ(Refusal("reveal " + name), "");
    EXPECT_EQ(Refusal("tap " + name), "");
  }
  // Show the row "late" only after the list was scrolled, like a list that reuses its rows.
  const auto recycling = lists.Find("list")->Get<engine::ScrollView>()->Moved.Subscribe(
      [&](base::Vec2 position) { lists.FindDeep("late")->SetActive(position.y < 0.95f); });
  EXPECT_EQ(Refusal("reveal late"), "");
  EXPECT_EQ(Refusal("reveal nothing"), "'nothing' was not found");
  EXPECT_EQ(Refusal("reveal far"), "'far' is off the screen");
}

TEST_F(DriverTest, DropsOneNodeOnAnother) {
  struct Piece : engine::Component, engine::IDrag, engine::IDragEnd {
    void OnDrag(engine::Pointer&) override {}
    void OnDragEnd(engine::Pointer& pointer) override {
      droppedOn = engine().GetInput().FindTarget(pointer.position);
    }
    const engine::Node* droppedOn = nullptr;
  };
  const auto& piece = _root.FindDeep("start")->Add<Piece>();
  Run("wait 0.1");
  EXPECT_EQ(Refusal("drop start nowhere"), "'nowhere' was not found");
  EXPECT_EQ(Refusal("drop start card"), "");
  EXPECT_EQ(piece.droppedOn, _root.FindDeep("card"));
}

TEST_F(DriverTest, SaysWhyItRefuses) {
  Run("wait 0.1");
  const std::pair<const char*, const char*> cases[] = {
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
  for (const auto& [line, refusal] : cases) EXPECT_EQ(Refusal(line), refusal) << line;
}

TEST_F(DriverTest, PassesTimeOnlyWhenAsked) {
  const auto now = [&] { return _engine.GetRuntime().clock->Monotonic(); };
  const double start = now();
  std::string heard;
  const auto focus = _engine.FocusChanged.Subscribe([&](bool has) { heard += has ? "focus " : "blur "; });
  const auto pause =
      _engine.PauseChanged.Subscribe([&](bool isPaused) { heard += isPaused ? "pause " : "resume "; });
  Run("texts");
  EXPECT_EQ(now(), start);
  Run("wait 2");
  EXPECT_NEAR(now(), start + 2, 1e-6);
  EXPECT_EQ(_engine.FrameNumber(), 120u);
  Run("away 100");
  EXPECT_EQ(heard, "blur pause resume focus ");
  EXPECT_EQ(_engine.FrameNumber(), 122u);
  EXPECT_NEAR(now(), start + 102, 0.1);
}

TEST_F(DriverTest, TurnsAndTakesPictures) {
  EXPECT_EQ(Refusal("rotate"), "");
  EXPECT_GT(_engine.GetDevice().Width(), _engine.GetDevice().Height());
  EXPECT_EQ(Refusal("shot " + (_folder / "a screen.png").string()), "");
  EXPECT_TRUE(base::FileExists(_folder / "a screen.png"));
  Run("quit");
  EXPECT_EQ(_driver.GetState(), Driver::State::Ended);
  EXPECT_TRUE(_engine.IsQuitting());
}

}  // namespace
}  // namespace drive
