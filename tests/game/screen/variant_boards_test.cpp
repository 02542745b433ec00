/*
 * Checks what the boards of the variants show after taps, entered digits, hints, pauses and theme
 * changes. The board tests open a level in `_screen`, act on it, and then compare a text grid with
 * one character for each cell, or the state of single nodes. A level has to be open before its
 * nodes are looked up, and some fixtures open it in their constructor. Expected colours come from
 * the palette of the current theme, so they are read after a change of theme. The scenario tests
 * at the end play in the started game instead.
 */
#include "game/screen/board/square_zoomed_cell_controller.h"
#include "game/screen/board/variants/even_odd_board_view.h"
#include "game/screen/board/variants/kakuro_combinations_view.h"
#include "game/screen/board/variants/more_less_board_view.h"
#include "game/screen/board/variants/outlines.h"
#include "tests/game/screen/board_test.h"
#include "tests/support/scenario.h"

namespace game::tests {
namespace {

using testing::UnorderedElementsAre;
using LineSegment = LineAbstractData;

TEST(Outlines, ConsistOfOneSegmentForEachStraightLine) {
  // Two areas:
  //   A A B
  //   A B B
  constexpr int Columns = 3;
  // The cells are numbered row by row, so 3 is the first cell of the second row. The segments
  // below run between corners of cells, whose coordinates go from 0 to 3 across and from 0 to 2
  // down.
  const std::vector<std::vector<int>> cellsOfAreas{{0, 1, 3}, {2, 4, 5}};
  const LineSegment top{{0, 0}, {3, 0}}, bottom{{0, 2}, {3, 2}}, left{{0, 0}, {0, 2}}, right{{3, 0}, {3, 2}};
  EXPECT_THAT(FindOutlines(cellsOfAreas, Columns),
              UnorderedElementsAre(top, bottom, left, right,
                                   // the steps between the areas
                                   LineSegment{{2, 0}, {2, 1}}, LineSegment{{1, 1}, {2, 1}},
                                   LineSegment{{1, 1}, {1, 2}}));
}

class VariantBoardTest : public BoardTest {
 protected:
  const ui::Palette& Colours() const { return _screen.themes.CurrentThemePalette(); }
  engine::Node& Part(int x, int y, std::string_view name) { return *_screen.CellAt(x, y).node().Find(name); }
  base::Colour ColourOfPart(int x, int y, std::string_view name) {
    return Part(x, y, name).Get<engine::Graphic>()->GetColour();
  }
  // Returns the first `rowCount` rows of a text from Highlights() or FlashTimesInTenthsOfASecond().
  static std::string TopRows(const std::string& grid, std::size_t rowCount) {
    // A row takes ten characters, nine cells and a line break, and one more line break comes
    // first: two rows are 21 characters. This fits boards with nine columns, not the kakuro board
    // with five.
    return grid.substr(0, 1 + rowCount * 10);
  }
};

// --- jigsaw

// Creates a jigsaw level. Its first two regions are ordinary boxes that have swapped one cell.
LevelConfig CreateJigsawLevel() {
  // The listed cells are the first region without cell 0, so a correct digit in cell 0 completes
  // it. Compared with boxes, cells 2 and 21 have changed places: 2 is in the second region and 21,
  // at (3, 2), in the first.
  LevelConfig config = CreateSampleLevel(GameMode::Jigsaw, {1, 9, 10, 11, 18, 19, 20, 21});
  config.Groups[0] = {0, 1, 9, 10, 11, 18, 19, 20, 21};
  config.Groups[1] = {2, 3, 4, 5, 12, 13, 14, 22, 23};
  return config;
}

TEST_F(VariantBoardTest, JigsawRegionsAreUsedInsteadOfBoxes) {
  _screen.Open(CreateJigsawLevel());
  _screen.Tap(0, 0);
  const int digitInSameRegion = SolvedDigit(3, 2);
  _screen.SetDigit(0, 0, digitInSameRegion);
  // The '!' at (3, 2) is outside the row, column and box of the selected cell, so only the region
  // can make it a conflict.
  EXPECT_EQ(TopRows(Highlights(), 4), "\nX++++++++\n+++......\n+++!.....\n+........\n");
  _screen.SetDigit(0, 0, SolvedDigit(0, 0));  // completes the region
  // A cell flashes a tenth of a second later for each step across or down from the entered digit:
  // (3, 2) is five steps away. (2, 0) doesn't flash, as it belongs to the second region.
  EXPECT_EQ(TopRows(FlashTimesInTenthsOfASecond(), 4), "\n01.......\n123......\n2345.....\n.........\n");
}

class JigsawBordersTest : public VariantBoardTest {
 protected:
  // Opens the level and returns the lines around its regions.
  std::vector<engine::Line*> FindBorders(const LevelConfig& level) {
    _screen.Open(level);
    std::vector<engine::Line*> lines = _screen.view->node().GetAllInChildren<engine::Line>();
    const auto isThinLine = [](const engine::Line* line) { return line->node().Order() == 0; };
    std::erase_if(lines, isThinLine);
    return lines;
  }
};

TEST_F(JigsawBordersTest, AreReusedForLevelsWithTheSamePatternId) {
  const std::size_t borderCount = FindBorders(CreateJigsawLevel()).size();
  LevelConfig levelWithBoxes = CreateSampleLevel(GameMode::Jigsaw);
  // The regions differ, but both levels have the same PatternId, so the lines of the first one
  // stay. With a new id they are built again, and boxes need eight: four across and four down,
  // with the outer sides.
  EXPECT_EQ(FindBorders(levelWithBoxes).size(), borderCount);
  levelWithBoxes.PatternId = 1;
  EXPECT_EQ(FindBorders(levelWithBoxes).size(), 8u);
}

TEST_F(JigsawBordersTest, KeepTheirColourInTheDarkThemeAndWhenTheBoardFades) {
  const engine::Line& border = *FindBorders(CreateSampleLevel(GameMode::Jigsaw)).front();
  const base::Colour colour = border.GetColour();
  _screen.themes.SetTheme(ui::ThemeState::Black);
  constexpr float Visible = 1, Seconds = 0.1f;
  _screen.view->AnimateBoardAlpha(Visible, Visible, Seconds);
  RunFrames(10);
  EXPECT_EQ(border.GetColour().ToRgba8(), colour.ToRgba8());
}

// --- kakuro

class KakuroBoardTest : public VariantBoardTest {
 protected:
  KakuroBoardTest() { _screen.Open(CreateSampleKakuro()); }
  const engine::Text& TextOf(int x, int y, const char* name) { return *Part(x, y, name).Get<engine::Text>(); }
};

TEST_F(KakuroBoardTest, ClueCellsShowTheSumsOfTheirRuns) {
  // Both sums belong to runs of four cells: 10 to the one on the right of (0, 1), and 11 to the
  // one below (1, 0). No run starts to the right of (1, 0), so its row sum is empty.
  EXPECT_EQ(TextOf(0, 1, "row_sum").GetText(), "10");
  EXPECT_EQ(TextOf(1, 0, "column_sum").GetText(), "11");
  EXPECT_EQ(TextOf(1, 0, "row_sum").GetText(), "");
  EXPECT_FALSE(Part(0, 0, "diagonal").Get<engine::Line>()->IsEnabled()) << "this cell has no sum";
  EXPECT_FLOAT_EQ(TextOf(1, 1, "digit").FontSize(), 5.2f);
}

TEST_F(KakuroBoardTest, RunsOfTheSelectedCellAreHighlighted) {
  for (const auto& [x, y] : {CellPosition{1, 3}, {3, 4}, {3, 3}}) _screen.SetDigit(x, y, 4);
  _screen.Tap(3, 3);
  // The clue cell at (2, 3) separates (1, 3) from the selected cell. The 4 there is in the same
  // row but in another run, so it is just another copy and no conflict.
  EXPECT_EQ(Highlights(), "\n.....\n.....\n.....\n.=.X+\n...!.\n")
      << "X: the selected 4, +: its runs, !: the 4 in the same run, =: the other 4";
}

TEST_F(KakuroBoardTest, CluesForTheRunsOfTheSelectedCellAreHighlighted) {
  const auto colourOfRowClue = [&](int x, int y) { return ColourOfPart(x, y, "right"); };
  const auto colourOfColumnClue = [&](int x, int y) { return ColourOfPart(x, y, "bottom"); };
  const auto& board = Colours().Board;
  const base::Colour highlighted = board.CellsColors.NearSelected, normal = board.KakuroColors.DeadPointFill;
  _screen.Tap(3, 3);
  EXPECT_EQ(colourOfRowClue(2, 3), highlighted);
  EXPECT_EQ(colourOfColumnClue(3, 2), highlighted);
  EXPECT_EQ(colourOfColumnClue(2, 3), normal);
  EXPECT_EQ(ColourOfPart(2, 3, "row_sum"), board.NumberColors.Const);
  _screen.Tap(1, 1);
  EXPECT_EQ(colourOfRowClue(2, 3), normal);
}

TEST_F(KakuroBoardTest, PauseHidesTheSums) {
  _screen.Tap(1, 1);
  _screen.board->Pause();
  EXPECT_FALSE(TextOf(0, 1, "row_sum").IsVisible());
  EXPECT_EQ(ColourOfPart(0, 1, "right"), Colours().Board.KakuroColors.DeadPointFill);
}

TEST_F(KakuroBoardTest, OnlyCellsWithDigitsFlash) {
  _screen.SetDigit(1, 2, 3);
  _screen.SetDigit(2, 2, 1);  // completes a run
  EXPECT_EQ(FlashTimesInTenthsOfASecond(), "\n.....\n.....\n.10..\n.....\n.....\n");
  _screen.view->AnimateFullBoard({1, 1});
  // On the full board the longer of the two distances counts, not their sum: (2, 2) is one step
  // across and one down from (1, 1) and flashes after one tenth.
  EXPECT_EQ(FlashTimesInTenthsOfASecond(), "\n.....\n.0123\n.11.3\n.2.23\n.333.\n");
}

TEST_F(KakuroBoardTest, ShowsTheCombinationsForTheRunsOfTheSelectedCell) {
  _screen.Tap(1, 2);
  const auto& view = *_screen.view->node().GetInChildren<KakuroCombinationsView>();
  const auto texts = view.node().GetAllInChildren<engine::Text>();
  const engine::Text &row = *texts[0], &column = *texts[1];
  // The row run has two cells with the sum 4, which only 1 + 3 gives without repeating a digit.
  // The column run has four cells with the sum 11, and only 1 + 2 + 3 + 5 gives that. The 2
  // entered below rules out the first combination but fits the second.
  EXPECT_EQ(row.GetText(), "13");
  EXPECT_EQ(column.GetText(), "1235");
  _screen.SetDigit(1, 2, 2);
  EXPECT_EQ(row.GetText(), "-") << "no combination contains this digit";
  EXPECT_EQ(column.GetText(), "1235");
}

TEST_F(KakuroBoardTest, ShowsOnlyTheDigitsOfTooManyCombinations) {
  auto& view = *_screen.view->node().GetInChildren<KakuroCombinationsView>();
  // manySets holds the same set twelve times. That is too much to list, so the view shows the
  // digits that occur in the sets, once and separated by spaces.
  const DigitSets fewSets{{1, 9}, {2, 8}}, manySets(12, {1, 2, 4, 7});
  view.Show({.Row = fewSets, .Column = manySets});
  const auto texts = view.node().GetAllInChildren<engine::Text>();
  EXPECT_EQ(texts[0]->GetText(), "19   28");
  EXPECT_EQ(texts[1]->GetText(), "1 2 4 7");
}

TEST_F(KakuroBoardTest, ListsAllCombinationsIfASlightlySmallerFontIsEnough) {
  auto& view = *_screen.view->node().GetInChildren<KakuroCombinationsView>();
  const engine::Text& column = *view.node().GetAllInChildren<engine::Text>()[1];
  const float normalSize = column.FontSize();
  DigitSets sets;
  // Adds equal sets until the view reduces the font. The limit of 20 ends the loop if the size
  // stays the same, and the check after it then fails.
  do {
    sets.push_back({1, 2, 4, 7});
    view.Show({.Row = {{1, 9}}, .Column = sets});
  } while (column.FontSize() == normalSize && sets.size() < 20);
  EXPECT_LT(column.FontSize(), normalSize);
  EXPECT_TRUE(column.GetText().starts_with("1247")) << column.GetText();
}

TEST_F(VariantBoardTest, CombinationsOfBothRunsHaveTheSameFontSizeAndDisappearInAPause) {
  // The window is bound before the level is opened, so that the new view can react to its pause.
  // KakuroBoardTest opens a level in its constructor, which would be too early, so this test uses
  // the base fixture.
  _screen.services.Services().BindExisting<IGameWindow>(_screen.gameWindow);
  _screen.Open(CreateSampleKakuro());
  auto& view = *_screen.view->node().GetInChildren<KakuroCombinationsView>();
  const auto texts = view.node().GetAllInChildren<engine::Text>();
  const float normalSize = texts[0]->FontSize();
  view.SetCombinations(
      "12", "1289   1379   1469   1478   1568   2369   2378   2459   2468   2567   3458   3467   123");
  EXPECT_LT(texts[0]->FontSize(), normalSize);
  EXPECT_EQ(texts[0]->FontSize(), texts[1]->FontSize());
  _screen.gameWindow.OnPause.Invoke(true);
  EXPECT_EQ(view.node().Get<engine::OpacityGroup>()->Alpha(), 0);
}

// --- greater/less

class MoreLessBoardTest : public VariantBoardTest {
 protected:
  const std::vector<MoreLessBoardView::CellSigns>& Signs() {
    return static_cast<MoreLessBoardView&>(*_screen.view).Signs();
  }
  enum Side { Right, Below };
  const MoreLessSign& SignNextTo(int cell, Side side) {
    const auto& [right, below] = Signs()[static_cast<std::size_t>(cell)];
    return side == Right ? *right : *below;
  }
  // Opens a level with these signs next to its first cells. Each cell has four characters. Only the last two
  // are used: the signs to its right and below it.
  void OpenWithSigns(const std::string& signsOfFirstCells) {
    LevelConfig level = CreateSampleLevel(GameMode::MoreLess);
    // Overwrites the signs from the first cell on and keeps the rest of the sample. The characters
    // of cell n start at 4 * n, so a text of three characters changes the sign to the right of
    // cell 0 but not the one below it.
    level.SignsInfo.replace(0, signsOfFirstCells.size(), signsOfFirstCells);
    _screen.Open(level);
  }
  // Opens a level with signs between all cells, and selects a mistake in it.
  void OpenAndSelectMistake() {
    OpenWithSigns(std::string(4 * 81, '>'));
    // The digit is correct at (3, 0). SelectedCell lies in the same box, so the digit is a mistake
    // there, and (7, 2) holds a wrong copy outside its row, column and box.
    const int correctDigit = SolvedDigit(3, 0);
    for (const auto& [x, y] : {CellPosition{7, 2}, {3, 0}, SelectedCell})
      _screen.SetDigit(x, y, correctDigit);
    _screen.Tap(SelectedCell.x, SelectedCell.y);
  }
  // Describes how the signs in the first four rows are highlighted, like Highlights() does for the cells.
  std::string HighlightsOfSigns(Side side) {
    std::string grid = "\n";
    for (int cell = 0; cell < 4 * 9; ++cell) {
      // The value of Modifier() is the index into this text, so the characters must stay in the
      // order of the enumerators: 0 gives '.', 1 gives 'X'.
      grid += ".X+=!"[static_cast<int>(SignNextTo(cell, side).Modifier())];
      if (cell % 9 == 8) grid += '\n';
    }
    return grid;
  }
  // Returns true if a part of a sign is visible next to `start`, which is in pixels.
  bool HasSign(const engine::Bitmap& screenshot, base::Vec2 start, base::Vec2 direction) {
    const float cellSize = _screen.PixelsOf(1, 0).x - _screen.PixelsOf(0, 0).x;
    const Rgb signColour = ToRgb(Colours().Board.MoreLessColors.SignColor);
    for (float distance = 0; distance < 0.15f * cellSize; ++distance)
      if (ColourAt(screenshot, start + direction * distance) == signColour) return true;
    return false;
  }

  static constexpr CellPosition SelectedCell{4, 1};
};

TEST_F(MoreLessBoardTest, CellsHaveSignsOnlyToTheirRightAndBelow) {
  const std::string unused = "<<", otherCharacters = "=x";
  OpenWithSigns(unused + ">>" + unused + "<<" + unused + otherCharacters);
  int signCount = 0;
  for (const auto& [right, below] : Signs()) signCount += (right ? 1 : 0) + (below ? 1 : 0);
  EXPECT_EQ(signCount, 2 + 2);
}

TEST_F(MoreLessBoardTest, GreaterThanSignsPointRightOrDownAndLessThanSignsLeftOrUp) {
  const auto signsOfCell = [](char right, char below) { return std::string{' ', ' ', right, below}; };
  OpenWithSigns(signsOfCell('>', '>') + signsOfCell('<', '<'));
  const engine::Bitmap screenshot = _engine.GetRenderer().ReadScreen().value();
  const float cellSize = _screen.PixelsOf(1, 0).x - _screen.PixelsOf(0, 0).x;
  const base::Vec2 left{-1, 0}, right{1, 0}, up{0, 1}, down{0, -1};
  struct Case {
    int cell;
    base::Vec2 sideOfCell;
    base::Vec2 tip;  // the direction in which the sign points
  };
  for (const auto& [cell, sideOfCell, tip] :
       {Case{0, right, right}, Case{0, down, down}, Case{1, right, left}, Case{1, down, up}}) {
    // The middle of a sign lies half a cell from the middle of its cell. From there, a walk
    // towards the tip meets the strokes, while a walk the other way leaves through the open end.
    const base::Vec2 middleOfSign = _screen.PixelsOf(cell, 0) + sideOfCell * (0.5f * cellSize);
    EXPECT_TRUE(HasSign(screenshot, middleOfSign, tip)) << "cell " << cell;
    EXPECT_FALSE(HasSign(screenshot, middleOfSign, -tip)) << "cell " << cell;
  }
}

TEST_F(MoreLessBoardTest, PauseHidesTheSigns) {
  const std::string unused = "  ";
  OpenWithSigns(unused + "<");
  const engine::Node& sign = SignNextTo(0, Right).node();
  ASSERT_TRUE(sign.IsActive());
  _screen.board->Pause();
  EXPECT_FALSE(sign.IsActive());
}

TEST_F(MoreLessBoardTest, SignsNextToADarkCellOfAHintHaveADiscBehindThem) {
  OpenWithSigns(std::string(4 * 81, '>'));
  const auto hasDisc = [this](int cell) {
    return SignNextTo(cell, Right).node().FindDeep("disc")->IsActive();
  };
  Cells().HighlightCell({4, 0}, {HgType::Back, Colours().Hint.Target});
  Cells().HighlightCell({7, 0}, {HgType::Back, Colours().Hint.Alternative});
  // The sign looked up for a cell is the one on its right, so signs 3 and 4 are on the two sides
  // of the dark cell 4. Sign 2 doesn't touch that cell, and sign 7 is next to a cell in the colour
  // Alternative, which gets no disc.
  EXPECT_TRUE(hasDisc(3) && hasDisc(4));
  EXPECT_FALSE(hasDisc(2) || hasDisc(7));
  Cells().SelectCurrentCell();
  EXPECT_FALSE(hasDisc(3) || hasDisc(4));
}

TEST_F(MoreLessBoardTest, SignsAreHighlightedWithTheCellsNextToThem) {
  OpenAndSelectMistake();
  const char* const key =
      "X: selected, +: same row, column or box, =: correct copy of the digit, !: wrong copy";
  EXPECT_EQ(TopRows(Highlights(), 4), "\n...=++...\n++++X++++\n...+++.!.\n....+....\n") << key;
  // A cell in the selected row highlights the sign on its right, a cell in the selected column the
  // one below it, and a cell in the box both. The selected cell and the copies also colour the
  // signs before them: (4, 1) gives an X to its own right sign and to that of (3, 1). Where cells
  // compete for a sign, the selection or a copy beats '+'.
  EXPECT_EQ(HighlightsOfSigns(Right), "\n..==++...\n+++XX++++\n...+++!!.\n.........\n") << key;
  EXPECT_EQ(HighlightsOfSigns(Below), "\n...=X+...\n...+X+.!.\n...+++.!.\n....+....\n") << key;
}

TEST_F(MoreLessBoardTest, SignsOfTheSelectedCellHaveItsColour) {
  OpenAndSelectMistake();
  _screen.themes.SetTheme(ui::ThemeState::Black);
  const MoreLessSign& sign = SignNextTo(SelectedCell.x + 9 * SelectedCell.y, Right);
  EXPECT_EQ(sign.node().GetInChildren<engine::Line>()->GetColour(), Colours().Board.CellsColors.Selected);
}

// --- even/odd

class EvenOddBoardTest : public VariantBoardTest {
 protected:
  EvenOddBoardTest() { _screen.Open(CreateSampleLevel(GameMode::EvenOdd)); }
};

TEST_F(EvenOddBoardTest, OnlyEvenCellsHaveAMark) {
  EXPECT_FALSE(Part(0, 0, "mark").IsActive());
  EXPECT_TRUE(Part(1, 0, "mark").IsActive());
  EXPECT_TRUE(Part(1, 0, "notes").Get<EvenOddEditsView>()->IsEven());
}

TEST_F(EvenOddBoardTest, RepeatedDigitInAnEvenCellColoursOnlyItsMark) {
  for (const int column : {1, 5}) _screen.SetDigit(column, 0, 2);
  _screen.Tap(5, 0);
  EXPECT_EQ(TopRows(Highlights(), 2), "\n+!+++X+++\n.....+...\n")
      << "X: the selected 2, +: its row and column, !: the repeated 2";
  for (const auto theme : {ui::ThemeState::White, ui::ThemeState::Black}) {
    _screen.themes.SetTheme(theme);
    const auto& board = Colours().Board;
    // On an even cell the mark shows the conflict, and the background keeps the colour of an equal
    // digit. The odd cell in the next test has no visible mark, so its background shows the
    // conflict.
    EXPECT_EQ(ColourOfPart(1, 0, "background"), board.CellsColors.NumberSelected);
    EXPECT_EQ(ColourOfPart(1, 0, "mark"), board.EvenCellsMarkColors.Error);
    EXPECT_EQ(ColourOfPart(3, 0, "mark"), board.EvenCellsMarkColors.NearSelected);
    EXPECT_EQ(ColourOfPart(0, 1, "mark"), board.EvenCellsMarkColors.Default);
  }
}

TEST_F(EvenOddBoardTest, RepeatedDigitInAnOddCellColoursItsBackground) {
  for (const int column : {0, 2}) _screen.SetDigit(column, 0, 1);
  _screen.Tap(2, 0);
  EXPECT_EQ(ColourOfPart(0, 0, "background"), Colours().Board.CellsColors.Error);
}

TEST_F(EvenOddBoardTest, MarkIsTransparentWhileACellIsExplained) {
  Cells().HighlightCell({1, 0}, {HgType::Back, Colours().Hint.Target});
  // The hint colours the background of the cell, which an opaque mark would cover.
  EXPECT_LT(ColourOfPart(1, 0, "mark").a, 0.2f);
}

// --- the magnified cell

// While the player writes notes on a giant board, a magnified copy of the selected cell shows them.
class MagnifiedCellTest : public VariantBoardTest {
 protected:
  MagnifiedCellTest() {
    _screen.Open(CreateGiantLevel());
    _screen.SetNotesMode(true);
  }
  engine::Node& MagnifiedCell() { return *_screen.view->node().FindDeep("card"); }
  std::string VisibleText() {
    std::string allTexts;
    // Two conditions are needed, because a text can be on an active node and still be invisible.
    // The texts are joined in the order in which the nodes are found.
    for (const auto* text : MagnifiedCell().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      if (text->IsVisible()) allTexts += text->GetText();
    return allTexts;
  }
};

TEST_F(VariantBoardTest, ClassicBoardHasNoMagnifiedCell) {
  _screen.Open(CreateSampleLevel(GameMode::Classic));
  EXPECT_FALSE(_screen.view->node().GetInChildren<ZoomedCellController>());
}

TEST_F(MagnifiedCellTest, ShowsTheNotesOfTheSelectedCell) {
  _screen.Tap(3, 12);
  _screen.SetNotes({3, 12}, NoteBits(1, 10, 16));
  EXPECT_EQ(VisibleText(), "1AG");
  const auto positionOfNote = [&](const std::string& note) {
    return MagnifiedCell().FindDeep("Edit" + note)->Position();
  };
  EXPECT_EQ(positionOfNote("1"), -positionOfNote("G")) << "they must be in opposite corners";
  const base::Vec2 distance = MagnifiedCell().WorldPosition() - _screen.CellAt(3, 12).node().WorldPosition();
  EXPECT_LT(distance.Length(), 1e-4f);
  _screen.themes.SetTheme(ui::ThemeState::Black);
  EXPECT_EQ(MagnifiedCell().Find("ground")->Get<engine::Image>()->GetColour(),
            Colours().Board.CellsColors.Selected);
}

TEST_F(MagnifiedCellTest, StaysWithinTheBoard) {
  constexpr std::size_t LowerLeft = 0, UpperRight = 2;
  struct Case {
    CellPosition cell;
    std::size_t corner;
  };
  for (const auto& [cell, corner] : {Case{{0, 15}, LowerLeft}, Case{{15, 0}, UpperRight}}) {
    _screen.Tap(cell.x, cell.y);
    // Rows count downwards, so (0, 15) is the lower left cell and (15, 0) the upper right one. A
    // card centred on them would stick out of the board, so its corner has to meet the corner of
    // the cell.
    const base::Vec2 cornerOfCell = _screen.CellAt(cell.x, cell.y).node().WorldCorners()[corner];
    EXPECT_LT((MagnifiedCell().WorldCorners()[corner] - cornerOfCell).Length(), 0.01f);
  }
}

TEST_F(MagnifiedCellTest, IsHiddenWhileTheBoardIsMagnified) {
  _screen.Tap(15, 0);
  // The larger zoom comes first, so the card must also appear again when the zoom falls. The limit
  // lies above 1.7 and is at most 1.75.
  for (const float zoom : {1.75f, 1.7f}) {
    _screen.window.ZoomablePan()->SetZoom(zoom);
    EXPECT_EQ(MagnifiedCell().IsActive(), zoom < 1.75f);
  }
}

TEST_F(MagnifiedCellTest, CanShowADigitUntilTheLevelIsClosed) {
  _screen.SetDigit(15, 0, 16);
  _screen.view->ShowZoom({15, 0});
  EXPECT_EQ(VisibleText(), "G");
  _screen.board->UnInitialize();
  EXPECT_FALSE(MagnifiedCell().IsActive());
}

// --- scenario tests

const std::vector<std::string> NoFeatures;

TEST(VariantScenario, LevelsOfAllVariantsCanBeWon) {
  for (const std::string level : {"jigsaw easy", "kakuro easy", "greater_less easy", "even_odd easy",
                                  "classic fast", "classic giant"}) {
    SCOPED_TRACE(level);
    test::Scenario scenario;
    scenario.Start({.options = "--start " + level, .features = NoFeatures});
    scenario.WaitForScreen("st_game");
    scenario.Wait(1);
    scenario.SaveScreenshot(level);
    scenario.Win();
    EXPECT_EQ(scenario.Screen(), "st_win");
  }
}

TEST(VariantScenario, OnlyClassicLevelsCanBeContinuedAfterTheGameWasKilled) {
  const std::pair<std::string, bool> levels[] = {{"classic giant 1", true}, {"jigsaw easy 1", false}};
  for (const auto& [level, canBeContinued] : levels) {
    test::Scenario scenario;
    scenario.Start({.features = NoFeatures});
    scenario.Do("start " + level);
    scenario.Wait(4);
    scenario.Tap("cell_0_1");
    scenario.Tap("digit_8");
    scenario.KillAndStart();
    ASSERT_EQ(scenario.Sees("Continue"), canBeContinued);
    // The jigsaw level ends here, since there is no button to tap. The giant level goes on to show
    // that the entered digit was saved although the level was not left before the game was killed.
    if (!canBeContinued) continue;
    scenario.Tap("Continue", 2);
    EXPECT_EQ(scenario.Read("cell_0_1/digit"), "8");
  }
}

}  // namespace
}  // namespace game::tests
