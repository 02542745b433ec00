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
using Stretch = LineAbstractData;

TEST(Outlines, DrawEachStraightStretchOnce) {
  // Two regions:
  //   A A B
  //   A B B
  EXPECT_THAT(FindOutlines(std::vector<std::vector<int>>{{0, 1, 3}, {2, 4, 5}}, 3),
              UnorderedElementsAre(Stretch{{0, 0}, {3, 0}}, Stretch{{0, 2}, {3, 2}}, Stretch{{0, 0}, {0, 2}},
                                   Stretch{{3, 0}, {3, 2}}, Stretch{{2, 0}, {2, 1}}, Stretch{{1, 1}, {2, 1}},
                                   Stretch{{1, 1}, {1, 2}}));
}

class VariantBoardTest : public BoardTest {
 protected:
  const ui::Palette& Colours() const { return _stage.themes.CurrentThemePalette(); }
  engine::Node& Part(int x, int y, std::string_view name) { return *_stage.At(x, y).node().Find(name); }
  base::Colour ColourOfPart(int x, int y, std::string_view name) {
    return Part(x, y, name).Get<engine::Graphic>()->GetColour();
  }
  // Returns the first `rows` rows of a text from Highlights() or Waves().
  static std::string Top(const std::string& grid, std::size_t rows) { return grid.substr(0, 1 + rows * 10); }
};

// --- jigsaw

// Creates a jigsaw level. Its first two regions are ordinary boxes that have swapped one cell.
LevelConfig MakeJigsaw() {
  LevelConfig config = MakeConfig(GameMode::Jigsaw, {1, 9, 10, 11, 18, 19, 20, 21});
  config.Groups[0] = {0, 1, 9, 10, 11, 18, 19, 20, 21};
  config.Groups[1] = {2, 3, 4, 5, 12, 13, 14, 22, 23};
  return config;
}

TEST_F(VariantBoardTest, ARegionTakesThePlaceOfTheBox) {
  _stage.Open(MakeJigsaw());
  _stage.Tap(0, 0);
  _stage.Set(0, 0, SolvedDigit(3, 2));
  EXPECT_EQ(Top(Highlights(), 4), "\nX++++++++\n+++......\n+++!.....\n+........\n");
  _stage.Set(0, 0, SolvedDigit(0, 0));
  EXPECT_EQ(Top(Waves(), 4), "\n01.......\n123......\n2345.....\n.........\n");
}

TEST_F(VariantBoardTest, JigsawBordersAreKeptByPatternAndIgnoreTheTheme) {
  const auto borders = [&](const LevelConfig& config) {
    _stage.Open(config);
    std::vector<engine::Line*> lines = _stage.view->node().GetAllInChildren<engine::Line>();
    std::erase_if(lines, [](const engine::Line* line) { return line->node().Order() == 0; });
    return lines;
  };
  const std::size_t count = borders(MakeJigsaw()).size();
  LevelConfig boxes = MakeConfig(GameMode::Jigsaw);
  EXPECT_EQ(borders(boxes).size(), count);
  boxes.PatternId = 1;
  const auto lines = borders(boxes);
  ASSERT_EQ(lines.size(), 8u);
  const base::Colour before = lines[0]->GetColour();
  _stage.themes.SetTheme(ui::ThemeState::Black);
  _stage.view->AnimateBoardAlpha(1, 1, 0.1f);
  RunFrames(10);
  EXPECT_EQ(lines[0]->GetColour().ToRgba8(), before.ToRgba8());
}

// --- kakuro

TEST_F(VariantBoardTest, RunsLightUpWithTheirSums) {
  _stage.Open(MakeKakuro());
  const auto sum = [&](int x, int y, const char* name) { return Part(x, y, name).Get<engine::Text>(); };
  EXPECT_EQ(sum(0, 1, "row_sum")->GetText(), "10");
  EXPECT_EQ(sum(1, 0, "column_sum")->GetText(), "11");
  EXPECT_EQ(sum(1, 0, "row_sum")->GetText(), "");
  EXPECT_FALSE(Part(0, 0, "diagonal").Get<engine::Line>()->IsEnabled());
  EXPECT_FLOAT_EQ(sum(1, 1, "digit")->FontSize(), 5.2f);

  for (const CellPosition at : {CellPosition{1, 3}, {3, 4}, {3, 3}}) _stage.Set(at.x, at.y, 4);
  _stage.Tap(3, 3);
  EXPECT_EQ(Highlights(), "\n.....\n.....\n.....\n.=.X+\n...!.\n");
  const auto& board = Colours().Board;
  EXPECT_EQ(ColourOfPart(2, 3, "right"), board.CellsColors.NearSelected);
  EXPECT_EQ(ColourOfPart(2, 3, "row_sum"), board.NumberColors.Const);
  EXPECT_EQ(ColourOfPart(2, 3, "bottom"), board.KakuroColors.DeadPointFill);
  EXPECT_EQ(ColourOfPart(3, 2, "bottom"), board.CellsColors.NearSelected);
  _stage.Tap(1, 1);
  EXPECT_EQ(ColourOfPart(2, 3, "right"), board.KakuroColors.DeadPointFill);

  _stage.board->Pause();
  EXPECT_FALSE(sum(0, 1, "row_sum")->IsVisible());
  EXPECT_EQ(ColourOfPart(0, 1, "right"), board.KakuroColors.DeadPointFill);
}

TEST_F(VariantBoardTest, LightRunsAlongARunAndLeavesCluesDark) {
  _stage.Open(MakeKakuro());
  _stage.Set(1, 2, 3);
  _stage.Set(2, 2, 1);
  EXPECT_EQ(Waves(), "\n.....\n.....\n.10..\n.....\n.....\n");
  _stage.view->AnimateFullBoard({1, 1});
  EXPECT_EQ(Waves(), "\n.....\n.0123\n.11.3\n.2.23\n.333.\n");
}

TEST_F(VariantBoardTest, TellsWhatFitsTheRunsOfTheSelectedCell) {
  _stage.Open(MakeKakuro());
  auto& view = *_stage.view->node().GetInChildren<KakuroCombinationsView>();
  const auto expect = [&](const std::string& row, const std::string& column) {
    const auto texts = view.node().GetAllInChildren<engine::Text>();
    EXPECT_EQ(texts[0]->GetText(), row);
    EXPECT_EQ(texts[1]->GetText(), column);
  };
  _stage.Tap(1, 2);
  expect("13", "1235");
  _stage.Set(1, 2, 2);
  expect("-", "1235");
  const DigitSets manySets(11, {1, 2, 4});
  view.Show({.Row = {{1, 9}, {2, 8}}, .Column = manySets});
  expect("19 28", "1 2 4");
}

TEST_F(VariantBoardTest, BothCombinationsAreAsSmallAsTheLongerOne) {
  _stage.services.Services().BindExisting<IGameWindow>(_stage.gameWindow);
  _stage.Open(MakeKakuro());
  auto& view = *_stage.view->node().GetInChildren<KakuroCombinationsView>();
  const auto texts = view.node().GetAllInChildren<engine::Text>();
  const float usual = texts[0]->FontSize();
  view.SetCombinations("12", "1289 1379 1469 1478 1568 2369 2378 2459");
  EXPECT_LT(texts[0]->FontSize(), usual);
  EXPECT_EQ(texts[0]->FontSize(), texts[1]->FontSize());
  _stage.gameWindow.OnPause.Invoke(true);
  EXPECT_EQ(view.node().Get<engine::OpacityGroup>()->Alpha(), 0);
}

// --- greater/less

TEST_F(VariantBoardTest, SignsPointAtTheSmallerDigit) {
  LevelConfig config = MakeConfig(GameMode::MoreLess);
  config.SignsInfo.replace(0, 12, "<<>><<<<>>=x");
  _stage.Open(config);
  const auto& signs = static_cast<MoreLessBoardView&>(*_stage.view).Signs();
  EXPECT_EQ(std::ranges::count_if(signs, [](const auto& sign) { return sign.Get() != nullptr; }), 4);
  const engine::Bitmap picture = *_engine.GetRenderer().ReadScreen();
  const float cell = _stage.PixelsOf(1, 0).x - _stage.PixelsOf(0, 0).x;
  const Seen ink = AsSeen(Colours().Board.MoreLessColors.SignColor);
  for (const auto& [x, toEdge, point] : {std::tuple{0, base::Vec2{0.5f, 0}, base::Vec2{1, 0}},
                                         {0, {0, -0.5f}, {0, -1}},
                                         {1, {0.5f, 0}, {-1, 0}},
                                         {1, {0, -0.5f}, {0, 1}}}) {
    const auto hasInk = [&](base::Vec2 way) {
      for (float step = 0; step < 0.15f * cell; ++step)
        if (ColourAt(picture, _stage.PixelsOf(x, 0) + toEdge * cell + way * step) == ink) return true;
      return false;
    };
    EXPECT_TRUE(hasInk(point) && !hasInk(-point)) << x << ' ' << toEdge.x;
  }
  _stage.board->Pause();
  EXPECT_FALSE(signs[0]->node().IsActive());
}

TEST_F(VariantBoardTest, StripsAreHighlightedWithTheirCells) {
  LevelConfig config = MakeConfig(GameMode::MoreLess);
  config.SignsInfo.assign(4 * 81, '>');
  _stage.Open(config);
  const auto& signs = static_cast<MoreLessBoardView&>(*_stage.view).Signs();
  // Describes the signs on the right of the cells in the first rows, or those below the cells.
  const auto strips = [&](std::size_t isBelow) {
    std::string grid = "\n";
    for (std::size_t i = 0; i < 36; ++i)
      grid.append(1, ".X+=!"[static_cast<int>(signs[2 * i + isBelow]->Modifier())]).append(i % 9 == 8, '\n');
    return grid;
  };
  for (const CellPosition at : {CellPosition{7, 2}, {3, 0}, {4, 1}})
    _stage.Set(at.x, at.y, SolvedDigit(3, 0));
  _stage.Tap(4, 1);
  EXPECT_EQ(Top(Highlights(), 4), "\n...=++...\n++++X++++\n...+++.!.\n....+....\n")
      << "no duplicate in the box, but every wrong digit";
  EXPECT_EQ(strips(0), "\n..==++...\n+++XX++++\n...+++!!.\n.........\n");
  EXPECT_EQ(strips(1), "\n...=X+...\n...+X+.!.\n...+++.!.\n....+....\n");
  _stage.themes.SetTheme(ui::ThemeState::Black);
  EXPECT_EQ(signs[2 * 13]->node().GetInChildren<engine::Line>()->GetColour(),
            Colours().Board.CellsColors.Selected);
}

// --- even/odd

TEST_F(VariantBoardTest, AnEvenCellInErrorChangesOnlyItsMark) {
  _stage.Open(MakeConfig(GameMode::EvenOdd));
  EXPECT_FALSE(Part(0, 0, "mark").IsActive());
  EXPECT_TRUE(Part(1, 0, "mark").IsActive() && Part(1, 0, "notes").Get<EvenOddEditsView>()->IsEven());
  for (const int x : {1, 5}) _stage.Set(x, 0, 2);
  _stage.Tap(5, 0);
  EXPECT_EQ(Top(Highlights(), 2), "\n+!+++X+++\n.....+...\n");
  for (const auto theme : {ui::ThemeState::White, ui::ThemeState::Black}) {
    _stage.themes.SetTheme(theme);
    const auto& board = Colours().Board;
    EXPECT_EQ(ColourOfPart(1, 0, "background"), board.CellsColors.NumberSelected);
    EXPECT_EQ(ColourOfPart(1, 0, "mark"), board.EvenCellsMarkColors.Error);
    EXPECT_EQ(ColourOfPart(3, 0, "mark"), board.EvenCellsMarkColors.NearSelected);
    EXPECT_EQ(ColourOfPart(0, 1, "mark"), board.EvenCellsMarkColors.Default);
  }
  for (const int x : {0, 2}) _stage.Set(x, 0, 1);
  _stage.Tap(2, 0);
  EXPECT_EQ(ColourOfPart(0, 0, "background"), Colours().Board.CellsColors.Error) << "an odd one";
  Cells().HighlightCell({1, 0}, {HgType::Back, Colours().Hint.Target});
  EXPECT_LT(ColourOfPart(1, 0, "mark").a, 0.2f) << "the colour of an explanation shows through";
}

// --- the magnified cell

TEST_F(VariantBoardTest, AMagnifiedCellShowsNotesInSmallCells) {
  _stage.Open(MakeConfig(GameMode::Classic));
  EXPECT_FALSE(_stage.view->node().GetInChildren<ZoomedCellController>());
  _stage.Open(MakeGiant());
  engine::Node& card = *_stage.view->node().FindDeep("card");
  const auto written = [&] {
    std::string all;
    for (const auto* text : card.GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      if (text->IsVisible()) all += text->GetText();
    return all;
  };
  _stage.Model().Data().EditEnabled = true;
  _stage.Tap(3, 12);
  _stage.Model().Edits().SetEditsBits({3, 12}, 1 << 1 | 1 << 10 | 1 << 16);
  EXPECT_EQ(written(), "1AG");
  EXPECT_EQ(card.FindDeep("Edit1")->Position(), -card.FindDeep("EditG")->Position());
  EXPECT_LT((card.WorldPosition() - _stage.At(3, 12).node().WorldPosition()).Length(), 1e-4f);
  _stage.themes.SetTheme(ui::ThemeState::Black);
  EXPECT_EQ(card.Find("ground")->Get<engine::Image>()->GetColour(), Colours().Board.CellsColors.Selected);

  for (const auto& [x, y, corner] : {std::tuple{0, 15, std::size_t{0}}, {15, 0, 2}}) {
    _stage.Tap(x, y);
    const base::Vec2 apart = card.WorldCorners()[corner] - _stage.At(x, y).node().WorldCorners()[corner];
    EXPECT_LT(apart.Length(), 0.01f) << "it stays over the board";
  }
  for (const float zoom : {1.75f, 1.7f}) {
    _stage.window.ZoomablePan()->SetZoom(zoom);
    EXPECT_EQ(card.IsActive(), zoom < 1.75f);
  }
  _stage.Set(15, 0, 16);
  _stage.view->ShowZoom({15, 0});
  EXPECT_EQ(written(), "G");
  _stage.board->UnInitialize();
  EXPECT_FALSE(card.IsActive());
}

// --- scenario tests

TEST(VariantScenario, EveryBoardIsPlayedToAWin) {
  for (const char* level : {"jigsaw easy", "kakuro easy", "greater_less easy", "even_odd easy",
                            "classic fast", "classic giant"}) {
    SCOPED_TRACE(level);
    test::Scenario scenario;
    scenario.Start({.options = std::string("--start ") + level, .features = std::vector<std::string>{}});
    scenario.WaitForScreen("st_game");
    scenario.Wait(1);
    scenario.SaveScreenshot(level);
    scenario.Win();
    EXPECT_EQ(scenario.Screen(), "st_win");
  }
}

TEST(VariantScenario, OnlyAClassicGameIsContinuedAfterAKill) {
  for (const auto& [level, goesOn] : {std::pair{"classic giant 1", true}, {"jigsaw easy 1", false}}) {
    test::Scenario scenario;
    scenario.Start({.features = std::vector<std::string>{}});
    scenario.Do(std::string("start ") + level);
    scenario.Wait(4);
    scenario.Tap("cell_0_1");
    scenario.Tap("digit_8");
    scenario.KillAndStart();
    ASSERT_EQ(scenario.Sees("Continue"), goesOn);
    if (!goesOn) continue;
    scenario.Tap("Continue", 2);
    EXPECT_EQ(scenario.Read("cell_0_1/digit"), "8");
  }
}

}  // namespace
}  // namespace game::tests
