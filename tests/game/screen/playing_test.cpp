// Tests how the board, the number pad and the bar work together in the game window.
#include <gmock/gmock.h>

#include "engine/input/input.h"
#include "engine/text/text.h"
#include "tests/support/played_level.h"
#include "tools/drive/hand.h"
#include "ui/texts/localization_controller.h"

namespace game {
namespace {

using base::SettingsItemType;

constexpr std::string_view WithFastMode = R"({"groups": {"ab_numfirst_new": "ab_numfirst_new_on"}})";

// Tap() plays a whole touch, while PressWithFinger() leaves the finger down until
// GetInput().Release() gets the same number. That lets a test overlap two touches.
class PlayingTest : public test::PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;

  static std::string DigitButton(int digit) { return "digit_" + std::to_string(digit); }
  // Returns the cells that are empty at the start of the level and whose solution is `digit`.
  static std::vector<int> FindCellsFor(int digit) {
    std::vector<int> cells = FindEmptyCells();
    std::erase_if(cells, [&](int cell) { return CorrectDigit(cell) != digit; });
    return cells;
  }
  // Returns the name of a cell whose digit is given by the puzzle.
  static std::string FindGivenCell(int digit) {
    // A digit that isn't given anywhere makes find() return the end, and the index would then lie
    // past the last cell, so the digit must be among the given ones.
    const std::vector<int>& given = Level().CellsVisibilityData;
    return CellName(static_cast<int>(std::ranges::find(given, digit) - given.begin()));
  }
  void OpenInFastMode() {
    Open("classic hard 1", WithFastMode);
    Tap("fast_mode");
    Wait(1);
    Do("key escape");  // closes the introduction
    Wait(1);
  }
  void LeaveAndContinue() {
    Tap("back");
    Wait(1);
    Tap("Continue");
    Wait(2);
  }
  // Returns the digit or the notes of a cell, without formatting tags.
  std::string ReadCell(int cell) const {
    std::string digits;
    // The flag is raised at '<' and lowered at '>', so numbers inside a formatting tag, such as a
    // font size, don't count as digits.
    bool isInTag = false;
    for (const char character : Read(CellName(cell))) {
      if (character == '<') isInTag = true;
      if (character == '>') isInTag = false;
      if (!isInTag && character >= '1' && character <= '9') digits += character;
    }
    return digits;
  }
  void PressWithFinger(int finger, const std::string& name) {
    _engine.GetInput().Press(finger, drive::Screen(_engine).FindTapPosition(name).pixels);
  }

  using Pixels = std::vector<std::uint8_t>;
  // Copies a square of 100 by 100 pixels around the middle of the cell, which makes 40,000 bytes.
  // Nothing is clamped, so the whole square must lie on the screen.
  Pixels ReadPixelsOfCell(int cell) {
    const engine::Bitmap screen = _engine.GetRenderer().ReadScreen().value();
    const base::Vec2 middle = drive::Screen(_engine).FindTapPosition(CellName(cell)).pixels;
    constexpr int Distance = 50;  // pixels from the middle; almost up to the lines around the cell
    constexpr int BytesPerPixel = 4;
    const int left = static_cast<int>(middle.x) - Distance;
    Pixels pixels;
    for (int y = -Distance; y < Distance; ++y) {
      // Touch positions count y upwards from the bottom, while the rows of the bitmap start at the
      // top. With a height of 1000 and a middle at y = 300, the rows run from 649 to 748.
      const int row = screen.height - 1 - static_cast<int>(middle.y) + y;
      const auto start = screen.rgba.begin() + (row * screen.width + left) * BytesPerPixel;
      pixels.insert(pixels.end(), start, start + 2 * Distance * BytesPerPixel);
    }
    return pixels;
  }
  // Checks that `cells` change in the same frame as the touch, and not again afterwards.
  void ExpectImmediateChange(const std::function<void()>& touch, const std::vector<int>& cells) {
    engine::Renderer& renderer = _engine.GetRenderer();
    const auto readCells = [&] {
      std::vector<Pixels> pixelsOfCells;
      for (const int cell : cells) pixelsOfCells.push_back(ReadPixelsOfCell(cell));
      return pixelsOfCells;
    };
    const std::vector<Pixels> before = readCells();
    const std::uint64_t drawnFrames = renderer.CountDrawnFrames();
    // RunFrames(1) has to draw a real frame here, or the count below would say nothing about the
    // touch.
    renderer.DrawOnlyForScreenshots(false);
    touch();
    RunFrames(1);
    EXPECT_EQ(renderer.CountDrawnFrames(), drawnFrames + 1);
    // A change that is applied one frame late leaves something to draw, and Draw() then returns
    // true.
    EXPECT_FALSE(renderer.Draw()) << "something has changed since the frame was drawn";
    renderer.DrawOnlyForScreenshots(true);
    const std::vector<Pixels> afterTouch = readCells();
    Wait(0.3);
    const std::vector<Pixels> later = readCells();
    for (std::size_t i = 0; i < cells.size(); ++i) {
      EXPECT_TRUE(afterTouch[i] != before[i]) << CellName(cells[i]) << " changed too late";
      EXPECT_TRUE(afterTouch[i] == later[i]) << CellName(cells[i]) << " changed again";
    }
  }
  // Taps a digit button, and checks that `cells` change as soon as the finger is lifted.
  void ExpectImmediateChangeAfterDigit(int digit, const std::vector<int>& cells) {
    // The press and its effect on the button come before the first pixels are read, so the
    // comparison covers the release alone.
    PressWithFinger(drive::Finger, DigitButton(digit));
    Wait(0.1);
    ExpectImmediateChange([&] { _engine.GetInput().Release(drive::Finger); }, cells);
  }
};

TEST_F(PlayingTest, TouchChangesTheBoardInTheSameFrame) {
  StartInMenu();
  for (const std::string level : {"classic hard 1", "killer hard 1"}) {
    SCOPED_TRACE(level);
    Do("start " + level);
    Wait(1);
    const int cell = FindEmptyCells().back();
    const int cellWithNote = FindEmptyCells().end()[-2];
    // A digit removes equal notes from its row, so the last step depends on both cells sharing
    // one. Cells are numbered row by row, nine to a row: cells 77 and 79 are both in row 8.
    ASSERT_EQ(cell / 9, cellWithNote / 9) << "they must be in the same row";
    const int digit = CorrectDigit(cell);

    Tap("notes");
    Tap(CellName(cellWithNote));
    ExpectImmediateChangeAfterDigit(digit, {cellWithNote});
    Tap("notes");
    // A cell is selected by the press itself, unlike a digit, which waits for the release. Both
    // cells change because the selection moves from one to the other.
    ExpectImmediateChange([&] { PressWithFinger(drive::Finger, CellName(cell)); }, {cell, cellWithNote});
    Do("release");
    ExpectImmediateChangeAfterDigit(digit, {cell, cellWithNote});
    EXPECT_EQ(ReadCell(cell), std::to_string(digit));
    EXPECT_EQ(ReadCell(cellWithNote), "") << "the digit must remove the equal note";
  }
}

// The left thumb selects cells, and the right one enters digits. The next cell is touched before the digit
// button is released.
TEST_F(PlayingTest, TwoThumbsCanEnterDigitsQuickly) {
  constexpr int CellThumb = 2, DigitThumb = 3, TouchedCells = 6;
  Open("classic hard 1");
  engine::Input& input = _engine.GetInput();
  const std::vector<int> cells = FindEmptyCells();
  // When the digit button is released in round i, the other thumb is already on cell i, yet the
  // digit belongs to cell i - 1. The first round has no earlier digit, so its release of
  // DigitThumb follows no press. After six rounds the sixth button is still down.
  for (int i = 0; i < TouchedCells; ++i) {
    PressWithFinger(CellThumb, CellName(cells[i]));
    Wait(0.1);
    input.Release(DigitThumb);  // enters the previous digit
    input.Release(CellThumb);
    Wait(0.1);
    PressWithFinger(DigitThumb, DigitButton(CorrectDigit(cells[i])));
    Wait(0.1);
  }
  constexpr int LastCell = TouchedCells - 1, NoDigit = 0;
  for (int i = 0; i < LastCell; ++i) EXPECT_EQ(DigitAt(cells[i]), CorrectDigit(cells[i]));
  EXPECT_EQ(DigitAt(cells[LastCell]), NoDigit) << "its digit button hasn't been released yet";
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, DigitIsEnteredIntoTheSmallCellThatAnotherFingerTouches) {
  constexpr int OtherFinger = 1;
  Open("classic giant 1");
  const int width = Level().Width;
  const int emptyCell = FindEmptyCells().back();
  // The name contains the column and then the row. On a board 16 cells wide, cell 35 is
  // "cell_3_2".
  const std::string cellName =
      "cell_" + std::to_string(emptyCell % width) + "_" + std::to_string(emptyCell / width);
  PressWithFinger(OtherFinger, cellName);
  Wait(0.1);
  Tap(DigitButton(5));
  _engine.GetInput().Release(OtherFinger);
  Wait(0.1);
  EXPECT_EQ(Read(cellName + "/digit"), "5");
}

TEST_F(PlayingTest, RestingFingerDoesNotChooseItsDigit) {
  constexpr int RestingFinger = 1;
  OpenInFastMode();
  const std::vector<int> cells = FindCellsFor(5);
  // The 5 is active before the other finger goes down on 1. The first cell is tapped during that
  // long press and the second after its release, so neither the hold nor the late release may
  // replace the 5.
  Tap(DigitButton(5));
  PressWithFinger(RestingFinger, DigitButton(1));
  Wait(2);
  Tap(CellName(cells[0]));
  _engine.GetInput().Release(RestingFinger);
  Wait(0.1);
  Tap(CellName(cells[1]));
  EXPECT_EQ(DigitAt(cells[0]), 5);
  EXPECT_EQ(DigitAt(cells[1]), 5);
}

TEST_F(PlayingTest, PressedNotesButtonAppliesToTheDigitOfAnotherFinger) {
  constexpr int OtherFinger = 1;
  Open("classic hard 1");
  const int cell = FindEmptyCells()[0];
  Tap(CellName(cell));
  PressWithFinger(OtherFinger, "notes");
  Wait(0.1);
  Tap(DigitButton(5));
  EXPECT_EQ(ReadCell(cell), "5");
  constexpr int NoDigit = 0;
  EXPECT_EQ(DigitAt(cell), NoDigit) << "the 5 must be a note";
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, HeldDigitIsEnteredIntoEachTappedCellUntilItIsDeselected) {
  Open("classic hard 1");
  Get<base::ISettings>().SetValue(SettingsItemType::NumberFirstInput, true);
  const std::vector<int> cells = FindCellsFor(4);
  Do("hold digit_4 0.6");
  Tap(CellName(cells[0]));
  EXPECT_EQ(DigitAt(cells[0]), 4);
  Tap("notes");
  Tap(CellName(cells[1]));
  EXPECT_EQ(ReadCell(cells[1]), "4");

  Tap("digit_7");
  EXPECT_EQ(ReadCell(cells[1]), "4") << "the tap only deselects the held digit";
  // With no held digit, a button applies to the selected cell again. That is still cells[1], and
  // notes mode is still on, so the 9 joins the 4.
  Tap("digit_9");
  EXPECT_EQ(ReadCell(cells[1]), "49");
  Tap(CellName(cells[2]));
  EXPECT_EQ(ReadCell(cells[2]), "") << "no digit is chosen any longer";
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, FastModeEntersTheActiveDigitUntilItIsUsedUp) {
  OpenInFastMode();
  Tap("digit_4");
  // The list is made once, before the first tap, and holds the cells that were empty at the start.
  // After its last cell no 4 is left to enter, which ends the active digit.
  for (const int cell : FindCellsFor(4)) {
    Tap(CellName(cell));
    EXPECT_EQ(DigitAt(cell), 4);
  }
  const std::vector<int> cells = FindCellsFor(7);
  Tap(CellName(cells[0]));
  EXPECT_EQ(ReadCell(cells[0]), "") << "no digit is active";

  Tap(FindGivenCell(7));
  Tap(CellName(cells[0]));
  EXPECT_EQ(DigitAt(cells[0]), 7) << "a tap on a digit makes it active";
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, ActiveDigitOfFastModeStaysTheSameInAContinuedLevel) {
  OpenInFastMode();
  Tap("digit_4");
  Tap(CellName(FindCellsFor(4)[0]));
  LeaveAndContinue();
  const auto expectActiveDigit = [&](int digit) {
    const std::vector<int> cells = FindCellsFor(digit);
    // Looks for the first cell whose entered digit is 0, which means empty. The result is
    // dereferenced, so enough cells with this solution must remain empty for the rounds below.
    const int emptyCell = *std::ranges::find(cells, 0, [&](int cell) { return DigitAt(cell); });
    Tap(CellName(emptyCell));
    EXPECT_EQ(DigitAt(emptyCell), digit);
  };
  expectActiveDigit(4);
  // The hint must keep the digit that was active before it, which is the 6 of the previous round,
  // so the order of this list matters.
  const std::pair<std::string, int> choices[] = {{DigitButton(5), 5}, {FindGivenCell(6), 6}, {"hint", 6}};
  for (const auto& [choice, activeDigit] : choices) {
    SCOPED_TRACE("left after a tap on " + choice);
    Tap(choice);
    LeaveAndContinue();
    expectActiveDigit(activeDigit);
  }
}

TEST_F(PlayingTest, MistakeStaysSelectedWhenALevelIsLeftTwice) {
  OpenInFastMode();
  const int cell = FindEmptyCells().back();
  Tap(DigitButton(WrongDigit(cell)));
  Tap(CellName(cell));
  // The second time, the level is left in a state that was itself restored, so a selection that is
  // restored but not saved again would be lost.
  for (int times = 0; times < 2; ++times) LeaveAndContinue();
  Tap("hint");
  EXPECT_EQ(DigitAt(cell), CorrectDigit(cell)) << "the hint corrects the selected cell";
}

TEST_F(PlayingTest, MistakeStaysSelectedAfterFastModeIsSwitchedOn) {
  OpenInFastMode();
  // Switches fast mode off, so that the cell is selected first and the digit entered second. The
  // later tap switches it on again with the mistake still selected.
  Tap("fast_mode");
  const int cell = FindEmptyCells().back();
  Tap(CellName(cell));
  Tap(DigitButton(WrongDigit(cell)));
  Tap("fast_mode");
  Wait(1);  // time to save the level
  LeaveAndContinue();
  Tap("hint");
  EXPECT_EQ(DigitAt(cell), CorrectDigit(cell)) << "the hint corrects the selected cell";
}

// Tests the two screens on which texts have the least space: a phone, and the area next to the board on a
// tablet.
class LabelsTest : public PlayingTest, public testing::WithParamInterface<bool> {
 protected:
  // GetParam() is already valid in the constructor of a fixture. It is passed on because two
  // settings depend on it: false gives a phone, true a tablet in landscape.
  LabelsTest() : LabelsTest(GetParam()) {}

 private:
  explicit LabelsTest(bool isTablet)
      : PlayingTest({.device = isTablet ? engine::DeviceProfile::Tablet() : engine::DeviceProfile::Phone(),
                     .isLandscape = isTablet}) {}
};

TEST_P(LabelsTest, FitIntoTheirNodesInAllLanguages) {
  constexpr float SmallestScale = 0.85f;  // a text may be reduced to this fraction of its width
  Open("classic extreme", WithFastMode);
  for (const char* language : {"en", "ar", "de", "es", "fr", "hi", "ja", "ru"}) {
    ui::LocalizationController::Instance()->SetLanguage(language);
    RunFrames(2);
    const drive::Screen screen(_engine);
    for (const char* name :
         {"undo/face/surface/content/label", "fast_mode/face/surface/content/label",
          "notes/face/surface/content/label", "hint/face/surface/content/label", "difficulty",
          "difficulty_fact/caption", "mistakes_fact/caption", "score_fact/caption"}) {
      const engine::Node* node = screen.Find(name);
      ASSERT_TRUE(node) << name;
      const engine::Text& label = *node->Get<engine::Text>();
      // A label that wants a width of 100 passes in a node of 85 or more.
      EXPECT_LE(label.PreferredWidth() * SmallestScale, node->Size().x)
          << language << ": " << label.GetText();
    }
  }
}
INSTANTIATE_TEST_SUITE_P(PhoneAndTablet, LabelsTest, testing::Bool());

}  // namespace
}  // namespace game
