#include "tests/game/screen/board_test.h"

namespace game::tests {
namespace {

using enum SettingsItemType;
class BoardCellsTest : public BoardTest {
 protected:
  void EnterFives(std::initializer_list<CellPosition> cells) {
    for (const CellPosition cell : cells) _screen.SetDigit(cell.x, cell.y, 5);
  }
  void ChooseDigitOnPad(std::optional<int> digit) {
    _screen.input.chosenDigit = digit;
    _screen.input.NumberFirstInputChanged.Invoke(digit);
  }
};

TEST_F(BoardCellsTest, HighlightsDependOnTheSettings) {
  const struct {
    GameMode mode;
    std::initializer_list<SettingsItemType> enabledSettings;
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
  for (const auto& [mode, enabledSettings, highlights] : cases) {
    _screen.Open(CreateSampleLevel(mode));
    EnterFives({{4, 0}, {1, 1}, {3, 3}, {0, 4}, {4, 4}});
    _screen.Tap(4, 4);
    for (const auto setting : {HighlightAreas, HighlightIdenticalNumbers, HighlightDuplicates})
      _screen.settings.SetValue(setting, std::ranges::count(enabledSettings, setting) > 0);
    EXPECT_EQ(Highlights(), highlights);
  }
}

TEST_F(BoardCellsTest, DigitThatIsChosenOnThePadStaysHighlighted) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  EnterFives({{4, 0}, {1, 1}, {0, 4}, {4, 4}});
  ChooseDigitOnPad(5);
  const std::string fives = R"(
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
  EXPECT_EQ(Highlights(), fives);
  _screen.board->Pause();
  _screen.board->Resume();
  EXPECT_EQ(Highlights(), fives) << "after a pause";
  _screen.settings.SetValue(Timer, false);
  EXPECT_EQ(Highlights(), fives) << "after a change of another setting";
  _screen.SetDigit(7, 7, 3);
  EXPECT_EQ(Highlights(), fives) << "after a hint has entered a digit";
  _screen.Model().Data().SelectedCellPosition = {4, 4};
  Cells().SelectCurrentCell();
  EXPECT_EQ(Highlights(), fives) << "after autocomplete, which selects a cell";
}

TEST_F(BoardCellsTest, ChosenDigitIsAlsoHighlightedInNotes) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  _screen.Model().Edits().SetEditsBits({8, 8}, NoteBits(5, 6));
  ChooseDigitOnPad(5);
  RunFrames(1);
  EXPECT_THAT(_screen.CellAt(8, 8).node().Find("notes")->Get<engine::Text>()->GetText(),
              testing::HasSubstr("<b><#1958B5>5</color></b>6"));
}

TEST_F(BoardCellsTest, SelectedCellIsHighlightedAgainWhenNoDigitIsChosen) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  _screen.SetDigit(1, 1, 5);
  ChooseDigitOnPad(5);
  _screen.Model().Data().SelectedCellPosition = {};
  _screen.SetDigit(8, 8, 5);
  EXPECT_EQ(_screen.CellAt(1, 1).Modifier(), CellModifier::SameNumber) << "after the digit was entered again";
  ChooseDigitOnPad(std::nullopt);
  EXPECT_EQ(_screen.CellAt(3, 0).Modifier(), CellModifier::NearSelected);
}

// The 7 is in the same cage as the second 5, so both are redrawn together. This must not change the
// highlights.
TEST_F(BoardCellsTest, RepeatedDigitInACageIsMarkedAtOnce) {
  _screen.Open(CreateSampleLevel(GameMode::Killer));
  _screen.SetDigit(8, 0, 5);
  _screen.SetDigit(3, 0, 7);
  ChooseDigitOnPad(5);
  _screen.SetDigit(0, 0, 5);
  EXPECT_THAT(Highlights(), testing::StartsWith("\n!.......!\n"));
}

TEST_F(BoardCellsTest, FullRowsFlashUnlessTheyContainAVisibleMistake) {
  const char* const noFlash = R"(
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
  const char* const rowColumnAndBoxFlash = R"(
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
  const char* const boardFlashes = R"(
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
  const struct {
    std::initializer_list<SettingsItemType> enabledSettings;
    bool isLastDigitCorrect;
    const char* flashTimes;
  } cases[] = {{{}, true, boardFlashes},
               {{}, false, noFlash},
               {{HighlightDuplicates}, false, rowColumnAndBoxFlash},
               {{AutoCheckMistakes}, false, noFlash}};
  for (const auto& [enabledSettings, isLastDigitCorrect, flashTimes] : cases) {
    for (auto& [setting, isEnabled] : _screen.settings.values)
      isEnabled = std::ranges::count(enabledSettings, setting) > 0;
    _screen.Open(CreateSampleLevel(GameMode::Classic));
    SolveExcept(_screen.Model(), {BottomRight});
    FlashTimes();  // waits until the animations have ended
    const int wrongDigit = SolvedDigit(7, 8);
    _screen.SetDigit(8, 8, isLastDigitCorrect ? SolvedDigit(8, 8) : wrongDigit);
    EXPECT_EQ(FlashTimes(), flashTimes);
  }
}

TEST_F(BoardCellsTest, DigitsThatRuleOutANoteFlash) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  EnterFives({{8, 0}, {1, 1}, {4, 1}, {0, 3}});
  const CellPosition cell{0, 0};
  EXPECT_FALSE(Cells().FindRepeatNumbers(cell, 6));
  EXPECT_TRUE(Cells().FindRepeatNumbers(cell, 5));
  EXPECT_THAT(FlashTimes(), testing::StartsWith(R"(
........0
.0.......
.........
0........
)"));
}

TEST_F(BoardCellsTest, ColoursOfAnExplanationDisappearWhenACellIsSelected) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  _screen.SetDigit(0, 0, 1);
  _screen.Model().Edits().SetEditsBits({1, 0}, NoteBits(2, 3));
  _screen.Tap(8, 8);
  const auto describeBoard = [&] {
    std::string description = Highlights();
    RunFrames(1);
    for (const engine::Text* text :
         _screen.view->node().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      if (text->DrawsSomething()) description += text->GetText() + text->GetColour().ToHex() + "\n";
    return description;
  };
  const std::string before = describeBoard();
  const base::Colour green{0, 1, 0, 1};
  Cells().ClearSelection(true, CellModifier::Default);
  for (const int column : {0, 1}) {
    Cells().HighlightCell({column, 0}, {.Type = HgType::Back, .Color = green, .Param = 2});
    Cells().HighlightCell({column, 0}, {.Type = HgType::DigitCol, .Color = green});
    Cells().HighlightCell({column, 0}, {.Type = HgType::DigitNum, .Color = green, .Param = 7});
  }
  const CellPosition missingCell{9, 9};
  Cells().HighlightCell(missingCell, {HgType::Back, green});
  RunFrames(100);
  EXPECT_EQ(_screen.CellAt(1, 0).node().Find("background")->Get<engine::Image>()->GetColour(), green);
  EXPECT_EQ(_screen.CellAt(1, 0).node().Find("digit")->Get<engine::Text>()->GetText(), "7");
  Cells().SelectCurrentCell();
  EXPECT_EQ(describeBoard(), before);
}

// Returns the centres of the visible notes in a cell. Each one has four vertices.
std::vector<base::Vec2> FindNotePositions(const engine::Node& cell) {
  std::vector<base::Vec2> positions;
  const auto& vertices = cell.Find("notes")->Get<engine::Text>()->GetMesh().vertices;
  for (std::size_t corner = 0; corner < vertices.size(); corner += 4)
    positions.push_back((vertices[corner].position + vertices[corner + 2].position) / 2);
  return positions;
}

TEST_F(BoardCellsTest, NotesFormAGridAndKeepTheirPositions) {
  for (const bool isGiant : {false, true}) {
    _screen.Open(isGiant ? CreateGiantLevel() : CreateSampleLevel(GameMode::Classic));
    const engine::Node& cell = _screen.CellAt(4, 4).node();
    const int columns = isGiant ? 4 : 3;
    const int noteCount = columns * columns;
    const int allNotes = (2 << noteCount) - 2;
    _screen.Model().Edits().SetEditsBits({4, 4}, allNotes);
    RunFrames(1);
    const std::vector<base::Vec2> grid = FindNotePositions(cell);
    ASSERT_EQ(grid.size(), noteCount);
    EXPECT_LT((grid.back() + grid.front()).Length(), 0.03f) << "the grid isn't centred";
    const base::Vec2 step = (grid.back() - grid.front()) / static_cast<float>(columns - 1);
    for (int note = 0; note < noteCount; ++note) {
      const base::Vec2 columnAndRow{static_cast<float>(note % columns), static_cast<float>(note / columns)};
      const base::Vec2 expected = grid[0] + columnAndRow * step;
      EXPECT_LT((grid[static_cast<std::size_t>(note)] - expected).Length(), 0.03f) << "note " << note + 1;
    }
    // With only two notes, each one keeps its position, even if it is highlighted.
    _screen.Model().Edits().SetEditsBits({4, 4}, NoteBits(1, 5));
    _screen.CellAt(4, 4).Edits().Highlight(5);
    RunFrames(1);
    EXPECT_THAT(FindNotePositions(cell), testing::ElementsAre(grid[0], grid[4]));
  }
}

TEST_F(BoardCellsTest, NotesOfAnEvenCellHaveTheirOwnPositions) {
  engine::Node& cell = engine::CreateLayoutFromText(
      _engine,
      "<node size='1 1'><node name='notes' anchors='fill'>"
      "<Text size='2.4' align='left top' wrap='false'/><EvenOddEditsView text='#notes'/></node></node>",
      "cell", &_root);
  auto& notes = *cell.GetInChildren<EvenOddEditsView>();
  notes.Initialize(9, nullptr);
  const auto showAllNotes = [&] {
    notes.Clear();
    notes.Change(NoteBits(1, 2, 3, 4, 5, 6, 7, 8, 9));
    RunFrames(1);
    return FindNotePositions(cell);
  };
  const std::vector<base::Vec2> oddCell = showAllNotes();
  notes.SetIsEven(true);
  const std::vector<base::Vec2> evenCell = showAllNotes();
  ASSERT_EQ(evenCell.size(), 9u);
  constexpr std::array Columns{0.225f, 0.455f, 0.685f};  // from the left side of the cell
  constexpr float RowHeight = 0.24f;
  for (std::size_t note = 0; note < 9; ++note) {
    const std::size_t column = note % 3, row = note / 3;
    const float distanceFromFirstRow = evenCell[column].y - evenCell[note].y;
    EXPECT_NEAR(evenCell[note].x + 0.5f, Columns[column], 0.02f) << "note " << note + 1;
    EXPECT_NEAR(distanceFromFirstRow, RowHeight * static_cast<float>(row), 0.02f) << "note " << note + 1;
  }
  EXPECT_LT(evenCell[0].y, oddCell[0].y) << "the notes are lower than in an odd cell";
}

}  // namespace
}  // namespace game::tests
