// Tests touches on the number pad of a phone.
#include <gmock/gmock.h>

#include "game/screen/input/active_digit.h"
#include "tests/game/screen/number_pad_fixture.h"

namespace game::tests {
namespace {

using enum SettingsItemType;
using testing::ElementsAre;
using testing::IsEmpty;

class InputTest : public NumberPadFixture {
 protected:
  void Open(std::initializer_list<SettingsItemType> enabledSettings = {}) {
    NumberPadFixture::Open(CreateSampleLevel(GameMode::Classic), enabledSettings);
    _clicks = _input.NumberClick.Subscribe([this](int number) { _events.push_back(std::to_string(number)); });
    _choices = _input.NumberFirstInputChanged.Subscribe([this](std::optional<int> number) {
      _events.push_back(number ? "choose " + std::to_string(*number) : "deselect");
    });
  }
  // Returns the events since the last call: the digits that were entered, chosen and deselected.
  Log TakeEvents() { return std::exchange(_events, {}); }
  Log TakeSoundsAndPopups() { return std::exchange(_soundsAndPopups, {}); }
  bool AreNotesOn() { return Data().EditEnabled; }
  int NotesAt(int x, int y) { return Model().Edits().GetBits(CellPosition{x, y}); }

  Log _events;
  base::Subscription _clicks;
  base::Subscription _choices;
};

class FastModeInputTest : public InputTest {
 protected:
  FastModeInputTest() { _rules.fastMode = true; }
};

// Notes can be entered by sliding a finger over several digits.
class NotesSwipeTest : public InputTest {
 protected:
  NotesSwipeTest() {
    Open();
    _input.EditsSwipeEnabled = true;
    Tap("notes");
  }
};

TEST_F(InputTest, TapEntersADigitAsSoonAsTheFingerIsLifted) {
  Open();
  Press(DigitButton(5));
  EXPECT_EQ(DigitAt(0, 0), 0);
  Release();
  EXPECT_EQ(DigitAt(0, 0), 5);
  EXPECT_THAT(_soundsAndPopups, ElementsAre("EditValue"));
}

TEST_F(InputTest, HeldDigitStaysChosenUntilTheNextTapOnADigit) {
  Open({NumberFirstInput});
  HoldDigit(5);
  EXPECT_THAT(TakeEvents(), ElementsAre("choose 5"));
  TapCell(3, 3);
  EXPECT_EQ(DigitAt(3, 3), 5);
  HoldDigit(7);
  EXPECT_THAT(TakeEvents(), ElementsAre("choose 7"));
  TapDigit(2);
  EXPECT_THAT(TakeEvents(), ElementsAre("deselect"));
  TapDigit(2);
  EXPECT_THAT(TakeEvents(), ElementsAre("2"));
}

TEST_F(InputTest, HeldDigitIsDeselectedWhenItIsUsedUp) {
  Open({NumberFirstInput, DisableUsedNumbers});
  HoldDigit(4);
  PlaceAllCopies(Model(), 4);
  EXPECT_THAT(TakeEvents(), ElementsAre("choose 4", "deselect"));
}

TEST_F(NotesSwipeTest, EachDigitUnderTheFingerIsNoted) {
  Slide({"digit_3", "digit_4", "digit_5"});
  EXPECT_THAT(TakeEvents(), ElementsAre("3", "4", "5"));
  EXPECT_EQ(NotesAt(0, 0), NoteBits(3, 4, 5));
  TapDigit(4);
  EXPECT_EQ(NotesAt(0, 0), NoteBits(3, 5)) << "a tap removes the note again";
}

TEST_F(NotesSwipeTest, DigitButtonsDoNotMoveWithTheFinger) {
  const base::Vec2 nine = PixelsOf(DigitButton(9)), seven = PixelsOf(DigitButton(7));
  constexpr int Frames = 20;
  Press(DigitButton(9));
  DragFinger(nine, seven - nine, Frames);
  EXPECT_EQ(PixelsOf(DigitButton(9)), nine);
  Release();
  EXPECT_THAT(TakeEvents(), ElementsAre("9", "8", "7"));
}

TEST_F(NotesSwipeTest, HasNoEffectIfItStartsOnAToolOrIsInterrupted) {
  Slide({"undo", "digit_6", "digit_7"});
  Press(DigitButton(6));
  _engine.GetInput().CancelAll();  // as if the player switched to another app
  RunFrames(1);
  EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(NotesSwipeTest, OnlyTheFirstDigitCountsIfSwipesAreDisabled) {
  _input.EditsSwipeEnabled = false;
  Slide({"digit_8", "digit_9"});
  EXPECT_THAT(TakeEvents(), ElementsAre("8"));
  DigitButton(8).Get<NumberButton>()->IsExitEnabled = true;  // leaving the button now cancels the press
  Slide({"digit_8", "digit_9"});
  EXPECT_THAT(TakeEvents(), IsEmpty());
}

// The screen may report a broad thumb as two fingers.
TEST_F(NotesSwipeTest, TwoFingersOnTheSameButtonCountAsOne) {
  for (const int finger : {2, 3}) _engine.GetInput().Press(finger, PixelsOf(DigitButton(5)));
  RunFrames(1);
  for (const int finger : {2, 3}) _engine.GetInput().Release(finger);
  RunFrames(1);
  EXPECT_THAT(TakeEvents(), ElementsAre("5"));
}

TEST_F(FastModeInputTest, IsExplainedInAPopupWhenItIsFirstSwitchedOn) {
  Open();
  for (int taps = 0; taps < 3; ++taps) Tap("fast_mode");
  EXPECT_THAT(_soundsAndPopups, ElementsAre("PencilOn", "popup", "PencilOff", "PencilOn"));
  Tap("fast_mode");
  EXPECT_EQ(_input.NumericInputType(), NumericInputType::None);
}

TEST_F(FastModeInputTest, EntersTheActiveDigitUntilItIsUsedUp) {
  Open({DisableUsedNumbers});
  Tap("fast_mode");
  TakeEvents();
  TapDigit(7);
  TapDigit(7);
  EXPECT_THAT(TakeEvents(), ElementsAre("choose 7")) << "the second tap changes nothing";
  TapCell(2, 0);
  EXPECT_EQ(DigitAt(2, 0), 7);

  TapDigit(3);
  TakeEvents();
  Model().Cells().ClearCell(CellPosition{2, 0});
  Model().Cells().SetCell(CellPosition{2, 0}, 3, PlacedBy::Hint);
  EXPECT_THAT(TakeEvents(), IsEmpty()) << "the digit of the hint is active already";
  PlaceAllCopies(Model(), 3);
  EXPECT_THAT(TakeEvents(), ElementsAre("deselect"));
}

TEST_F(FastModeInputTest, ActiveDigitStaysTheSameAfterAHintAndForNotes) {
  Open();
  Tap("fast_mode");
  TapDigit(7);
  TapCell(2, 0);
  TapDigit(5);  // this digit isn't on the board yet
  Tap("hint");
  Tap("notes");
  TapCell(4, 4);
  EXPECT_EQ(NotesAt(4, 4), NoteBits(5));
}

TEST_F(FastModeInputTest, UsedUpDigitIsDeselectedWhenThePlayerDisablesUsedDigits) {
  Open();
  Tap("fast_mode");
  TapDigit(5);
  PlaceAllCopies(Model(), 5);
  TakeEvents();
  _playerSettings.SetValue(DisableUsedNumbers, true);
  EXPECT_THAT(TakeEvents(), ElementsAre("deselect"));
}

class InputDuringAutocompleteTest : public FastModeInputTest {
 protected:
  InputDuringAutocompleteTest() {
    Open();
    TapDigit(4);
    _input.AddInactivityReason(InactivityReason::Autocomplete);
  }
};

TEST_F(InputDuringAutocompleteTest, FastModeAndNotesCanBeChanged) {
  for (const char* tool : {"fast_mode", "notes", "undo", "hint"}) Tap(tool);
  EXPECT_TRUE(AreNotesOn());
  TakeEvents();
  TapDigit(7);
  EXPECT_THAT(TakeEvents(), ElementsAre("choose 7"));
  EXPECT_EQ(DigitAt(0, 0), 4) << "undo and hints have no effect";
}

TEST_F(InputDuringAutocompleteTest, NoDigitCanBeEntered) {
  TapDigit(5);
  EXPECT_EQ(DigitAt(0, 0), 4);
}

TEST_F(InputDuringAutocompleteTest, NothingCanBeChangedForTheLastCellsOrAfterTheWin) {
  _input.SetSkipAutocompleteButtonActive(true);
  Tap("notes");
  EXPECT_FALSE(AreNotesOn());
  _input.SetSkipAutocompleteButtonActive(false);
  _input.AddInactivityReason(InactivityReason::Won);
  Tap("notes");
  EXPECT_FALSE(AreNotesOn());
}

TEST_F(InputTest, PadIsOnlyUpdatedWhenADigitIsUsedUp) {
  Open({DisableUsedNumbers});
  PlaceAllCopies(Model(), 7);
  int updates = 0;
  const auto subscription = _input.Model().Changed.Subscribe([&] { ++updates; });
  PlaceAllCopies(Model(), 8);
  EXPECT_EQ(updates, 1);
}

TEST(ActiveDigit, DependsOnTheCellThatThePlayerChanges) {
  struct Case {
    const char* name;
    int digitInCell, solutionOfCell;
    BoardUpdateType type;
    std::optional<int> nextActiveDigit;
    bool areNotesOn = false;
  };
  using enum BoardUpdateType;
  constexpr int NoDigit = 0, UsedUpDigit = 1, FirstAvailableDigit = 2, OldActiveDigit = 4, OtherDigit = 5;
  const Case cases[] = {
      {"filled cell", OtherDigit, OtherDigit, Select, OtherDigit},
      {"empty cell", NoDigit, OtherDigit, Select, OldActiveDigit},
      {"cell with a digit that is used up", UsedUpDigit, UsedUpDigit, Select, std::nullopt},
      {"the same while notes are on", UsedUpDigit, UsedUpDigit, Select, UsedUpDigit, true},
      {"cell that was cleared", NoDigit, OldActiveDigit, SetValue, OldActiveDigit},
      {"the active digit was removed by undo", NoDigit, OldActiveDigit, Undo, FirstAvailableDigit},
      {"another digit was removed by undo", NoDigit, OtherDigit, Undo, OldActiveDigit},
  };
  for (const auto& [name, digitInCell, solutionOfCell, type, nextActiveDigit, areNotesOn] : cases) {
    InputModel pad;
    pad.MaxNumber = 9;
    pad.Numbers[UsedUpDigit].IsAvailable = false;
    pad.NumberFirstInput = OldActiveDigit;
    pad.EditsMode = areNotesOn;
    EXPECT_EQ(FindNextActiveDigit(pad, digitInCell, solutionOfCell, type), nextActiveDigit) << name;
  }
}

TEST_F(InputTest, UndoAndEraseChangeTheSelectedCellOrPlayAnErrorSound) {
  Open({AutoCheckMistakes});
  Tap("undo");
  Tap("erase");
  EXPECT_THAT(TakeSoundsAndPopups(), ElementsAre("Error", "Error"));
  EXPECT_EQ(Data().Analytics->Undos + Data().Analytics->Erases, 0);

  TapDigit(5);  // a mistake
  TakeSoundsAndPopups();
  Tap("erase");
  EXPECT_EQ(DigitAt(0, 0), 0);
  Tap("undo");
  EXPECT_EQ(DigitAt(0, 0), 5);
  EXPECT_THAT(TakeSoundsAndPopups(), ElementsAre("Erase", "Undo"));
}

TEST_F(InputTest, CorrectDigitCannotBeErased) {
  Open({AutoCheckMistakes});
  const int correctDigit = SolvedDigit(0, 0);
  TapDigit(correctDigit);
  Tap("erase");
  EXPECT_EQ(DigitAt(0, 0), correctDigit);
  EXPECT_EQ(_window.message, (InfoMessage{.isGivenDigit = false, .reason = ReasonType::Erase}));
}

TEST_F(InputTest, NotesCannotBeSwitchedOnDuringAPause) {
  Open();
  _board->Pause();
  Tap("notes");
  EXPECT_FALSE(AreNotesOn());
}

// In an even/odd level, the pad only offers digits that are possible in the selected cell.
TEST_F(InputTest, UndoOffersTheDigitsForTheCellThatItSelects) {
  NumberPadFixture::Open(CreateSampleLevel(GameMode::EvenOdd));
  TapDigit(1);
  TapCell(1, 0);
  Tap("undo");
  TapDigit(3);
  EXPECT_EQ(DigitAt(0, 0), 3);
}

// The player owns one hint, and the level comes with another one. The player's hint is used first. If there
// is nothing to explain, no hint is used.
TEST_F(InputTest, HintIsOnlyUsedUpIfThereIsSomethingToShow) {
  struct Case {
    const char* name;
    std::optional<bool> hasExplanation;  // std::nullopt if hints aren't explained
    int hintsOfPlayer, hintsOfLevel;     // the remaining ones
    Log sounds;
  };
  const Case cases[] = {
      {"enters a digit", {}, 0, 1, {"Hint"}},
      {"explains a digit", true, 0, 1, {}},
      {"finds nothing to explain", false, 1, 1, {"Error"}},
  };
  for (const auto& [name, hasExplanation, hintsOfPlayer, hintsOfLevel, sounds] : cases) {
    SCOPED_TRACE(name);
    NumberPadFixture::Open(CreateSampleLevel(GameMode::Classic, GivenCells{1}));
    _hints.SetHintsCount(1);
    _smartHint.isAvailable = hasExplanation.has_value();
    _smartHint.finds = hasExplanation.value_or(false);
    Tap("hint");
    EXPECT_EQ(_hints.HintsCount(), hintsOfPlayer);
    EXPECT_EQ(Data().HintsCount.Value(), hintsOfLevel);
    EXPECT_EQ(_soundsAndPopups, sounds);
  }
}

TEST_F(InputTest, HintButtonOffersAnAdvertisementAfterTheLastHint) {
  Open();
  RunSeconds(1);
  Tap("hint");
  EXPECT_EQ(Data().HintsCount.Value(), 0);
  Tap("hint");
  EXPECT_EQ(Data().HintsCount.Value(), 0);
  EXPECT_TRUE(Find("ad").IsActive());
}

TEST_F(InputTest, HintSolvesAnotherCellIfTheSelectedOneIsCorrect) {
  constexpr int MistakeCell = 7;
  const CellPosition correctCell{2, 0}, emptyCell{4, 4}, mistake{MistakeCell, 0};
  Open({AutoCheckMistakes});
  SolveExcept(Model(), {MistakeCell, CentreCell});
  Model().Cells().SetCell(MistakeCell, 1);
  const auto findCellOfHint = [&] {
    Data().SelectedCellPosition = correctCell;
    Data().HintsCount.Set(2);
    RunSeconds(1);
    Tap("hint");
    Tap("hint");
    EXPECT_EQ(Data().HintsCount.Value(), 1) << "a double tap uses only one hint";
    return Data().SelectedCellPosition;
  };
  EXPECT_EQ(findCellOfHint(), emptyCell);
  EXPECT_EQ(DigitAt(4, 4), SolvedDigit(4, 4));
  EXPECT_EQ(findCellOfHint(), mistake) << "the board is full";
  EXPECT_TRUE(Model().IsResolved());
}

TEST_F(InputTest, AutocompleteCanBeSkippedOnlyOnce) {
  Open();
  int skips = 0;
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  _board->SetSkipAutocompleteButton(true, [&] { ++skips; });
  TapDigit(5);
  EXPECT_EQ(DigitAt(0, 0), 0);
  Tap("skip");
  Tap("skip");
  EXPECT_EQ(skips, 1);
}

}  // namespace
}  // namespace game::tests
