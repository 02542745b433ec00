#include <set>

#include "engine/content/assets.h"
#include "engine/draw/camera.h"
#include "tests/game/screen/board_test.h"

namespace game::tests {
namespace {

using testing::ElementsAre;

class BoardViewTest : public BoardTest {
 protected:
  using BoardTest::BoardTest;

  CellPosition Selected() { return _stage.Model().Data().SelectedCellPosition; }
  engine::Input& Fingers() { return _engine.GetInput(); }
  void Slide(int finger, base::Vec2 pixels) {
    Fingers().Move(finger, pixels);
    RunFrames(1);
  }
  void ExpectSharpLines(std::initializer_list<float> sizes);
  // Returns all colours that are visible between the first and the last cell.
  std::set<Rgb> ColoursOfTheBoard() {
    const engine::Bitmap picture = _engine.GetRenderer().ReadScreen().value();
    const base::Vec2 from = _stage.PixelsOf(0, Cells().Width() - 1);
    const base::Vec2 to = _stage.PixelsOf(Cells().Width() - 1, 0);
    std::set<Rgb> colours;
    for (float y = from.y; y <= to.y; ++y)
      for (float x = from.x; x <= to.x; ++x) colours.insert(ColourAt(picture, {x, y}));
    return colours;
  }
};

struct TabletBoardViewTest : BoardViewTest {
  TabletBoardViewTest() : BoardViewTest(engine::DeviceProfile::Tablet()) {}
};

// --- touches

TEST_F(BoardViewTest, SelectsOnThePressAndWhereTheFingerSlides) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  _stage.Press(4, 4);
  EXPECT_EQ(Selected(), (CellPosition{4, 4}));
  Slide(0, _stage.PixelsOf(5, 4));
  EXPECT_EQ(Selected(), (CellPosition{5, 4}));
  Slide(0, {2, 2});
  _stage.Release();
  EXPECT_EQ(Selected(), (CellPosition{5, 4}));

  _stage.board->MockPauseState(true);
  _stage.Tap(1, 1);
  EXPECT_EQ(Selected(), (CellPosition{5, 4}));
}

TEST_F(BoardViewTest, APalmWritesNothing) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  std::vector<CellPosition> tapped;
  const auto taps = Cells().CellClick.Subscribe([&](CellPosition at) { tapped.push_back(at); });
  _stage.Press(4, 4, 2);
  _stage.Press(7, 7, 3);
  EXPECT_EQ(tapped.size(), 2) << "a second thumb selects";
  _stage.Release(2);
  _stage.Release(3);

  _stage.view->SetNumberFirstInputNumber(3);
  _stage.Model().Data().EditEnabled = true;  // notes are written into each cell that the finger touches
  tapped.clear();
  _stage.Press(4, 4, 2);
  _stage.Press(7, 7, 3);
  Slide(3, _stage.PixelsOf(7, 5));
  _stage.Release(2);
  Slide(3, _stage.PixelsOf(7, 7));
  _stage.Press(5, 4, 2);
  EXPECT_THAT(tapped, ElementsAre(CellPosition{4, 4}, CellPosition{5, 4})) << "the palm stays";
}

TEST_F(BoardViewTest, AFingerThatRestsLeavesTheBoardToTheNextOne) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  std::vector<CellPosition> tapped;
  const auto taps = Cells().CellClick.Subscribe([&](CellPosition at) { tapped.push_back(at); });
  _stage.view->SetNumberFirstInputNumber(3);
  _stage.Press(1, 1, 2);
  for (const int y : {4, 5}) {
    RunFrames(30);
    _stage.Press(4, y, 3);
    Slide(2, _stage.PixelsOf(1, y));
    _stage.Release(3);
  }
  EXPECT_THAT(tapped, ElementsAre(CellPosition{1, 1}, CellPosition{4, 4}, CellPosition{4, 5}));
}

// Near the edge of a cell, a finger easily slides into the next one. A digit must only be written into the
// first cell, even if the tap itself has chosen the digit, as in fast mode.
TEST_F(BoardViewTest, OneTouchWritesAChosenDigitOnceButNotesWhereverItSlides) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  std::vector<CellPosition> tapped;
  const auto taps = Cells().CellClick.Subscribe([&](CellPosition at) { tapped.push_back(at); });
  _stage.view->SetNumberFirstInputNumber(3);
  for (const bool areNotesOn : {false, true}) {
    _stage.Model().Data().EditEnabled = areNotesOn;
    tapped.clear();
    _stage.Press(4, 4);
    Slide(0, _stage.PixelsOf(5, 4));
    _stage.Release();
    _stage.Tap(6, 4);
    EXPECT_EQ(tapped.size(), areNotesOn ? 3 : 2);
  }

  _stage.SetDigit(5, 4, 8);
  tapped.clear();
  _stage.Press(4, 4);
  for (const int x : {5, 6}) Slide(0, _stage.PixelsOf(x, 4));
  _stage.Release();
  EXPECT_THAT(tapped, ElementsAre(CellPosition{4, 4}, CellPosition{6, 4})) << "notes pass over digits";

  const auto choice =
      Cells().CellClick.Subscribe([&](CellPosition) { _stage.view->SetNumberFirstInputNumber(8); });
  for (const bool areNotesOn : {false, true}) {
    _stage.Model().Data().EditEnabled = areNotesOn;
    _stage.view->SetNumberFirstInputNumber({});
    tapped.clear();
    _stage.Press(5, 4);
    Slide(0, _stage.PixelsOf(6, 4));
    _stage.Release();
    EXPECT_EQ(tapped.size(), 1);
  }
}

TEST_F(BoardViewTest, ASmallCellIsSelectedByAStillTap) {
  _stage.Open(CreateGiantLevel());
  const base::Vec2 cell = _stage.PixelsOf(1, 0) - _stage.PixelsOf(0, 0);
  const CellPosition none = Selected();
  _stage.Press(5, 5);
  EXPECT_EQ(Selected(), none);
  Slide(0, _stage.PixelsOf(5, 5) + cell * 0.4f);
  _stage.Release();
  EXPECT_EQ(Selected(), (CellPosition{5, 5}));

  _stage.Press(7, 7);
  Slide(0, _stage.PixelsOf(8, 7));
  _stage.Release();
  EXPECT_EQ(Selected(), (CellPosition{5, 5})) << "lifted over another cell";

  _stage.Press(7, 7, 0);
  _stage.Press(9, 9, 1);
  _stage.Release(0);
  EXPECT_EQ(Selected(), (CellPosition{5, 5})) << "another finger is down";
  _stage.Release(1);
  EXPECT_EQ(Selected(), (CellPosition{9, 9}));

  Fingers().Press(1, {2, 2});
  _stage.Tap(3, 3);
  EXPECT_EQ(Selected(), (CellPosition{3, 3})) << "the other finger is beside the board";
  _stage.Release(1);
  _stage.Tap(9, 9);

  _stage.Press(7, 7);
  _stage.window.Listener().node().SetActive(false);
  _stage.Release();
  _stage.window.Listener().node().SetActive(true);
  EXPECT_EQ(Selected(), (CellPosition{9, 9})) << "the press ended without a place";
  _stage.Tap(7, 7);
  EXPECT_EQ(Selected(), (CellPosition{7, 7}));
}

TEST_F(TabletBoardViewTest, NothingIsSmallOnATablet) {
  _stage.Open(CreateGiantLevel());
  _stage.Press(7, 7);
  EXPECT_EQ(Selected(), (CellPosition{7, 7}));
  EXPECT_FALSE(_stage.window.ZoomablePan()->IsEnabled());
}

TEST_F(BoardViewTest, HearsTheNextTouchAfterTheLayoutChangedDuringAPress) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  engine::Node& area = _stage.window.Listener().node();
  auto& other = area.AddChild("other").Add<InteractionProviderListener>();
  std::string heard;
  const auto ofProvider =
      _stage.window.provider.PointerUp.Subscribe([&](const engine::Pointer*) { heard += "board "; });
  const auto ofListener = _stage.window.Listener().PointerUp.Subscribe(
      [&](const engine::Pointer* finger) { heard += finger ? "up " : "end "; });
  _stage.Press(4, 4);
  _stage.window.provider.SetListener(other);
  EXPECT_EQ(heard, "end ");
  _stage.Release();
  _stage.window.provider.SetListener(_stage.window.Listener());
  _stage.Tap(2, 2);
  EXPECT_EQ(Selected(), (CellPosition{2, 2}));
}

// --- size

TEST_F(BoardViewTest, FillsTheSmallerSideOfItsArea) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  for (const base::Vec2 size : {base::Vec2{300, 200}, {180, 310}}) {
    _stage.window.plate->SetSize(size + base::Vec2{10, 10});
    _stage.window.plate->SetPosition({20, 100});
    _stage.board->RefreshBoardSize();
    const base::Rect area = _stage.window.GameArea().LocalRect();
    const base::Rect first = _stage.At(0, 8).node().BoundsIn(_stage.window.GameArea());
    const base::Rect last = _stage.At(8, 0).node().BoundsIn(_stage.window.GameArea());
    // Each side has one unit for the outer half of the frame.
    const float side = std::min(size.x, size.y) - 2;
    EXPECT_NEAR(last.x + last.width - first.x, side, 0.01f);
    EXPECT_NEAR((last.x + last.width + first.x) / 2, area.Center().x, 0.01f);
    EXPECT_NEAR((last.y + last.height + first.y) / 2, area.Center().y, 0.01f);
  }
}

// Checks the pixels along the middle of an empty row and an empty column. They must have exactly the colours
// of the background and the lines, and all lines of the same kind must have the same width.
void BoardViewTest::ExpectSharpLines(std::initializer_list<float> sizes) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  Cells().ClearSelection(true, CellModifier::None);
  const auto& colours = _stage.themes.CurrentThemePalette().Board.CellsColors;
  _stage.window.plate->SetSize({0, 0});  // its size before the first layout
  _stage.board->RefreshBoardSize();
  for (const float size : sizes) {
    _stage.window.plate->SetSize({size, size});
    _stage.board->RefreshBoardSize();
    RunFrames(1);
    const engine::Bitmap picture = _engine.GetRenderer().ReadScreen().value();
    const base::Vec2 start = _stage.PixelsOf(0, 4);
    const base::Vec2 across = _stage.PixelsOf(8, 4) - start;
    for (const base::Vec2 way : {base::Vec2{1, 0}, {0, 1}}) {
      const base::Vec2 from = way.x > 0 ? start : _stage.PixelsOf(4, 8);
      std::map<Rgb, std::multiset<int>> widths;
      std::optional<Rgb> last;
      int run = 0;
      for (float i = 0; i <= across.x; ++i, ++run) {
        const Rgb colour = ColourAt(picture, from + way * i);
        if (colour == last) continue;
        if (last) widths[*last].insert(run);
        last = colour;
        run = 0;
      }
      ASSERT_EQ(widths.size(), 3u) << size;
      const std::multiset<int>& thin = widths[ToRgb(colours.Lines)];
      const std::multiset<int>& bold = widths[ToRgb(colours.Border)];
      EXPECT_EQ(thin.size(), 6u);
      EXPECT_EQ(bold.size(), 2u);
      EXPECT_EQ(*thin.begin(), *thin.rbegin());
      EXPECT_EQ(*bold.begin(), *bold.rbegin());
      EXPECT_GT(*bold.begin(), *thin.begin());
    }
  }
}

TEST_F(BoardViewTest, LinesAreSharpAtEverySize) {
  ExpectSharpLines({367.0f, 340.3f, 287.7f, 224.1f});
}

TEST_F(TabletBoardViewTest, LinesAreSharpAtEverySize) {
  ExpectSharpLines({668.0f, 676.4f, 393.6f});
}

TEST_F(BoardViewTest, FingersMagnifyABoardOfSmallCells) {
  _stage.Open(CreateGiantLevel());
  const float before = _stage.PixelsOf(1, 0).x - _stage.PixelsOf(0, 0).x;
  const base::Vec2 middle = (_stage.PixelsOf(7, 7) + _stage.PixelsOf(8, 8)) / 2;
  Fingers().Press(0, middle - base::Vec2{50, 0});
  Fingers().Press(1, middle + base::Vec2{50, 0});
  RunFrames(2);
  Slide(0, middle - base::Vec2{100, 0});
  Slide(1, middle + base::Vec2{100, 0});
  RunFrames(1);
  EXPECT_NEAR(_stage.PixelsOf(1, 0).x - _stage.PixelsOf(0, 0).x, 2 * before, 1);
  _stage.Release(0);
  _stage.Release(1);

  // The magnified board follows the finger, which therefore stays over the same cell. The cell is only
  // selected if the finger didn't move far.
  for (const float inches : {0.5f, 0.3f}) {
    const base::Vec2 start = _stage.PixelsOf(6, 6);
    _stage.Press(6, 6);
    for (int step = 1; step <= 20; ++step)
      Slide(0, start + base::Vec2{inches * _engine.GetDevice().Density() * static_cast<float>(step) / 20, 0});
    ASSERT_EQ(Cells().GetCellOrDefault(engine::ScreenToWorld(_engine, Fingers().Pointers()[0]->position)),
              &_stage.At(6, 6));
    _stage.Release();
    EXPECT_EQ(Selected() == (CellPosition{6, 6}), inches < 0.4f);
  }

  // The next level starts with the whole board in view.
  _stage.board->Initialize(CreateGiantLevel(), nullptr);
  EXPECT_NEAR(_stage.PixelsOf(1, 0).x - _stage.PixelsOf(0, 0).x, before, 0.1f);
}

// --- appearance

TEST_F(BoardViewTest, APauseLeavesNothingButPaperAndLines) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    _stage.themes.SetTheme(mode == GameMode::Killer ? ui::ThemeState::Color : ui::ThemeState::White);
    _stage.Open(CreateSampleLevel(mode, {0, 20, 40, 60}));
    _stage.Model().Edits().SetEditsBits({1, 0}, 0x3FE);
    _stage.SetDigit(8, 8, 1);
    _stage.Tap(8, 8);
    const std::string highlights = Highlights();
    RunFrames(60);
    const auto before = ColoursOfTheBoard();

    _stage.board->Pause();
    // Changing this setting redraws all digits that the player has entered.
    _stage.settings.SetValue(SettingsItemType::AutoCheckMistakes, false);
    _stage.SetDigit(7, 7, 1);
    _stage.Tap(3, 3);
    RunFrames(1);
    const auto& colours = _stage.themes.CurrentThemePalette().Board.CellsColors;
    EXPECT_EQ(ColoursOfTheBoard(),
              (std::set{ToRgb(colours.Default), ToRgb(colours.Lines), ToRgb(colours.Border)}));

    _stage.Model().Cells().ClearCell(CellPosition{7, 7});
    _stage.settings.SetValue(SettingsItemType::AutoCheckMistakes, true);
    _stage.board->Resume();
    RunFrames(1);
    EXPECT_EQ(Highlights(), highlights);
    EXPECT_EQ(ColoursOfTheBoard(), before);
  }
}

TEST_F(BoardViewTest, DigitsFollowThemeStyleAndMistakes) {
  _stage.Open(CreateSampleLevel(GameMode::Classic, {0}));
  _stage.SetDigit(1, 0, 9);
  const auto digit = [&](int x) { return _stage.At(x, 0).node().Find("digit")->Get<engine::Text>(); };
  const auto& white = _stage.themes.CurrentThemePalette().Board.NumberColors;
  EXPECT_EQ(digit(0)->GetColour(), white.Const);
  EXPECT_EQ(digit(1)->GetColour(), white.Error);
  _stage.settings.SetValue(SettingsItemType::AutoCheckMistakes, false);
  EXPECT_EQ(digit(1)->GetColour(), white.Ok);
  _stage.themes.SetTheme(ui::ThemeState::Black);
  EXPECT_EQ(digit(1)->GetColour(), _stage.themes.CurrentThemePalette().Board.NumberColors.Ok);

  const float usual = digit(0)->FontSize();
  _stage.themes.StyleChanged.Invoke(2);
  EXPECT_FLOAT_EQ(digit(1)->FontSize(), 8.15f);
  _stage.themes.StyleChanged.Invoke(0);
  EXPECT_EQ(digit(1)->FontSize(), usual);
  _stage.Open(CreateSampleLevel(GameMode::Killer));
  const float ofKiller = digit(0)->FontSize();
  _stage.themes.StyleChanged.Invoke(2);
  EXPECT_EQ(digit(0)->FontSize(), ofKiller);
}

TEST_F(BoardViewTest, ADigitOfAHintPopsUntilTheWholeBoardLightsUp) {
  _stage.Open(CreateSampleLevel(GameMode::Classic));
  const engine::Node& digit = *_stage.At(3, 3).node().Find("digit");
  for (const bool isCutShort : {false, true}) {
    _stage.Model().Cells().SetCell(CellPosition{3, 3}, 5, PlacedBy::Hint);
    EXPECT_LT(digit.Scale().x, 0.5f);
    RunFrames(isCutShort ? 2 : 40);
    if (isCutShort) _stage.board->AnimateFullBoard({0, 0});
    EXPECT_EQ(digit.Scale().x, 1);
  }
}

TEST_F(BoardViewTest, FadesAndComesBack) {
  _stage.Open(CreateSampleLevel(GameMode::Classic, {0}));
  const auto before = ColoursOfTheBoard();
  _stage.board->AnimateBoardAlpha(0, 0, 0.2f);
  RunFrames(20);
  const auto& colours = _stage.themes.CurrentThemePalette().Board.CellsColors;
  EXPECT_EQ(ColoursOfTheBoard(), (std::set{ToRgb(colours.Default), ToRgb(colours.Lines)}));
  _stage.board->AnimateBoardAlpha(1, 1, 0.2f);
  RunFrames(20);
  EXPECT_EQ(ColoursOfTheBoard(), before);
}

TEST_F(BoardViewTest, TheGroundFollowsTheTheme) {
  const engine::Node& camera = engine::CreateLayoutFromText(
      _engine, "<node><Camera/><ThemedCamera key='popup_background'/></node>", "camera", &_root);
  const auto colour = [&] { return camera.Get<engine::Camera>()->Background(); };
  for (const auto theme : {ui::ThemeState::White, ui::ThemeState::Black}) {
    _stage.themes.SetTheme(theme);
    EXPECT_EQ(colour(), _stage.modules.GetColor("popup_background"));
  }
}

// --- autocomplete

class AutocompleteTest : public BoardViewTest {
 protected:
  AutocompleteTest() {
    _stage.Open(CreateSampleLevel(GameMode::Classic));
    SolveExcept(_stage.Model(), {6, 7, 8, 80});
    FlashTimes();
    sequence.Add({6, 0}, AutocompleteType::Row);
    sequence.Add({7, 0}, AutocompleteType::Column);
    sequence.Add({8, 0}, AutocompleteType::Row);
  }
  IAutocompleteView& View() { return *_stage.view->Autocomplete(); }
  std::string Digits() {
    std::string digits;
    for (const auto& item : sequence)
      digits += std::to_string(_stage.Model().Cells().GetCell(item.CellPosition));
    return digits;
  }
  int Raised() {
    int raised = 0;
    for (const auto& item : sequence) {
      const Cell& cell = Cells().CellAt(item.CellPosition);
      const engine::Node* card = cell.node().Find("autocomplete");
      const bool isSeen = card && card->Get<engine::OpacityGroup>()->Alpha() > 0;
      raised += isSeen || cell.node().Find("digit")->Scale().x > 1 ? 1 : 0;
    }
    return raised;
  }

  AutocompleteSequence sequence{3, 3};
};

TEST_F(AutocompleteTest, FillsTheCellsOneAfterAnother) {
  int completed = 0;
  View().PlayAutocompleteAnimation(sequence, [&] { ++completed; });
  std::string seen;
  for (int i = 0; i < 4; ++i, RunFrames(12)) seen += Digits() + ":" + std::to_string(Raised()) + " ";
  EXPECT_EQ(seen, "000:0 700:1 780:2 789:3 ");
  EXPECT_EQ(FlashTimes(), R"(
876543210
.......1.
.......2.
.......3.
.......4.
.......5.
.......6.
.......7.
.......8.
)");
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(Cells().IsCellSelected());
}

TEST_F(AutocompleteTest, EndsWithTheDigitThatWasChosenMeanwhile) {
  View().PlayAutocompleteAnimation(sequence, {});
  _stage.view->SetNumberFirstInputNumber(SolvedDigit(1, 0));
  RunFrames(200);
  EXPECT_EQ(_stage.At(1, 0).Modifier(), CellModifier::SameNumber);
}

TEST_F(AutocompleteTest, StoppedHalfwayEveryAnswerIsThere) {
  View().PlayAutocompleteAnimation(sequence, [] { FAIL(); });
  RunFrames(16);
  View().PauseAutocompleteAnimation(true);
  RunFrames(60);
  EXPECT_EQ(Digits(), "780");
  View().PauseAutocompleteAnimation(false);
  View().ImmediatelyStopAutocompleteAnimation(sequence);
  EXPECT_EQ(Digits(), "789");
  EXPECT_EQ(Raised(), 0);
  RunFrames(200);
  _stage.Tap(0, 0);
  EXPECT_EQ(_stage.At(6, 1).Modifier(), CellModifier::SameNumber) << "digits are compared again";
}

}  // namespace
}  // namespace game::tests
