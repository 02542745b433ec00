#include <gmock/gmock.h>

#include "base/enum_names.h"
#include "engine/content/assets.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "engine/scene/layout_file.h"
#include "engine/scene/theme_colours.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

using base::Colour;

enum class Mood { Calm, Wild };
constexpr auto NamesOf(Mood) {
  return base::EnumNames<Mood>({{Mood::Calm, "calm"}, {Mood::Wild, "wild"}});
}

class ILabelled {
 public:
  virtual ~ILabelled() = default;
};

class Label final : public Component, public ILabelled {
 public:
  void Describe(Fields& fields) override {
    fields("text", text);
    fields("color", colour);
  }
  std::string text;
  Colour colour = Colour::Clear();
};

struct Row {
  static constexpr const char* RecordName = "Row";
  std::string title;
  Colour tint;
  std::vector<int> numbers;
  void Describe(Fields& fields) {
    fields("title", title);
    fields("tint", tint);
    fields("number", numbers);
  }
};

// A component with fields of many kinds.
class Sign final : public Component {
 public:
  void Describe(Fields& fields) override {
    fields("big", isBig);
    fields("count", count);
    fields("speed", speed);
    fields("offset", offset);
    fields("padding", padding);
    fields("curve", curve);
    fields("mood", mood);
    fields.Optional("place", place);
    fields.Optional("label", label);
    fields.Optional("labelled", labelled);
    fields("cell", cell);
    fields("head", head);
    fields("row", rows);
    fields("price", prices);
  }
  void OnFieldsChanged() override { ++changes; }
  void OnCreate() override { hadLabelAtCreation = label && label->text == "seven"; }

  bool isBig = false;
  int count = 0;
  float speed = 0.5f;
  base::Vec2 offset;
  Insets padding;
  base::Curve curve;
  Mood mood = Mood::Calm;
  Ref<Node> place;
  Ref<Label> label;
  Ref<ILabelled> labelled;
  Template cell;
  Row head;
  std::vector<Row> rows;
  std::vector<std::pair<std::string, float>> prices;
  int changes = 0;
  bool hadLabelAtCreation = false;
};

class Arrow final : public Component {
 public:
  void Describe(Fields& fields) override { fields("target", target); }
  Ref<Node> target;
};

class Theme final : public IColourSource {
 public:
  std::optional<Colour> FindColour(std::string_view theme, std::string_view key) const override {
    if (key != "ink") return std::nullopt;
    return theme == "event" ? Colour{0, 0, 1, 1} : ink;
  }
  Colour ink{1, 0, 0, 1};
};

class LayoutFileTest : public test::GameTest {
 protected:
  LayoutFileTest() {
    _engine.GetTypes().Add<Label>("Label");
    _engine.GetTypes().Add<Sign>("Sign");
    _engine.GetTypes().Add<Arrow>("Arrow");
  }
  void AddFile(std::string name, std::string text) {
    _engine.GetAssets().AddText(std::move(name), std::move(text));
  }
  Node& CreateNodes(std::string_view text) { return CreateLayoutFromText(_engine, text, "test", &_root); }
};

constexpr const char* BoardLayout = R"(<node name="board" size="100 50">
  <Sign big="true" count="-3" speed="1.5" offset="3 4" padding="1 2 3 4" curve="0.25 0.1 0.25 1" mood="wild"
        place="#digit" label="#digit" labelled="#digit" cell="#digit">
    <head title="top" tint="#F00"/>
    <row title="one"><number value="1"/><number value="2"/></row>
    <row title="two" tint="@event:ink"/>
    <price key="star" value="2.5"/>
  </Sign>
  <node name="digit" anchors="bottom fill" insets="5 10 0 0" size="0 20" pivot="0 1" active="false">
    <Label text="seven" color="@ink" enabled="false"/>
  </node>
</node>)";

class ThemedLayoutTest : public LayoutFileTest {
 protected:
  ThemedLayoutTest() { _engine.SetColours(&_theme); }

  Theme _theme;
};

TEST_F(ThemedLayoutTest, SetsFieldsBeforeTheComponentIsCreated) {
  const Sign& sign = *CreateNodes(BoardLayout).Get<Sign>();
  EXPECT_TRUE(sign.hadLabelAtCreation);
  EXPECT_EQ(sign.changes, 1);
}

TEST_F(ThemedLayoutTest, ReadsSimpleValues) {
  const Sign& sign = *CreateNodes(BoardLayout).Get<Sign>();
  EXPECT_TRUE(sign.isBig);
  EXPECT_EQ(sign.mood, Mood::Wild);
  EXPECT_EQ(sign.count, -3);
  EXPECT_EQ(sign.speed, 1.5f);
  EXPECT_EQ(sign.offset, (Vec2{3, 4}));
  EXPECT_EQ(sign.padding, (Insets{1, 2, 3, 4}));
  EXPECT_EQ(sign.curve, (base::Curve{0.25f, 0.1f, 0.25f, 1}));
}

TEST_F(ThemedLayoutTest, SetsReferencesToNodesAndComponents) {
  Node& board = CreateNodes(BoardLayout);
  const Sign& sign = *board.Get<Sign>();
  Node& digit = *board.Find("digit");
  EXPECT_EQ(sign.place, &digit);
  EXPECT_EQ(sign.label, digit.Get<Label>());
  EXPECT_EQ(sign.labelled, digit.Get<ILabelled>());
}

TEST_F(ThemedLayoutTest, ReadsRecordsAndLists) {
  const Sign& sign = *CreateNodes(BoardLayout).Get<Sign>();
  EXPECT_EQ(sign.head.tint, (Colour{1, 0, 0, 1}));
  ASSERT_EQ(sign.rows.size(), 2u);
  EXPECT_EQ(sign.rows[0].numbers, (std::vector{1, 2}));
  EXPECT_EQ(sign.rows[1].tint, (Colour{0, 0, 1, 1}));
  EXPECT_EQ(sign.prices, (std::vector<std::pair<std::string, float>>{{"star", 2.5f}}));
}

TEST_F(ThemedLayoutTest, ReadsTheAttributesOfNodes) {
  const Node& digit = *CreateNodes(BoardLayout).Find("digit");
  const float boardWidth = 100, left = 5, right = 10;
  EXPECT_EQ(digit.Size(), (Vec2{boardWidth - left - right, 20}));
  EXPECT_EQ(digit.WorldPosition(), (Vec2{-boardWidth / 2 + left, -25}));
  EXPECT_FALSE(digit.IsSelfActive());
  EXPECT_FALSE(digit.Get<Label>()->IsEnabled());
}

TEST_F(LayoutFileTest, ALayoutCanContainOtherLayouts) {
  AddFile("layouts/cell",
          R"(<node name="cell" size="8"><node name="digit"><Label text="seven"/></node></node>)");
  AddFile("layouts/pair", R"(<node name="pair"><use layout="layouts/cell" name="left" position="-5 0"/>
                                             <use layout="layouts/cell" name="right" position="5 0"/></node>)");
  Node& page = CreateNodes(R"(<node name="page"><Sign label="#pair/right/digit" place="#pair"/>
                                         <use layout="layouts/pair" name="pair"/></node>)");
  EXPECT_EQ(page.Get<Sign>()->label->node().Path(), "persistent/page/pair/right/digit");
  EXPECT_EQ(page.Find("pair/right")->Position(), (Vec2{5, 0}));
  EXPECT_EQ(page.Find("pair/right")->Size(), (Vec2{8, 8}));
}

class InsertedButtonTest : public ThemedLayoutTest {
 protected:
  InsertedButtonTest() {
    AddFile("layouts/button", R"(<node name="button" size="8">
      <node name="label" size="4 2"><Label text="none" color="@ink" enabled="false"/></node></node>)");
  }
};

TEST_F(InsertedButtonTest, ItsComponentsCanBeChanged) {
  Node& page = CreateNodes(
      R"(<node><use layout="layouts/button" name="play"><Label of="#label" text="Play"/></use></node>)");
  const Label& label = *page.Find("play/label")->Get<Label>();
  EXPECT_EQ(label.text, "Play");
  EXPECT_FALSE(label.IsEnabled()) << "the other settings stay the same";
  _theme.ink = {0, 1, 0, 1};
  _theme.Changed.Invoke();
  EXPECT_EQ(label.colour, _theme.ink);
}

TEST_F(InsertedButtonTest, ItsNodesCanBeChangedAndExtended) {
  Node& page = CreateNodes(R"(<node>
      <use layout="layouts/button" name="play">
        <node of="#label" position="1 0"><node name="star"/></node>
        <node name="frame"/>
      </use></node>)");
  const Node& label = *page.Find("play/label");
  EXPECT_EQ(label.Position(), (Vec2{1, 0}));
  EXPECT_EQ(label.Size(), (Vec2{4, 2})) << "the other settings stay the same";
  EXPECT_TRUE(page.Find("play/label/star"));
  EXPECT_TRUE(page.Find("play/frame"));
}

TEST_F(InsertedButtonTest, ThePageCanReferToItsNodes) {
  Node& page = CreateNodes(R"(<node><Sign label="#play/label" place="#star"/>
      <use layout="layouts/button" name="play">
        <node of="#label"><node name="star"/></node>
      </use></node>)");
  const Sign& signOfPage = *page.Get<Sign>();
  EXPECT_EQ(signOfPage.label, page.Find("play/label")->Get<Label>());
  EXPECT_EQ(signOfPage.place, page.Find("play/label/star"));
}

TEST_F(InsertedButtonTest, AddedComponentsCanReferToAddedNodes) {
  Node& page = CreateNodes(R"(<node>
      <use layout="layouts/button" name="play">
        <Sign place="#star"/>
        <node of="#label"><node name="star"/></node>
      </use></node>)");
  const Sign& signOfButton = *page.Find("play")->Get<Sign>();
  EXPECT_EQ(signOfButton.place, page.Find("play/label/star"));
}

TEST_F(InsertedButtonTest, CanBeTheBaseOfAnotherLayout) {
  AddFile("layouts/red_button", R"(<use layout="layouts/button"><Label of="#label" color="#F00"/></use>)");
  Node& page = CreateNodes(
      R"(<node><use layout="layouts/red_button" name="stop"><Label of="#label" text="Stop"/></use></node>)");
  const Label& label = *page.Find("stop/label")->Get<Label>();
  EXPECT_EQ(label.text, "Stop");
  _theme.ink = {0, 1, 0, 1};
  _theme.Changed.Invoke();
  const Colour red{1, 0, 0, 1};
  EXPECT_EQ(label.colour, red) << "the fixed colour replaces the theme colour of the base";
}

TEST_F(InsertedButtonTest, NodesOfALayoutTakePrecedenceOverThoseOfItsBase) {
  AddFile("layouts/double_button",
          R"(<use layout="layouts/button"><node name="button"/><Sign place="#button"/></use>)");
  Node& page = CreateNodes(R"(<node><use layout="layouts/double_button" name="stop"/></node>)");
  EXPECT_EQ(page.Find("stop")->Get<Sign>()->place, page.Find("stop/button"));
}

TEST_F(LayoutFileTest, ErrorsNameTheFileTheLineAndTheReason) {
  Theme theme;
  _engine.SetColours(&theme);
  AddFile("loop", "<node>\n<use layout=\"back\"/></node>");
  AddFile("back", "<node><use layout=\"loop\"/></node>");
  AddFile("pale", "<node/>");
  AddFile("bad", "<node>\n\n<Label txt=\"\"/></node>");
  const std::pair<const char*, const char*> cases[] = {
      {"<node>\n<node>\n</nod></node>", "test.xml:3: "},
      {"<Label/>", "test.xml:1: the root element of a layout must be 'node' or 'use'"},
      {"<node sise=\"3\"/>", "test.xml:1: unknown field 'sise' of node"},
      {"<node size=\"3 4 5\"/>", "test.xml:1: invalid value '3 4 5' for 'size', expected a pair of numbers"},
      {"<node anchors=\"top bottom\"/>", "test.xml:1: invalid anchors 'top bottom'"},
      {"<node insets=\"4\"/>", "test.xml:1: insets require anchors that fill"},
      {"<node>\n<Lable/></node>", "test.xml:2: unknown component 'Lable'"},
      {"<node>\n<Label\n  text=\"a\"\n  txt=\"b\"/></node>", "test.xml:4: unknown field 'txt' of Label"},
      {"<node><Sign count=\"3.5\"/></node>", "invalid value '3.5' for 'count', expected a whole number"},
      {"<node><Sign speed=\"fast\"/></node>", "invalid value 'fast' for 'speed', expected a number"},
      {"<node><Sign big=\"yes\"/></node>", "invalid value 'yes' for 'big', expected true or false"},
      {"<node><Sign mood=\"sad\"/></node>", "'sad' is not one of: calm, wild"},
      {"<node><Label color=\"#12\"/></node>", "invalid value '#12' for 'color', expected a colour"},
      {"<node><Label color=\"@paper\"/></node>", "unknown colour '@paper'"},
      {"<node><Sign place=\"#there\"/></node>", "no node '#there'"},
      {"<node><Sign place=\"there\"/></node>", "must begin with '#': 'there'"},
      {"<node name=\"here\"><Sign label=\"#here\"/></node>",
       "node '#here' has no component that can be used for 'label'"},
      {"<node name=\"a\"><Sign place=\"#a\"/><node name=\"a\"/></node>",
       "more than one node has the name '#a'"},
      {"<node><Sign>\n<row titel=\"\"/></Sign></node>", "test.xml:2: unknown field 'titel' of row"},
      {"<node><Sign><rows/></Sign></node>", "unknown field 'rows' of Sign"},
      {"<node><Sign><head/><head/></Sign></node>", "'head' may occur only once"},
      {"<node>\n<Arrow/></node>", "test.xml:2: Arrow requires the field 'target'"},
      {"<node>seven</node>", "unexpected text between elements"},
      {"<node><use layout=\"none\"/></node>", "test.xml:1: no layout 'none'"},
      {"<node><use layout=\"bad\"/></node>", "bad.xml:3: unknown field 'txt' of Label"},
      {"<node><use layout=\"pale\">\n<Label of=\"#ink\"/></use></node>", "test.xml:2: no node '#ink'"},
      {"<node><Label of=\"#ink\"/></node>", "unknown field 'of' of Label"},
      {"<node><use layout=\"loop\"/></node>", "back.xml:1: 'loop' would contain itself"},
      {"", "test.xml:1: "},
  };
  for (const auto& [text, reason] : cases) {
    try {
      CreateNodes(text);
      ADD_FAILURE() << "accepted: " << text;
    } catch (const LayoutError& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(reason)) << text;
    }
  }
  EXPECT_TRUE(_root.Children().empty());
}

TEST_F(LayoutFileTest, ARequiredReferenceCanBeSetByTheElementThatInsertsTheLayout) {
  AddFile("arrow", "<node><Arrow/></node>");
  Node& aim = CreateNodes(R"(<node name="aim"><use layout="arrow"><Arrow target="#aim"/></use></node>)");
  EXPECT_EQ(aim.GetInChildren<Arrow>()->target, &aim);
}

class OversizedLayoutTest : public LayoutFileTest {
 protected:
  static std::string Repeat(const std::string& text, int times) {
    std::string repeatedText;
    for (int i = 0; i < times; ++i) repeatedText += text;
    return repeatedText;
  }
  static std::string CreateUse(const std::string& layout) { return "<use layout='" + layout + "'/>"; }
  void ExpectRejected(const std::string& layout, const char* reason) {
    EXPECT_THAT([&] { CreateNodes(layout); },
                testing::ThrowsMessage<LayoutError>(testing::HasSubstr(reason)));
  }
};

TEST_F(OversizedLayoutTest, IsRejectedIfTheFileIsTooLargeOrTooDeep) {
  ExpectRejected("<node>" + std::string(2'000'000, ' ') + "</node>", "too large");
  ExpectRejected(Repeat("<node>", 60'000) + Repeat("</node>", 60'000), "test.xml:1: nested too deeply");
}

TEST_F(OversizedLayoutTest, IsRejectedIfItInsertsALongChainOfLayouts) {
  for (int i = 0; i < 1000; ++i)
    AddFile("chain" + std::to_string(i), "<node>" + CreateUse("chain" + std::to_string(i + 1)) + "</node>");
  ExpectRejected(CreateUse("chain0"), "nested too deeply");
}

TEST_F(OversizedLayoutTest, IsRejectedIfItInsertsTooManyLayouts) {
  constexpr int Levels = 11, LayoutsPerLevel = 10;
  AddFile("level0", "<node/>");
  for (int level = 1; level <= Levels; ++level) {
    const std::string previousLevel = CreateUse("level" + std::to_string(level - 1));
    AddFile("level" + std::to_string(level), "<node>" + Repeat(previousLevel, LayoutsPerLevel) + "</node>");
  }
  ExpectRejected(CreateUse("level" + std::to_string(Levels)), "too many elements");
}

TEST_F(LayoutFileTest, ColoursFollowTheThemeInAllRecordsAndCopies) {
  Theme theme;
  _engine.SetColours(&theme);
  Node& board = CreateNodes(R"(<node><Sign><row/><row title="two" tint="@ink"/></Sign></node>)");
  Node& copy = CopyNode(board, &_root);
  theme.ink = {0, 1, 0, 1};
  theme.Changed.Invoke();
  for (const Node* node : {&board, &copy}) {
    EXPECT_EQ(node->Get<Sign>()->rows[1].tint, theme.ink);
    EXPECT_EQ(node->Get<Sign>()->rows[0].tint, Colour::White());
    EXPECT_GE(node->Get<Sign>()->changes, 2);
  }
}

TEST_F(LayoutFileTest, ColoursAreUpdatedBeforeOtherCodeLearnsOfTheThemeChange) {
  const Label& label = *CreateNodes(R"(<node><Label color="@ink"/></node>)").Get<Label>();
  EXPECT_EQ(label.colour, Colour::White()) << "there is no theme yet";
  Theme theme;
  _engine.SetColours(&theme);
  bool isUpdated = false;
  const base::Subscription subscription =
      theme.Changed.Subscribe([&] { isUpdated = label.colour == theme.ink; });
  theme.ink = {0, 1, 0, 1};
  theme.Changed.Invoke();
  EXPECT_TRUE(isUpdated);
}

TEST_F(LayoutFileTest, ACopyHasTheCurrentValuesOfTheOriginal) {
  Node& board = CreateNodes(BoardLayout);
  Sign& sign = *board.Get<Sign>();
  sign.count = 12;
  sign.rows.pop_back();
  sign.label->text = "eight";
  board.SetPosition({7, 8});

  const Node& copy = CopyNode(board, &_root);
  const Sign& copiedSign = *copy.Get<Sign>();
  EXPECT_TRUE(copiedSign.IsCreated());
  EXPECT_EQ(copiedSign.count, 12);
  EXPECT_EQ(copiedSign.rows.size(), 1u);
  EXPECT_EQ(copiedSign.label->text, "eight");
  EXPECT_EQ(copy.Position(), (Vec2{7, 8}));
  EXPECT_EQ(copy.Find("digit")->Size(), (Vec2{85, 20}));
  EXPECT_FALSE(copy.Find("digit")->IsSelfActive());
}

TEST_F(LayoutFileTest, ReferencesInACopyPointToTheCopiedNodesButKeepOtherTargets) {
  Node& outsideNode = _root.AddChild("outside");
  Label& outsideLabel = outsideNode.Add<Label>();
  Node& board = CreateNodes(BoardLayout);
  board.Get<Sign>()->labelled = &outsideLabel;

  const Node& copy = CopyNode(board, &outsideNode);
  const Sign& copiedSign = *copy.Get<Sign>();
  Node& copiedDigit = *copy.Find("digit");
  EXPECT_EQ(copiedSign.place, &copiedDigit);
  EXPECT_EQ(copiedSign.label, copiedDigit.Get<Label>());
  EXPECT_EQ(copiedSign.cell.Original(), &copiedDigit);
  EXPECT_EQ(copiedSign.labelled, &outsideLabel);
}

TEST_F(LayoutFileTest, ATemplateCanBeAFileOrANode) {
  AddFile("layouts/label", R"(<node name="label"><Label text="made"/></node>)");
  Node& page =
      CreateNodes(R"(<node><Sign cell="layouts/label"/><node name="sun"><Label text="sun"/></node></node>)");
  Template& cellTemplate = page.Get<Sign>()->cell;
  EXPECT_EQ(cellTemplate.Make<Label>(page).text, "made");
  cellTemplate = Template(*page.Find("sun"));
  EXPECT_EQ(cellTemplate.Make<Label>(page).text, "sun");
  EXPECT_EQ(page.Children().size(), 3u);
  page.Find("sun")->Destroy();
  EXPECT_THROW(cellTemplate.Make(page), std::logic_error);
}

TEST_F(LayoutFileTest, LoadsARecord) {
  AddFile("settings/row", "<Row title=\"first\"><number value=\"4\"/></Row>");
  const Row row = LoadRecord<Row>(_engine, "settings/row");
  EXPECT_EQ(row.title, "first");
  EXPECT_EQ(row.numbers, std::vector{4});
}

TEST_F(LayoutFileTest, RejectsMissingRecordsAndThoseWithAnotherTypeOrThemeColours) {
  AddFile("settings/other", "<Column/>");
  AddFile("settings/themed", "<Row\n tint=\"@ink\"/>");
  for (const char* name : {"settings/other", "settings/themed", "settings/none"})
    EXPECT_THROW(LoadRecord<Row>(_engine, name), LayoutError) << name;
}

TEST_F(LayoutFileTest, IsOnlyReadAgainAfterAllItsUsersHaveReleasedIt) {
  AddFile("layouts/day", "<node/>");
  auto file = _engine.GetAssets().LoadLayoutFile("layouts/day");
  EXPECT_EQ(_engine.GetAssets().LoadLayoutFile("layouts/day"), file);
  AddFile("layouts/day", "<node name='new'/>");
  file.reset();
  EXPECT_EQ(_engine.GetAssets().LoadLayoutFile("layouts/day")->Build(_engine)->Name(), "new");
}

}  // namespace
}  // namespace engine
