#include "tests/game/screen/board_test.h"

namespace game::tests {
namespace {

using enum SettingsItemType;
using BoardCellsTest = BoardTest;

TEST_F(BoardCellsTest, HighlightWhatThePlayerWantsToSee) {
  const struct {
    GameMode mode;
    std::initializer_list<SettingsItemType> on;
    const char* highlights;
  } cases[] = {{GameMode::Classic, {HighlightAreas, HighlightIdenticalNumbers, HighlightDuplicates}, R"(
....!....
.=..+....
....+....
...!++...
!+++X++++
...+++...
....+....
....+....
....+....
)"},
               // In a killer board, the boxes aren't highlighted.
               {GameMode::Killer, {HighlightAreas, HighlightIdenticalNumbers, HighlightDuplicates}, R"(
....!....
.=..+....
....+....
...=+....
!+++X++++
....+....
....+....
....+....
....+....
)"},
               {GameMode::Classic, {HighlightIdenticalNumbers}, R"(
....=....
.=.......
.........
...=.....
=...X....
.........
.........
.........
.........
)"},
               {GameMode::Classic, {}, R"(
.........
.........
.........
.........
....X....
.........
.........
.........
.........
)"}};
  for (const auto& each : cases) {
    _stage.Open(MakeConfig(each.mode));
    for (const int cell : {4, 10, 30, 36, 40}) _stage.Set(cell % 9, cell / 9, 5);
    _stage.Tap(4, 4);
    for (const auto item : {HighlightAreas, HighlightIdenticalNumbers, HighlightDuplicates})
      _stage.settings.SetValue(item, std::ranges::find(each.on, item) != each.on.end());
    EXPECT_EQ(Highlights(), each.highlights);
  }
}

TEST_F(BoardCellsTest, MarkTheDigitThatIsChosenOnThePad) {
  _stage.Open(MakeConfig(GameMode::Classic));
  for (const int cell : {4, 10, 36, 40}) _stage.Set(cell % 9, cell / 9, 5);
  _stage.Model().Edits().SetEditsBits({8, 8}, 1 << 5 | 1 << 6);
  const auto choose = [&](std::optional<int> digit) {
    _stage.input.number = digit;
    _stage.input.NumberFirstInputChanged.Invoke(digit);
  };
  choose(5);
  const std::string marked = R"(
....!....
.=.......
.........
.........
!...!....
.........
.........
.........
.........
)";
  EXPECT_EQ(Highlights(), marked);
  _stage.board->Pause();
  _stage.board->Resume();
  EXPECT_EQ(Highlights(), marked);
  _stage.settings.SetValue(Timer, false);
  EXPECT_EQ(Highlights(), marked);
  _stage.Set(7, 7, 3);  // as if a hint entered the digit
  EXPECT_EQ(Highlights(), marked);
  _stage.Model().Data().SelectedCellPosition = {4, 4};  // a cell with the chosen digit
  Cells().SelectCurrentCell();                          // the game does this after autocomplete
  EXPECT_EQ(Highlights(), marked);
  _stage.Model().Data().SelectedCellPosition = {};
  RunFrames(1);
  EXPECT_THAT(_stage.At(8, 8).node().Find("notes")->Get<engine::Text>()->GetText(),
              testing::HasSubstr("<b><#1958B5>5</color></b>6"));

  // When the chosen digit is entered once more, the other cells with this digit stay marked.
  _stage.Set(8, 8, 5);
  EXPECT_EQ(_stage.At(1, 1).Modifier(), CellModifier::SameNumber);
  choose({});
  EXPECT_EQ(_stage.At(3, 0).Modifier(), CellModifier::NearSelected) << "the selection is back";
}

// The 7 is in the same cage as the second 5, so both are redrawn together. This must not change the marks.
TEST_F(BoardCellsTest, MarkARepeatedDigitOfACageAtOnce) {
  _stage.Open(MakeConfig(GameMode::Killer));
  _stage.Set(8, 0, 5);
  _stage.Set(3, 0, 7);
  _stage.input.number = 5;
  _stage.input.NumberFirstInputChanged.Invoke(5);
  _stage.Set(0, 0, 5);
  EXPECT_THAT(Highlights(), testing::StartsWith("\n!.......!\n"));
}

TEST_F(BoardCellsTest, FullLinesLightUpButAMistakeStaysHidden) {
  const char* const nothing = R"(
.........
.........
.........
.........
.........
.........
.........
.........
.........
)";
  const char* const lines = R"(
........8
........7
........6
........5
........4
........3
......012
......345
876543678
)";
  const char* const board = R"(
888888888
877777777
876666666
876555555
876544444
876543333
876543222
876543211
876543210
)";
  // The settings that are on, and whether the last digit is correct.
  const struct {
    std::initializer_list<SettingsItemType> on;
    bool isRight;
    const char* waves;
  } cases[] = {{{}, true, board},
               {{}, false, nothing},
               {{HighlightDuplicates}, false, lines},
               {{AutoCheckMistakes}, false, nothing}};
  for (const auto& each : cases) {
    for (auto& [item, isOn] : _stage.settings.values)
      isOn = std::ranges::find(each.on, item) != each.on.end();
    _stage.Open(MakeConfig(GameMode::Classic));
    Solve(_stage.Model(), {80});
    Waves();
    _stage.Set(8, 8, each.isRight ? SolvedDigit(8, 8) : SolvedDigit(7, 8));
    EXPECT_EQ(Waves(), each.waves);
  }
}

TEST_F(BoardCellsTest, FlashTheDigitsThatAreInTheWay) {
  _stage.Open(MakeConfig(GameMode::Classic));
  for (const int cell : {8, 10, 13, 27}) _stage.Set(cell % 9, cell / 9, 5);
  EXPECT_FALSE(Cells().FindRepeatNumbers({0, 0}, 6));
  EXPECT_TRUE(Cells().FindRepeatNumbers({0, 0}, 5));
  EXPECT_THAT(Waves(), testing::StartsWith(R"(
........0
.0.......
.........
0........
)"));
}

TEST_F(BoardCellsTest, ExplainedCellsLookAsBeforeAfterwards) {
  _stage.Open(MakeConfig(GameMode::Classic));
  _stage.Set(0, 0, 1);
  _stage.Model().Edits().SetEditsBits({1, 0}, 1 << 2 | 1 << 3);
  _stage.Tap(8, 8);
  const auto look = [&] {
    std::string all = Highlights();
    RunFrames(1);
    for (const engine::Text* text :
         _stage.view->node().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      if (text->DrawsSomething()) all += text->GetText() + text->GetColour().ToHex() + "\n";
    return all;
  };
  const std::string before = look();
  const base::Colour green{0, 1, 0, 1};
  Cells().ClearSelection(true, CellModifier::Default);
  for (const int x : {0, 1}) {
    Cells().HighlightCell({x, 0}, {HgType::Back, green, 2});
    Cells().HighlightCell({x, 0}, {HgType::DigitCol, green, 0});
    Cells().HighlightCell({x, 0}, {HgType::DigitNum, green, 7});
  }
  Cells().HighlightCell({9, 9}, {HgType::Back, green});  // this cell doesn't exist
  RunFrames(100);
  EXPECT_EQ(_stage.At(1, 0).node().Find("background")->Get<engine::Image>()->GetColour(), green);
  EXPECT_EQ(_stage.At(1, 0).node().Find("digit")->Get<engine::Text>()->GetText(), "7");
  Cells().SelectCurrentCell();
  EXPECT_EQ(look(), before);
}

// Returns the positions of the notes in a cell.
std::vector<base::Vec2> Places(const engine::Node& cell) {
  std::vector<base::Vec2> places;
  const auto& vertices = cell.Find("notes")->Get<engine::Text>()->GetMesh().vertices;
  for (std::size_t i = 0; i < vertices.size(); i += 4)
    places.push_back((vertices[i].position + vertices[i + 2].position) / 2);
  return places;
}

TEST_F(BoardCellsTest, NotesKeepTheirPlacesInTheGrid) {
  for (const bool isGiant : {false, true}) {
    _stage.Open(isGiant ? MakeGiant() : MakeConfig(GameMode::Classic));
    const int inLine = isGiant ? 4 : 3;
    const int all = (2 << inLine * inLine) - 2;
    _stage.Model().Edits().SetEditsBits({4, 4}, all);
    RunFrames(1);
    const std::vector<base::Vec2> grid = Places(_stage.At(4, 4).node());
    ASSERT_EQ(grid.size(), inLine * inLine);
    const base::Vec2 step = (grid.back() - grid.front()) / static_cast<float>(inLine - 1);
    EXPECT_LT((grid.back() + grid.front()).Length(), 0.03f) << "around the middle of the cell";
    for (int i = 0; i < inLine * inLine; ++i) {
      const base::Vec2 expected =
          grid[0] + base::Vec2{static_cast<float>(i % inLine), static_cast<float>(i / inLine)} * step;
      EXPECT_LT((grid[static_cast<std::size_t>(i)] - expected).Length(), 0.03f) << "note " << i + 1;
    }
    // With only two notes, each one keeps its position, even if it is highlighted.
    _stage.Model().Edits().SetEditsBits({4, 4}, 1 << 1 | 1 << 5);
    _stage.At(4, 4).Edits().Highlight(5);
    RunFrames(1);
    EXPECT_THAT(Places(_stage.At(4, 4).node()), testing::ElementsAre(grid[0], grid[4]));
  }
}

TEST_F(BoardCellsTest, NotesOfAnEvenCellLeaveRoomForItsMark) {
  engine::Node& cell = engine::CreateLayoutFromText(
      _engine,
      "<node size='1 1'><node name='notes' anchors='fill'>"
      "<Text size='2.4' align='left top' wrap='false'/><EvenOddEditsView text='#notes'/></node></node>",
      "cell", &_root);
  auto& notes = *cell.GetInChildren<EvenOddEditsView>();
  notes.Initialize(9, nullptr);
  const auto places = [&] {
    notes.Clear();
    notes.Change(0x3FE);
    RunFrames(1);
    return Places(cell);
  };
  const std::vector<base::Vec2> odd = places();
  notes.SetIsEven(true);
  const std::vector<base::Vec2> even = places();
  ASSERT_EQ(even.size(), 9u);
  for (std::size_t i = 0; i < 9; ++i) {
    constexpr std::array Columns{0.225f, 0.455f, 0.685f};
    EXPECT_NEAR(even[i].x + 0.5f, Columns[i % 3], 0.02f) << "note " << i + 1;
    EXPECT_NEAR(even[i % 3].y - even[i].y, 0.24f * static_cast<float>(i / 3), 0.02f) << "note " << i + 1;
  }
  EXPECT_LT(even[0].y, odd[0].y);
}

}  // namespace
}  // namespace game::tests
