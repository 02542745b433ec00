/*
 * Checks how the board reacts to digits, notes and taps, which digits it offers, when it magnifies
 * cells and how autocomplete plays to its end. Each test builds a Game whose input, view and
 * window are fakes: the test changes them or calls the board, and then reads what the board did to
 * them. Settings, rules and saved progress are set before the level starts. Autocomplete stays
 * unfinished until the test ends its animation, so the moments in between can be examined too.
 */
#include "game/core/board/board_controller.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/game/core/game_fixture.h"

namespace game::tests {
namespace {

using base::SoundType;
using testing::ElementsAre;
using Item = SettingsItemType;

constexpr int GivenCell = 0;  // contains the digit 1
constexpr int EmptyCell = 1;  // its solution is 2

// One row of the table below. Designated initializers have to follow the order of these fields, so
// a new field must be placed where the rows can name it in order.
struct EntryCase {
  std::string name;
  int cell = EmptyCell;
  std::vector<int> digits;  // entered one after another
  bool checksMistakes = true;
  bool areNotes = false;
  // The expected state after the last digit.
  int digit = 0;
  // One bit per note, as built by NoteBits.
  int notes = 0;
  bool isChanged = true;  // by the last digit
  // Empty if no message is expected.
  std::optional<InfoMessage> message;
  std::optional<SoundType> sound;
};

TEST(BoardController, EntersDigitsAndNotesOrExplainsWhyNot) {
  // With the check of mistakes, a right digit is locked: entering 2 again or 5 over it changes
  // nothing and explains why. Without it, the same digit again clears the cell and another one
  // replaces it. A wrong digit isn't locked in either case, so 5 and 5 again leaves 0. A given
  // cell never changes, but its message and error sound depend on the check.
  const EntryCase cases[] = {
      {.name = "right", .digits = {2}, .digit = 2, .sound = SoundType::EditValue},
      {.name = "right again",
       .digits = {2, 2},
       .digit = 2,
       .isChanged = false,
       .message = InfoMessage{false, ReasonType::Same_digit}},
      {.name = "right again, unchecked",
       .digits = {2, 2},
       .checksMistakes = false,
       .digit = 0,
       .sound = SoundType::EditValue},
      {.name = "over right",
       .digits = {2, 5},
       .digit = 2,
       .isChanged = false,
       .message = InfoMessage{false, ReasonType::Wrong_digit}},
      {.name = "over right, unchecked",
       .digits = {2, 5},
       .checksMistakes = false,
       .digit = 5,
       .sound = SoundType::EditValue},
      {.name = "wrong", .digits = {5}, .digit = 5, .sound = SoundType::Error},
      {.name = "wrong again", .digits = {5, 5}, .digit = 0, .sound = SoundType::EditValue},
      {.name = "two notes",
       .digits = {2, 7},
       .areNotes = true,
       .notes = NoteBits(2, 7),
       .sound = SoundType::EditNote},
      {.name = "one note twice",
       .digits = {7, 7},
       .areNotes = true,
       .notes = 0,
       .sound = SoundType::EditNote},
      {.name = "given",
       .cell = GivenCell,
       .digits = {5},
       .digit = 1,
       .isChanged = false,
       .message = InfoMessage{true, ReasonType::Preinst_digit},
       .sound = SoundType::Error},
      {.name = "given, unchecked",
       .cell = GivenCell,
       .digits = {5},
       .checksMistakes = false,
       .digit = 1,
       .isChanged = false},
  };
  for (const EntryCase& expected : cases) {
    SCOPED_TRACE(expected.name);
    // A new game for each row, so no digit, message or setting is carried over.
    Game game;
    game.settings.values[Item::AutoCheckMistakes] = expected.checksMistakes;
    game.Start(CreateSampleLevel(GameMode::Classic, {GivenCell}));
    bool isChanged = false;
    for (const int digit : expected.digits) {
      // Leaves only the sound of the last digit, to match isChanged, which is also overwritten
      // each time.
      game.sounds.clear();
      isChanged = game.board->TrySetValue({expected.cell, 0}, digit, expected.areNotes);
    }
    EXPECT_EQ(isChanged, expected.isChanged);
    EXPECT_EQ(game.DigitAt(expected.cell), expected.digit);
    EXPECT_EQ(game.Model().Edits().GetBits(expected.cell), expected.notes);
    EXPECT_EQ(game.window.message, expected.message);
    EXPECT_EQ(game.sounds, expected.sound ? std::vector{*expected.sound} : std::vector<SoundType>());
  }
}

TEST(BoardController, EntersTheChosenDigitIntoATappedCell) {
  constexpr bool OnlySelected = false, DigitEntered = true;
  constexpr int FirstCell = 4, SecondCell = 13;
  Game game;
  std::vector<bool> clicks;
  const auto subscription = game.signals.CellClicked.Subscribe(
      [&](const base::CellClickedData& click) { clicks.push_back(click.Changed); });
  game.Start(CreateSampleLevel(GameMode::Classic));
  // Starting a level selects a cell, and that already sends one click.
  EXPECT_THAT(clicks, ElementsAre(OnlySelected)) << "the first selection also counts as a click";
  game.TapCell(FirstCell);
  game.input.chosenDigit = 5;
  // A chosen digit turns the tap into an entry. The same tap without one only selects, as with
  // FirstCell.
  game.TapCell(SecondCell);
  EXPECT_THAT(clicks, ElementsAre(OnlySelected, OnlySelected, DigitEntered));
  EXPECT_EQ(game.DigitAt(SecondCell), 5);
  // Cell 13 on a board with 9 columns is 1 * 9 + 4, so column 4 of row 1. The column comes first.
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 1}));
}

// The number pad may choose the digit of the selected cell before the player touches anything. This must not
// enter the digit again.
TEST(BoardController, DoesNotEnterTheChosenDigitWhenALevelIsContinued) {
  constexpr int SelectedCell = 2;
  Game game;
  // Set before the level is continued, and equal to the digit already stored in the selected cell.
  game.input.chosenDigit = 3;
  const LevelConfig level = CreateSampleLevel(GameMode::Classic);
  const auto savedState = CreateLevelData(level, nullptr, game.settings, game.rules);
  savedState->Cells[SelectedCell] = 3;
  savedState->SelectedCellPosition = {SelectedCell, 0};
  game.Continue(level, savedState);
  EXPECT_EQ(savedState->Cells[SelectedCell], 3) << "entering the same digit again would remove it";
  EXPECT_EQ(savedState->SelectedCellPosition, (CellPosition{SelectedCell, 0}));
}

TEST(BoardController, HidesUsedUpDigitsExceptForNotes) {
  Game game{Item::DisableUsedNumbers};
  game.Start(CreateSampleLevel(GameMode::Classic));
  // Fills the first row with 4, which can't be right in nine cells. Copies are counted whether
  // they are right or not, so the digit is used up.
  for (int cell = 0; cell < 9; ++cell) game.EnterDigit(cell, 4);
  EXPECT_EQ(game.input.OfferedDigits(), "12356789");
  game.SwitchToNotes();
  // Computes the offered digits again for the new mode. Notes may still need a digit that is used
  // up.
  game.board->UpdateNumberInput();
  EXPECT_EQ(game.input.OfferedDigits(), "123456789");
}

TEST(BoardController, OffersAllDigitsOnAFullBoardWithMistakes) {
  Game game{Item::DisableUsedNumbers};
  game.Start(CreateSampleLevel(GameMode::Classic));
  SolveExcept(game.Model(), {0, 1});  // their solutions are 1 and 2
  // The board already has eight copies of 1 and of 2. This makes nine of 2, so only 1 is left to
  // offer.
  game.EnterDigit(0, 2);
  EXPECT_EQ(game.input.OfferedDigits(), "1") << "all copies of the other digits are on the board";
  // Now the board is full but not solved. Counting copies would offer nothing, and the player
  // couldn't correct the mistakes.
  game.EnterDigit(1, 1);
  EXPECT_EQ(game.input.OfferedDigits(), "123456789") << "both digits are wrong";
  game.EnterDigit(0, 1);
  EXPECT_EQ(game.input.OfferedDigits(), "123456789") << "one digit is wrong";
  game.EnterDigit(1, 2);
  EXPECT_EQ(game.input.OfferedDigits(), "") << "the level is won";
}

TEST(BoardController, OffersOnlyEvenOrOddDigitsForTheSelectedCell) {
  constexpr int EvenCell = 1, OddCell = 2;
  Game game;
  game.Start(CreateSampleLevel(GameMode::EvenOdd));
  game.TapCell(EvenCell);
  EXPECT_EQ(game.input.OfferedDigits(), "2468");
  game.TapCell(OddCell);
  EXPECT_EQ(game.input.OfferedDigits(), "13579");
  // Written directly to the data of the level, so the offered digits have to be updated by hand.
  game.Model().Data().FastMode = true;
  game.board->UpdateNumberInput();
  EXPECT_EQ(game.input.OfferedDigits(), "123456789") << "in fast mode, the digit is chosen before its cell";
}

TEST(BoardController, IgnoresTapsOnKakuroClues) {
  constexpr int ClueCell = 13;
  Game game;
  game.Start(CreateSampleKakuro());
  const CellPosition selected = game.Model().Data().SelectedCellPosition;
  // A clue takes no digit, so the tap has to leave the selection where it was.
  game.TapCell(ClueCell);
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, selected);
}

TEST(BoardController, HidesTheSettingForKakuroCombinationsOnASmallScreen) {
  Game game;
  // Has to be set before the start, when the width decides whether the setting is hidden.
  game.screenWidth = 640;
  game.Start(CreateSampleKakuro());
  EXPECT_TRUE(game.settings.hidden[Item::KakuroCombinations]);
}

// Builds a valid solution for a large board on which no cell is given.
LevelConfig CreateBoardOf16By16() {
  constexpr int Size = 16, BoxSize = 4;
  LevelConfig level;
  level.Width = level.Height = level.MaxNumber = Size;
  level.NonetWidth = level.NonetHeight = BoxSize;
  for (int row = 0; row < Size; ++row) {
    // Each row contains the digits 1 to 16 in order, but begins with a different one.
    const int firstDigitIndex = row * BoxSize + row / BoxSize;
    for (int column = 0; column < Size; ++column)
      level.CellsData.push_back((firstDigitIndex + column) % Size + 1);
  }
  // The new entries are zero, which leaves each cell empty for the player.
  level.CellsVisibilityData.resize(Size * Size);
  return level;
}

TEST(BoardController, MagnifiesEmptyCellsForNotesOnLargeBoardsOfPhones) {
  constexpr int TappedCell = 20, Digit = 3;
  // Cell 21, directly to the right of cell 20. Both are in the same row and box, so a digit in one
  // removes that note from the other.
  constexpr CellPosition NextCell{5, 1};
  for (const bool isTablet : {false, true}) {
    Game game{Item::AutoRemoveNotes};
    game.isTablet = isTablet;
    game.Start(CreateBoardOf16By16());
    game.SwitchToNotes();
    game.TapCell(TappedCell);
    EXPECT_EQ(game.view.zoomed, !isTablet);
    // The magnifier has to go away during a pause and come back afterwards, without another tap.
    game.board->Pause();
    EXPECT_FALSE(game.view.zoomed);
    game.board->Resume();
    EXPECT_EQ(game.view.zoomed, !isTablet);

    // The note is set in the model and not through the board, so the selection stays on
    // TappedCell.
    game.Model().Edits().ToggleEdit(NextCell, Digit);
    game.EnterDigit(TappedCell, Digit);
    EXPECT_EQ(game.Model().Edits().GetBits(NextCell), 0) << "the note is removed automatically";
    EXPECT_FALSE(game.view.zoomed) << "neither the filled cell nor the next one is magnified";
  }
}

TEST(BoardController, PlaysNoSoundForChosenDigitsInTheFirstSecond) {
  Game game;
  game.Start(CreateSampleLevel(GameMode::Classic));
  // No time has passed since the start, so the choice is silent. After one second, the same choice
  // is heard.
  game.input.NumberFirstInputChanged.Invoke(5);
  EXPECT_THAT(game.sounds, ElementsAre());
  game.PassTime(1);
  game.input.NumberFirstInputChanged.Invoke(5);
  EXPECT_THAT(game.sounds, ElementsAre(SoundType::EditValue));
  EXPECT_EQ(game.view.chosenDigit, 5);
}

class AutocompletePlaybackTest : public testing::Test {
 protected:
  // Enters a digit that leaves only two cells empty. This starts the autocomplete, which hasn't filled them
  // yet when the function returns.
  void PlayUntilAutocompleteStarts() {
    game.Start(CreateSampleLevel(GameMode::Classic));
    SolveExcept(game.Model(), {TopLeft, TopRight, BottomRight});
    // Forgets the calls made so far, because ExpectLevelIsWon counts the waves.
    game.calls.clear();
    // Three cells are empty before this move and two after it, which autocomplete then takes over.
    SolveCell(game.Model(), TopLeft);
    // Guards the access in the next line. ASSERT macros need a function that returns void.
    ASSERT_TRUE(game.view.cellsToFill);
    EXPECT_EQ(game.view.cellsToFill->Count(), 2);
    EXPECT_EQ(game.fakeServices.autocomplete, AutocompleteType::Final);
    EXPECT_FALSE(game.board->IsInteractive());
    EXPECT_THAT(game.input.inactivityReasons, ElementsAre(InactivityReason::Autocomplete));
    EXPECT_EQ(game.input.OfferedDigits(), "") << "the skip button replaces the digits";
  }
  // Can be called repeatedly in a test. The wave is counted and not just looked for, so a second
  // win of the same level would be noticed.
  void ExpectLevelIsWon() {
    EXPECT_TRUE(game.Model().IsResolved());
    EXPECT_FALSE(game.board->IsInteractive());
    EXPECT_THAT(game.input.inactivityReasons, ElementsAre(InactivityReason::Won));
    EXPECT_FALSE(game.input.hasSkipButton);
    // The autocomplete state has to be left as well, not only the cells filled.
    EXPECT_EQ(game.Model().BoardState(), BoardState::None);
    EXPECT_EQ(std::ranges::count(game.calls, "wave"), 1);
  }
  Game game{Item::Autocomplete};
};

TEST_F(AutocompletePlaybackTest, ShowsTheNumberOfFilledCellsAtTheEnd) {
  PlayUntilAutocompleteStarts();
  // Stands for the view reporting that its animation is over, which shows the message and
  // completes the win.
  game.view.FinishAutocompleteAnimation();
  EXPECT_EQ(game.window.streakLength, 2);
  ExpectLevelIsWon();
}

TEST_F(AutocompletePlaybackTest, CanBeSkippedOnlyOnce) {
  PlayUntilAutocompleteStarts();
  // A copy, so that the second call below reaches the same function whatever the board does with
  // its button after the first one.
  const auto skip = game.buttons.skipAutocomplete;
  skip();
  EXPECT_EQ(game.window.streakLength, 0) << "no message is shown";
  ExpectLevelIsWon();
  skip();
  // The end of an animation that was skipped may still be reported, and it must not win the level
  // again.
  game.view.onAnimationEnd();
  ExpectLevelIsWon();
}

// Autocomplete fills some cells and shows its message. Meanwhile, the player enters a digit, and autocomplete
// fills the last cell of the board.
TEST_F(AutocompletePlaybackTest, ClosingItsMessageDoesNotEndTheNextAutocomplete) {
  constexpr int FirstMove = TopLeft, SecondMove = CentreCell, NextToSecondMove = CentreCell + 1;
  // Keeps the message open until the test closes it, which makes it overlap with the next move.
  game.window.keepsStreakMessage = true;
  game.Start(CreateSampleLevel(GameMode::Classic));
  SolveExcept(game.Model(), {FirstMove, TopRight, BottomRight, SecondMove, NextToSecondMove});
  SolveCell(game.Model(), FirstMove);
  game.view.FinishAutocompleteAnimation();
  EXPECT_TRUE(game.board->IsInteractive()) << "autocomplete only fills the corners";
  // Taken now, because the next autocomplete may show a message with a function of its own.
  const auto closeFirstMessage = game.window.closeStreakMessage;

  // Leaves one empty cell, so autocomplete starts again while the first message is still open.
  SolveCell(game.Model(), SecondMove);
  closeFirstMessage();
  EXPECT_EQ(game.Model().BoardState(), BoardState::AutocompleteAnimation) << "the next one is still running";
  game.view.FinishAutocompleteAnimation();
  ExpectLevelIsWon();
}

TEST_F(AutocompletePlaybackTest, CellsCanBeSelectedButNotFilledMeanwhile) {
  constexpr int SelectedCell = CentreCell, TappedCell = CentreCell + 1;
  game.Start(CreateSampleLevel(GameMode::Classic));
  SolveExcept(game.Model(), {TopLeft, TopRight, SelectedCell, TappedCell});
  // Only the top right corner is filled this time. The two cells in the centre stay empty for the
  // taps below.
  SolveCell(game.Model(), TopLeft);  // starts the autocomplete
  game.TapCell(SelectedCell);
  // CentreCell is 4 * 9 + 4 = 40. The selection moves even though digits are refused.
  EXPECT_EQ(game.Model().Data().SelectedCellPosition, (CellPosition{4, 4}));
  game.input.chosenDigit = 1;
  game.TapCell(TappedCell);
  EXPECT_EQ(game.DigitAt(TappedCell), 0);

  game.view.FinishAutocompleteAnimation();
  // The same tap with the same chosen digit works now, so it was the running autocomplete that
  // refused it before.
  game.TapCell(TappedCell);
  EXPECT_EQ(game.DigitAt(TappedCell), 1) << "autocomplete has only filled the top right corner";
}

TEST_F(AutocompletePlaybackTest, FillsTheRemainingCellsWhenTheGameLosesTheFocus) {
  PlayUntilAutocompleteStarts();
  // Losing the focus fills the cells at once, without the animation, so the level counts as
  // solved. The state stays and the win is only completed when the focus returns.
  game.level->OnApplicationFocus(false);
  EXPECT_TRUE(game.Model().IsResolved());
  EXPECT_EQ(game.Model().BoardState(), BoardState::AutocompleteAnimation);
  game.level->OnApplicationFocus(true);
  ExpectLevelIsWon();
}

TEST_F(AutocompletePlaybackTest, DoesNothingAfterItsLevelWasClosed) {
  PlayUntilAutocompleteStarts();
  // Copied before the level is closed, to call it later like an animation that ends too late.
  const auto endAnimation = game.view.onAnimationEnd;
  game.level->Close();
  game.board->UnInitialize();
  endAnimation();
  EXPECT_EQ(game.window.streakLength, 0);
  // Closing has to withdraw the autocomplete reason, and the late call must not add the one for a
  // win.
  EXPECT_THAT(game.input.inactivityReasons, ElementsAre());
}

TEST(Autocomplete, DependsOnTheRulesTheDifficultyAndTheVersionThatSavedTheLevel) {
  struct Case {
    std::string name;
    bool isEnabled = true;
    base::LevelDifficulty difficulty = base::LevelDifficulty::Easy;
    // An empty text differs from std::nullopt: the level was saved, but by an unknown version.
    std::optional<std::string> savedByVersion;  // std::nullopt for a new level
    bool starts = false;
  };
  // The parts of a version are compared as numbers. "5.10" is newer than "5.7.9" because 10 is
  // greater than 7, although it would come first as text.
  const Case cases[] = {
      {.name = "new level", .starts = true},
      {.name = "disabled", .isEnabled = false},
      {.name = "fast level", .difficulty = base::LevelDifficulty::Fast},
      {.name = "giant level", .difficulty = base::LevelDifficulty::Giant},
      {.name = "saved by an old version", .savedByVersion = "5.7.9"},
      {.name = "saved by an unknown version", .savedByVersion = ""},
      {.name = "saved by a new version", .savedByVersion = "5.10", .starts = true},
  };
  // The names are bound by position, so they have to keep the order of the fields in Case.
  for (const auto& [name, isEnabled, difficulty, savedByVersion, starts] : cases) {
    Game game{Item::Autocomplete};
    game.rules.autocomplete = isEnabled;
    // Has to be in place before the start, when the level looks at its saved progress.
    if (savedByVersion) game.fakeServices.saved = LevelProgress{.Version = *savedByVersion};
    LevelConfig level = CreateSampleLevel(GameMode::Classic);
    level.Difficulty = difficulty;
    game.Start(level);
    SolveExcept(game.Model(), {TopLeft, TopRight});
    // One empty cell is left, which is enough to start autocomplete where it is allowed.
    SolveCell(game.Model(), TopLeft);
    EXPECT_EQ(game.view.cellsToFill.has_value(), starts) << name;
  }
}

}  // namespace
}  // namespace game::tests
