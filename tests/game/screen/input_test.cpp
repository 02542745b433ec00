// Tests touches on the number pad of a phone.
#include <gmock/gmock.h>

#include "game/screen/input/active_digit.h"
#include "tests/game/screen/pad_stage.h"

namespace game::tests {
namespace {

using enum SettingsItemType;
using testing::ElementsAre;
using testing::IsEmpty;

class InputTest : public PadStage {
 protected:
  void Open(std::initializer_list<SettingsItemType> on = {}) {
    PadStage::Open(CreateSampleLevel(GameMode::Classic), on);
    _clicked =
        _input.NumberClick.Subscribe([this](int number) { _events.push_back(std::to_string(number)); });
    _chosen = _input.NumberFirstInputChanged.Subscribe([this](std::optional<int> number) {
      _events.push_back(number ? "choose " + std::to_string(*number) : "let go");
    });
  }
  // Returns the events since the last call.
  Log Events() { return std::exchange(_events, {}); }
  int Notes(int x, int y) { return Model().Edits().GetBits(CellPosition{x, y}); }

  Log _events;
  base::Subscription _clicked;
  base::Subscription _chosen;
};

TEST_F(InputTest, TapEntersADigitInTheFrameOfTheRelease) {
  Open();
  Press(DigitButton(5));
  EXPECT_EQ(DigitAt(0, 0), 0);
  Release();
  EXPECT_EQ(DigitAt(0, 0), 5);
  EXPECT_THAT(_soundsAndPopups, ElementsAre("EditValue"));
}

TEST_F(InputTest, HeldDigitStaysChosenUntilTheNextTap) {
  Open({NumberFirstInput, DisableUsedNumbers});
  HoldDigit(5);
  EXPECT_THAT(Events(), ElementsAre("choose 5"));
  TapCell(3, 3);
  EXPECT_EQ(DigitAt(3, 3), 5);
  HoldDigit(7);
  EXPECT_THAT(Events(), ElementsAre("choose 7"));
  TapDigit(2);
  EXPECT_THAT(Events(), ElementsAre("let go"));
  TapDigit(2);
  EXPECT_THAT(Events(), ElementsAre("2"));

  HoldDigit(4);
  for (int i = 0; i < 81; ++i)
    if (SolvedDigit(i % 9, i / 9) == 4) Model().Cells().SetCell(i, 4);
  EXPECT_THAT(Events(), ElementsAre("choose 4", "let go")) << "when it is used up";
}

TEST_F(InputTest, OneTouchNotesEveryDigitThatItSlidesOver) {
  Open();
  _input.EditsSwipeEnabled = true;
  Tap("notes");
  Slide({"digit_3", "digit_4", "digit_5"});
  EXPECT_THAT(Events(), ElementsAre("3", "4", "5"));
  EXPECT_EQ(Notes(0, 0), 1 << 3 | 1 << 4 | 1 << 5);
  TapDigit(4);
  EXPECT_EQ(Notes(0, 0), 1 << 3 | 1 << 5);
  Events();

  const base::Vec2 place = PixelsOf(DigitButton(9));
  Press(DigitButton(9));
  for (int step = 1; step <= 20; ++step) {
    _engine.GetInput().Move(
        0, place + (PixelsOf(DigitButton(7)) - PixelsOf(DigitButton(9))) * (static_cast<float>(step) / 20));
    RunFrames(1);
  }
  EXPECT_EQ(PixelsOf(DigitButton(9)), place) << "the keys don't follow a finger that goes left";
  Release();
  EXPECT_THAT(Events(), ElementsAre("9", "8", "7"));

  Slide({"undo", "digit_6", "digit_7"});
  Press(DigitButton(6));
  _engine.GetInput().CancelAll();  // as if the player switched to another app
  RunFrames(1);
  EXPECT_THAT(Events(), IsEmpty());

  _input.EditsSwipeEnabled = false;
  Slide({"digit_8", "digit_9"});
  EXPECT_THAT(Events(), ElementsAre("8"));
  DigitButton(8).Get<NumberButton>()->IsExitEnabled = true;
  Slide({"digit_8", "digit_9"});
  EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(InputTest, AThumbThatIsFeltAsTwoNotesItsDigitOnce) {
  Open();
  _input.EditsSwipeEnabled = true;
  Tap("notes");
  for (const int finger : {2, 3}) _engine.GetInput().Press(finger, PixelsOf(DigitButton(5)));
  RunFrames(1);
  for (const int finger : {2, 3}) _engine.GetInput().Release(finger);
  RunFrames(1);
  EXPECT_THAT(Events(), ElementsAre("5"));
}

TEST_F(InputTest, FastModePlacesTheActiveDigitAndFollowsTheBoard) {
  _rules.fastMode = true;
  Open({DisableUsedNumbers});
  Tap("fast_mode");
  Tap("fast_mode");
  Tap("fast_mode");
  EXPECT_THAT(_soundsAndPopups, ElementsAre("PencilOn", "popup", "PencilOff", "PencilOn"))
      << "introduced once";
  Events();

  TapDigit(7);
  TapDigit(7);
  EXPECT_THAT(Events(), ElementsAre("choose 7"));
  TapCell(2, 0);
  EXPECT_EQ(DigitAt(2, 0), 7);
  TapDigit(3);
  Events();
  Model().Cells().ClearCell(CellPosition{2, 0});
  Model().Cells().SetCell(CellPosition{2, 0}, 3, PlacedBy::Hint);
  EXPECT_THAT(Events(), IsEmpty()) << "it is active already";

  for (int i = 0; i < 81; ++i)
    if (SolvedDigit(i % 9, i / 9) == 3) Model().Cells().SetCell(i, 3);
  EXPECT_THAT(Events(), ElementsAre("let go")) << "with its last copy";

  Tap("fast_mode");
  EXPECT_EQ(_input.NumericInputType(), NumericInputType::None);
}

TEST_F(InputTest, FastModeKeepsTheDigitThatWasChosenLast) {
  _rules.fastMode = true;
  Open();
  Tap("fast_mode");
  TapDigit(7);
  TapCell(2, 0);
  TapDigit(5);  // this digit isn't on the board yet
  Tap("hint");
  Tap("notes");
  TapCell(4, 4);
  EXPECT_EQ(Notes(4, 4), 1 << 5);
  Tap("notes");
  for (int i = 0; i < 81; ++i)
    if (SolvedDigit(i % 9, i / 9) == 5) Model().Cells().SetCell(i, 5);
  Events();
  _playerSettings.SetValue(DisableUsedNumbers, true);
  EXPECT_THAT(Events(), ElementsAre("let go")) << "now that it is used up";
}

TEST_F(InputTest, ChoicesStayFreeWhileCellsFillByThemselves) {
  _rules.fastMode = true;
  Open();
  TapDigit(4);
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  for (const char* name : {"fast_mode", "notes", "undo", "hint"}) Tap(name);
  Events();
  TapDigit(7);
  EXPECT_THAT(Events(), ElementsAre("choose 7"));
  EXPECT_TRUE(Data().EditEnabled);
  Tap("fast_mode");
  Tap("notes");
  TapDigit(5);
  EXPECT_EQ(DigitAt(0, 0), 4) << "moves rest";

  _input.SetSkipAutocompleteButtonActive(true);
  Tap("notes");
  EXPECT_FALSE(Data().EditEnabled) << "these are the last";
  _input.SetSkipAutocompleteButtonActive(false);
  _input.AddInactivityReason(InactivityReason::Won);
  Tap("notes");
  EXPECT_FALSE(Data().EditEnabled);
}

TEST_F(InputTest, AMoveRedrawsThePadOnlyForWhatIsNew) {
  Open({DisableUsedNumbers});
  const auto placeAll = [&](int digit) {
    for (int i = 0; i < 81; ++i)
      if (SolvedDigit(i % 9, i / 9) == digit) Model().Cells().SetCell(i, digit);
  };
  placeAll(7);
  int redrawn = 0;
  const auto changed = _input.Model().Changed.Subscribe([&] { ++redrawn; });
  placeAll(8);
  EXPECT_EQ(redrawn, 1) << "when it is used up";
}

TEST(ActiveDigit, FollowsWhatThePlayerTouches) {
  struct {
    const char* what;
    std::optional<int> active;
    bool isNotes;
    int value, answer;
    BoardUpdateType type;
    std::optional<int> next;
  } const cases[] = {
      {"a filled cell", 4, false, 5, 5, BoardUpdateType::Select, 5},
      {"an empty cell", 4, false, 0, 5, BoardUpdateType::Select, 4},
      {"a digit that is used up", 4, false, 1, 1, BoardUpdateType::Select, {}},
      {"the same for notes", 4, true, 1, 1, BoardUpdateType::Select, 1},
      {"a cell that was emptied", 4, false, 0, 4, BoardUpdateType::SetValue, 4},
      {"the active digit taken back", 4, false, 0, 4, BoardUpdateType::Undo, 2},
      {"another digit taken back", 4, false, 0, 5, BoardUpdateType::Undo, 4},
  };
  for (const auto& [what, active, isNotes, value, answer, type, next] : cases) {
    InputModel pad;
    pad.MaxNumber = 9;
    pad.Numbers[1].IsAvailable = false;
    pad.NumberFirstInput = active;
    pad.EditsMode = isNotes;
    EXPECT_EQ(FindNextActiveDigit(pad, value, answer, type), next) << what;
  }
}

TEST_F(InputTest, ToolsActOnTheSelectedCellOrSayNo) {
  Open({AutoCheckMistakes});
  Tap("undo");
  Tap("erase");
  EXPECT_THAT(std::exchange(_soundsAndPopups, {}), ElementsAre("Error", "Error"));
  EXPECT_EQ(Data().Analytics->Undos + Data().Analytics->Erases, 0);

  TapDigit(5);
  Tap("erase");
  EXPECT_EQ(DigitAt(0, 0), 0);
  Tap("undo");
  EXPECT_EQ(DigitAt(0, 0), 5);
  EXPECT_THAT(std::exchange(_soundsAndPopups, {}), ElementsAre("Error", "Erase", "Undo"));

  TapDigit(SolvedDigit(0, 0));
  Tap("erase");
  EXPECT_EQ(DigitAt(0, 0), SolvedDigit(0, 0)) << "a right digit stays";
  EXPECT_EQ(_window.message, (InfoMessage{.isGivenDigit = false, .reason = ReasonType::Erase}));

  _board->Pause();
  Tap("notes");
  EXPECT_FALSE(Data().EditEnabled);
}

TEST_F(InputTest, UndoGivesTheKeysBackToTheCellThatItSelects) {
  PadStage::Open(CreateSampleLevel(GameMode::EvenOdd));
  TapDigit(1);
  TapCell(1, 0);
  Tap("undo");
  TapDigit(3);
  EXPECT_EQ(DigitAt(0, 0), 3);
}

// The player owns one hint, and the level comes with another one. The player's hint is used first. If there
// is nothing to explain, no hint is used.
TEST_F(InputTest, HintIsSpentOnlyWhenItHelps) {
  struct {
    const char* what;
    std::optional<bool> smartHintFinds;
    int owned, ofGame;  // remaining hints of the player and of the level
    const char* sound;
  } const cases[] = {
      {"an answer", {}, 0, 1, "Hint"},
      {"an explanation", true, 0, 1, ""},
      {"nothing to explain", false, 1, 1, "Error"},
  };
  for (const auto& [what, finds, owned, ofGame, sound] : cases) {
    SCOPED_TRACE(what);
    PadStage::Open(CreateSampleLevel(GameMode::Classic, {1}));
    _hints.SetHintsCount(1);
    _smartHint.isAvailable = finds.has_value();
    _smartHint.finds = finds.value_or(false);
    Tap("hint");
    EXPECT_EQ(_hints.HintsCount(), owned);
    EXPECT_EQ(Data().HintsCount.Value(), ofGame);
    EXPECT_EQ(_soundsAndPopups, *sound ? Log{sound} : Log{});
  }
  _hints.SetHintsCount(0);
  _smartHint.isAvailable = false;
  PadStage::Open(CreateSampleLevel(GameMode::Classic));
  RunSeconds(1);
  Tap("hint");
  EXPECT_EQ(Data().HintsCount.Value(), 0);
  Tap("hint");
  EXPECT_EQ(Data().HintsCount.Value(), 0);
  EXPECT_TRUE(Find("ad").IsActive()) << "instead of the count";
}

TEST_F(InputTest, HintAnswersWhereAnAnswerIsMissing) {
  Open({AutoCheckMistakes});
  for (int i = 0; i < 81; ++i)
    if (i != 40) Model().Cells().SetCell(i, i == 7 ? 1 : SolvedDigit(i % 9, i / 9));
  const auto answeredFrom = [&](CellPosition selected) {
    Data().SelectedCellPosition = selected;
    Data().HintsCount.Set(2);
    RunSeconds(1);
    Tap("hint");
    Tap("hint");
    EXPECT_EQ(Data().HintsCount.Value(), 1) << "of a double tap";
    return Data().SelectedCellPosition;
  };
  EXPECT_EQ(answeredFrom({2, 0}), (CellPosition{4, 4})) << "the next empty cell";
  EXPECT_EQ(DigitAt(4, 4), SolvedDigit(4, 4));
  EXPECT_EQ(answeredFrom({2, 0}), (CellPosition{7, 0})) << "a mistake on a full board";
  EXPECT_TRUE(Model().IsResolved());
}

TEST_F(InputTest, SkipsTheAutocompleteOnce) {
  Open();
  int skipped = 0;
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  _board->SetSkipAutocompleteButton(true, [&] { ++skipped; });
  TapDigit(5);
  EXPECT_EQ(DigitAt(0, 0), 0);
  Tap("skip");
  Tap("skip");
  EXPECT_EQ(skipped, 1);
}

}  // namespace
}  // namespace game::tests
