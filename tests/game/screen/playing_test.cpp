// Tests the board, the number pad and the bar together in the game window, as a player uses them.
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

class PlayingTest : public test::PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;

  static std::string Key(int digit) { return "digit_" + std::to_string(digit); }
  // Returns the empty cells whose solution is `digit`.
  static std::vector<int> PlacesOf(int digit) {
    std::vector<int> cells = OpenCells();
    std::erase_if(cells, [&](int cell) { return Answer(cell) != digit; });
    return cells;
  }
  static std::string GivenCell(int digit) {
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
  // Returns the digit or the notes of a cell.
  std::string Written(int cell) const {
    std::string written;
    bool isTag = false;
    for (const char letter : Read(CellName(cell))) {
      if (letter == '<' || letter == '>') isTag = letter == '<';
      if (!isTag && letter >= '1' && letter <= '9') written += letter;
    }
    return written;
  }

  using Pixels = std::vector<std::uint8_t>;
  Pixels PictureOf(int cell) {
    const engine::Bitmap screen = _engine.GetRenderer().ReadScreen().value();
    const base::Vec2 middle = drive::Screen(_engine).FindTapPosition(CellName(cell)).pixels;
    constexpr int Reach = 50;  // pixels; almost up to the lines around the cell
    Pixels pixels;
    for (int y = -Reach; y < Reach; ++y) {
      const int row = screen.height - 1 - static_cast<int>(middle.y) + y;
      const auto first = screen.rgba.begin() + (row * screen.width + static_cast<int>(middle.x) - Reach) * 4;
      pixels.insert(pixels.end(), first, first + 2 * Reach * 4);
    }
    return pixels;
  }
  // Checks that `cells` change in the same frame as the touch, and not again afterwards.
  void ExpectAtOnce(const std::function<void()>& finger, const std::vector<int>& cells) {
    engine::Renderer& renderer = _engine.GetRenderer();
    const auto pictures = [&] {
      std::vector<Pixels> all;
      for (const int cell : cells) all.push_back(PictureOf(cell));
      return all;
    };
    const std::vector<Pixels> before = pictures();
    const std::uint64_t drawn = renderer.CountDrawnFrames();
    renderer.DrawOnlyWhenRead(false);
    finger();
    RunFrames(1);
    EXPECT_EQ(renderer.CountDrawnFrames(), drawn + 1);
    EXPECT_FALSE(renderer.Draw()) << "something changed after the picture was drawn";
    renderer.DrawOnlyWhenRead(true);
    const std::vector<Pixels> atOnce = pictures();
    Wait(0.3);
    const std::vector<Pixels> later = pictures();
    for (std::size_t i = 0; i < cells.size(); ++i) {
      EXPECT_TRUE(atOnce[i] != before[i]) << CellName(cells[i]) << " is late";
      EXPECT_TRUE(atOnce[i] == later[i]) << CellName(cells[i]) << " was not finished";
    }
  }
};

TEST_F(PlayingTest, ATouchChangesThePictureOfItsOwnFrame) {
  for (const std::string level : {"classic hard 1", "killer hard 1"}) {
    SCOPED_TRACE(level);
    if (level.starts_with("classic"))
      Open(level);
    else
      Do("start " + level), Wait(1);
    const int cell = OpenCells().back();
    const int beside = OpenCells().end()[-2];
    ASSERT_EQ(cell / 9, beside / 9);
    const auto press = [&](const std::string& name) {
      _engine.GetInput().Press(drive::Finger, drive::Screen(_engine).FindTapPosition(name).pixels);
    };
    const auto release = [&] { _engine.GetInput().Release(drive::Finger); };
    const auto enterAtOnce = [&](const std::vector<int>& changed) {
      press(Key(Answer(cell)));
      Wait(0.1);
      ExpectAtOnce(release, changed);
    };

    Tap("notes");
    Tap(CellName(beside));
    enterAtOnce({beside});
    Tap("notes");
    ExpectAtOnce([&] { press(CellName(cell)); }, {cell, beside});
    Do("release");
    enterAtOnce({cell, beside});
    EXPECT_EQ(Written(cell), std::to_string(Answer(cell)));
    EXPECT_EQ(Written(beside), "");
  }
}

// The left thumb selects cells, and the right one enters digits. The next cell is touched before the digit
// button is released.
TEST_F(PlayingTest, TwoThumbsWriteEveryDigitIntoItsOwnCell) {
  Open("classic hard 1");
  constexpr int Left = 2, Right = 3;
  engine::Input& input = _engine.GetInput();
  const std::vector<int> cells = OpenCells();
  for (int i = 0; i < 6; ++i) {
    input.Press(Left, drive::Screen(_engine).FindTapPosition(CellName(cells[i])).pixels);
    Wait(0.1);
    input.Release(Right);
    input.Release(Left);
    Wait(0.1);
    input.Press(Right, drive::Screen(_engine).FindTapPosition(Key(Answer(cells[i]))).pixels);
    Wait(0.1);
  }
  for (int i = 0; i < 5; ++i) EXPECT_EQ(DigitAt(cells[i]), Answer(cells[i]));
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, ADigitGoesIntoTheSmallCellThatTheOtherThumbStillTouches) {
  Open("classic giant 1");
  const int width = Level().Width;
  const int open = OpenCells().back();
  const std::string cell = "cell_" + std::to_string(open % width) + "_" + std::to_string(open / width);
  _engine.GetInput().Press(1, drive::Screen(_engine).FindTapPosition(cell).pixels);
  Wait(0.1);
  Tap(Key(5));
  _engine.GetInput().Release(1);
  Wait(0.1);
  EXPECT_EQ(Read(cell + "/digit"), "5");
}

TEST_F(PlayingTest, AThumbThatOnlyRestsPlaysNothing) {
  OpenInFastMode();
  const std::vector<int> fives = PlacesOf(5);
  Tap(Key(5));
  _engine.GetInput().Press(1, drive::Screen(_engine).FindTapPosition(Key(1)).pixels);
  Wait(2);
  Tap(CellName(fives[0]));
  _engine.GetInput().Release(1);
  Wait(0.1);
  Tap(CellName(fives[1]));
  for (const int cell : {fives[0], fives[1]}) EXPECT_EQ(DigitAt(cell), 5);
}

TEST_F(PlayingTest, AToolActsBeforeWhatTheOtherThumbPressesNext) {
  Open("classic hard 1");
  const int cell = OpenCells()[0];
  Tap(CellName(cell));
  _engine.GetInput().Press(1, drive::Screen(_engine).FindTapPosition("notes").pixels);
  Wait(0.1);
  Tap(Key(5));
  EXPECT_EQ(Read("mistakes"), "0/3");
  EXPECT_EQ(Written(cell), "5");
}

TEST_F(PlayingTest, AHeldDigitIsWrittenWhereverThePlayerTaps) {
  Open("classic hard 1");
  Get<base::ISettings>().SetValue(SettingsItemType::NumberFirstInput, true);
  const std::vector<int> cells = PlacesOf(4);
  Do("hold digit_4 0.6");
  Tap(CellName(cells[0]));
  Tap("notes");
  Tap(CellName(cells[1]));
  Tap("digit_7");  // now the digit 4 is no longer chosen
  Tap("digit_9");
  Tap(CellName(cells[2]));
  EXPECT_EQ(DigitAt(cells[0]), 4);
  EXPECT_EQ(Written(cells[1]), "49");
  EXPECT_EQ(Written(cells[2]), "");
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, FastModePlacesADigitUntilItIsUsedUp) {
  OpenInFastMode();
  Tap("digit_4");
  for (const int cell : PlacesOf(4)) {
    Tap(CellName(cell));
    EXPECT_EQ(DigitAt(cell), 4);
  }
  const std::vector<int> sevens = PlacesOf(7);
  Tap(CellName(sevens[0]));
  EXPECT_EQ(Written(sevens[0]), "") << "no digit is active";

  Tap(GivenCell(7));
  Tap(CellName(sevens[0]));
  EXPECT_EQ(DigitAt(sevens[0]), 7) << "the digit of the cell that was touched before";
  EXPECT_EQ(Read("mistakes"), "0/3");
}

TEST_F(PlayingTest, FastModeGoesOnWithTheDigitOfTheSelectedCell) {
  OpenInFastMode();
  Tap("digit_4");
  const std::vector<int> fours = PlacesOf(4);
  Tap(CellName(fours[0]));
  LeaveAndContinue();
  Tap(CellName(fours[1]));
  EXPECT_EQ(DigitAt(fours[1]), 4);

  for (const auto& [choice, digit] : {std::pair(Key(5), 5), {GivenCell(6), 6}, {"hint", 6}}) {
    Tap(choice);
    LeaveAndContinue();
    const std::vector<int> places = PlacesOf(digit);
    const int cell = *std::ranges::find_if(places, [&](int place) { return DigitAt(place) == 0; });
    Tap(CellName(cell));
    EXPECT_EQ(DigitAt(cell), digit) << "left after a tap on " << choice;
  }
}

TEST_F(PlayingTest, AMistakeStaysSelectedWhenAGameIsLeftTwice) {
  OpenInFastMode();
  const int cell = OpenCells().back();
  Tap(Key(Wrong(cell)));
  Tap(CellName(cell));
  for (int times = 0; times < 2; ++times) LeaveAndContinue();
  Tap("hint");
  EXPECT_EQ(DigitAt(cell), Answer(cell));
}

TEST_F(PlayingTest, AMistakeStaysSelectedWhenFastModeIsSwitchedOnBesideIt) {
  OpenInFastMode();
  Tap("fast_mode");
  const int cell = OpenCells().back();
  Tap(CellName(cell));
  Tap(Key(Wrong(cell)));
  Tap("fast_mode");
  Wait(1);  // time to save the level
  LeaveAndContinue();
  Tap("hint");
  EXPECT_EQ(DigitAt(cell), Answer(cell));
}

// Tests the two screens on which texts have the least space: a phone, and the area next to the board on a
// tablet.
class WordsTest : public PlayingTest, public testing::WithParamInterface<bool> {
 protected:
  WordsTest()
      : PlayingTest({.device = GetParam() ? engine::DeviceProfile::Tablet() : engine::DeviceProfile::Phone(),
                     .isLandscape = GetParam()}) {}
};

TEST_P(WordsTest, FitTheirPlacesInEveryLanguage) {
  constexpr float SmallestShare = 0.85f;  // a text may be reduced to this fraction of its width
  Open("classic extreme", WithFastMode);
  for (const char* language : {"en", "ar", "de", "es", "fr", "hi", "ja", "ru"}) {
    ui::LocalizationController::Instance()->SetLanguage(language);
    RunFrames(2);
    const drive::Screen screen(_engine);
    for (const char* name : {"undo/label", "fast_mode/label", "notes/label", "hint/label", "difficulty",
                             "difficulty_fact/caption", "mistakes_fact/caption", "score_fact/caption"}) {
      const engine::Node* node = screen.Find(name);
      ASSERT_TRUE(node) << name;
      const engine::Text& text = *node->Get<engine::Text>();
      EXPECT_LE(text.PreferredWidth() * SmallestShare, node->Size().x) << language << ": " << text.GetText();
    }
  }
}
INSTANTIATE_TEST_SUITE_P(PhoneAndTablet, WordsTest, testing::Bool());

}  // namespace
}  // namespace game
